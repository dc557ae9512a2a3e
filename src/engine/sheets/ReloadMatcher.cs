namespace Engine;

/// <summary>
/// Pairs the parts of a newer reading with those that are known already, by their types and names. Of several equal ones
/// the first belongs to the first, and so on.
/// </summary>
internal sealed class ReloadMatcher
{
    private readonly Dictionary<object, object> _known = new(ReferenceEqualityComparer.Instance);

    /// <summary>Leads links to newer things to the known ones, and fills records in place.</summary>
    public CopyContext context => new(_known);

    /// <summary>What the newer thing was before; null when it is new.</summary>
    public T? Find<T>(T newer)
        where T : class => (T?)_known.GetValueOrDefault(newer);

    public void Add(EngineObject newer, EngineObject known)
    {
        _known[newer] = known;
        if (newer is not SceneObject tree || known is not SceneObject knownTree)
            return;
        Add(tree.componentList, knownTree.componentList);
        Add(GetChildren(tree), GetChildren(knownTree));
    }

    public void Add(IEnumerable<EngineObject> newer, IEnumerable<EngineObject> known)
    {
        var unpaired = known.ToList();
        foreach (var thing in newer)
        {
            int twin = unpaired.FindIndex(other => other.name == thing.name && other.GetType() == thing.GetType());
            if (twin < 0)
                continue;
            Add(thing, unpaired[twin]);
            unpaired.RemoveAt(twin);
        }
    }

    public static List<SceneObject> GetChildren(SceneObject parent) =>
        [.. Enumerable.Range(0, parent.transform.childCount).Select(index => parent.transform.GetChild(index).sceneObject)];
}
