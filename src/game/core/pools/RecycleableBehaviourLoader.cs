namespace Utilities.Recycling;

/// <summary>
/// One pool for each template of a folder. A template's number is its place among the resources, which is the same on
/// every peer, so messages carry the number.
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

    /// <summary>An empty path takes all resources.</summary>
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

    /// <summary>Hands out a copy; none for a template that is not among these.</summary>
    public U? GetObject(U? template) => GetObject(GetTemplateRecyclerIndex(template));

    /// <summary>Hands out a copy; none for a number that no template has.</summary>
    public U? GetObject(int recyclerIndex) => IsValid(recyclerIndex) ? _objectRecyclers[recyclerIndex].ActivateObject() : null;

    public U? GetObjectTemplate(int recyclerIndex) => IsValid(recyclerIndex) ? _templates[recyclerIndex] : null;

    /// <summary>The number of the template that an item is a copy of; -1 for items of other pools.</summary>
    public int GetRecyclerIndex(U? instance) =>
        instance?.recycler is { } recycler && _recyclerIndices.TryGetValue(recycler, out int index) ? index : -1;

    /// <summary>-1 for a template that is not among these.</summary>
    public int GetTemplateRecyclerIndex(U? template) =>
        template is not null && _templateRecyclerIndices.TryGetValue(template, out int index) ? index : -1;

    /// <summary>Pool by pool, each front to back.</summary>
    public void PerformActionOnActiveElements(Action<U> action)
    {
        foreach (T recycler in _objectRecyclers)
            recycler.PerformActionOnActiveElements(action);
    }

    private bool IsValid(int recyclerIndex) => recyclerIndex >= 0 && recyclerIndex < recyclers;
}

/// <summary>The usual loader, with plain pools.</summary>
public class RecycleableBehaviourLoader<T>(string path) : RecycleableBehaviourLoader<BehaviourRecycler<T>, T>(path)
    where T : Component, IRecycleable<T>
{
    protected override BehaviourRecycler<T> CreateRecycler(T template, int index) => new(template);
}
