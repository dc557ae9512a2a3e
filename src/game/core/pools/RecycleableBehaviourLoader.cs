namespace Utilities.Recycling;

/// <summary>
/// Loads all templates of a folder and creates an object pool for each. A template's index is its position among the
/// resources, which is the same on every peer, so it can be sent in messages.
/// </summary>
public abstract class RecycleableBehaviourLoader<T, U>
    where T : Recycler<U>
    where U : Component, IRecycleable<U>
{
    public int recyclers => _objectRecyclers.Length;

    private readonly T[] _objectRecyclers;
    private readonly U[] _templates;
    private readonly Dictionary<Recycler<U>, int> _recyclerIndices = [];
    private readonly Dictionary<U, int> _templateRecyclerIndices = [];

    /// <summary>An empty path loads all resources.</summary>
    protected RecycleableBehaviourLoader(string path)
    {
        _templates = [.. Resources.LoadAll<U>(path)];
        _objectRecyclers = new T[_templates.Length];
        for (int i = 0; i < _templates.Length; i++)
        {
            _objectRecyclers[i] = CreateRecycler(_templates[i], i);
            _recyclerIndices.Add(_objectRecyclers[i], i);
            _templateRecyclerIndices.Add(_templates[i], i);
        }
    }

    protected abstract T CreateRecycler(U template, int index);

    /// <summary>Takes a copy from the pool; null for an unknown template.</summary>
    public U? GetObject(U? template) => GetObject(GetTemplateRecyclerIndex(template));

    /// <summary>Takes a copy from the pool; null for an unknown index.</summary>
    public U? GetObject(int recyclerIndex) => IsValid(recyclerIndex) ? _objectRecyclers[recyclerIndex].ActivateObject() : null;

    public U? GetObjectTemplate(int recyclerIndex) => IsValid(recyclerIndex) ? _templates[recyclerIndex] : null;

    /// <summary>The index of the item's template; -1 for items of other pools.</summary>
    public int GetRecyclerIndex(U? instance) =>
        instance?.recycler is { } recycler && _recyclerIndices.TryGetValue(recycler, out int index) ? index : -1;

    /// <summary>Returns -1 for an unknown template.</summary>
    public int GetTemplateRecyclerIndex(U? template) =>
        template is not null && _templateRecyclerIndices.TryGetValue(template, out int index) ? index : -1;

    /// <summary>Makes one copy for later, in the first pool with fewer than this many. False when all have enough.</summary>
    public bool Reserve(int copies)
    {
        foreach (T recycler in _objectRecyclers)
        {
            if (recycler.activeObjects + recycler.inactiveObjects >= copies)
                continue;
            recycler.AddInactiveObject();
            return true;
        }
        return false;
    }

    /// <summary>Pool by pool, in the order of activation.</summary>
    public void PerformActionOnActiveElements(Action<U> action)
    {
        foreach (T recycler in _objectRecyclers)
            recycler.PerformActionOnActiveElements(action);
    }

    private bool IsValid(int recyclerIndex) => recyclerIndex >= 0 && recyclerIndex < recyclers;
}

/// <summary>The standard loader, with plain pools.</summary>
public class RecycleableBehaviourLoader<T>(string path) : RecycleableBehaviourLoader<BehaviourRecycler<T>, T>(path)
    where T : Component, IRecycleable<T>
{
    protected override BehaviourRecycler<T> CreateRecycler(T template, int index) => new(template);
}
