namespace Engine;

/// <summary>
/// Hot reload: matches the newly read objects with the existing ones, by type and name. Equal ones are matched in their
/// order.
/// </summary>
internal sealed class ReloadMatcher
{
    private readonly Dictionary<object, object> _known = new(ReferenceEqualityComparer.Instance);

    /// <summary>Remaps references from new to existing objects, and fills records in place.</summary>
    public CopyContext context => new(_known);

    /// <summary>The existing object that matches; null when there is none.</summary>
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
            int match = unpaired.FindIndex(other => other.name == thing.name && other.GetType() == thing.GetType());
            if (match < 0)
                continue;
            Add(thing, unpaired[match]);
            unpaired.RemoveAt(match);
        }
    }

    public static List<SceneObject> GetChildren(SceneObject parent) =>
        [.. Enumerable.Range(0, parent.transform.childCount).Select(index => parent.transform.GetChild(index).sceneObject)];
}
