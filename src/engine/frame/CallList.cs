namespace Engine;

/// <summary>One per-frame callback with the active components that override it, by their call order.</summary>
internal sealed class CallList(int index, string callback, Func<CallOrderAttribute, int> getOrder, Action<Component> call)
{
    /// <summary>The callback's name; active components that override it are listed here.</summary>
    public readonly string callback = callback;

    private readonly List<CallBucket> _buckets = [];

    public CallBucket GetBucket(CallOrderAttribute callOrder)
    {
        int order = getOrder(callOrder),
            place = 0;
        while (place < _buckets.Count && _buckets[place].order < order)
            place++;
        if (place == _buckets.Count || _buckets[place].order > order)
            _buckets.Insert(place, new CallBucket(order, index, call));
        return _buckets[place];
    }

    public void Run()
    {
        for (int i = 0; i < _buckets.Count; i++)
            _buckets[i].Run();
    }
}
