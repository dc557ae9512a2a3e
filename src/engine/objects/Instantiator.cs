namespace Engine;

/// <summary>Instantiates scenes and copies of templates, and runs OnCreate and OnEnable of their components.</summary>
internal static class Instantiator
{
    // Both are used as stacks, because callbacks may instantiate further objects.
    private static readonly List<Component> _made = [];
    private static readonly List<Component> _originals = [];
    private static int _copyNumber;

    /// <summary>Adds the roots to the scene. Their callbacks run as if they were one tree.</summary>
    public static void BringToLife(List<SceneObject> roots, Scene scene)
    {
        int first = _made.Count;
        foreach (var root in roots)
        {
            scene.roots.Add(root);
            root.Enter(scene);
            Collect(root);
        }
        foreach (var root in roots)
            root.RefreshActivity();
        CreateAndEnable(first);
    }

    /// <summary>Copies the component's object with all below it into an open scene; returns the copied component.</summary>
    public static Component Copy(Component original, Transform? parent)
    {
        int first = _made.Count,
            firstOriginal = _originals.Count;
        int number = ++_copyNumber;
        var root = CopyTree(original.sceneObject, number, first);
        if (original.copyIndex < 0)
            Add(original, root, first);
        var copy = _made[first + original.copyIndex];
        CopyFields(first, firstOriginal, new CopyContext(number, _made, first));
        if (parent == null)
            root.Enter(Scenes.active, asRoot: true);
        else
            root.transform.EnterBelow(parent);
        root.RefreshActivity();
        CreateAndEnable(first);
        return copy;
    }

    private static SceneObject CopyTree(SceneObject original, int number, int first)
    {
        var copy = new SceneObject(original.name, original.transform.GetType()) { layer = original.layer };
        copy.SetActiveSelfSilently(original.activeSelf);
        original.copyNumber = number;
        // Parts destroyed in this frame are still attached, so skip them. A tree destroyed as a whole is copied completely.
        foreach (var component in original.componentList)
            if (component.destroyed && !original.destroyed)
                component.copyIndex = -1;
            else
                Add(component, copy, first);
        for (int i = 0; i < original.transform.childCount; i++)
        {
            var child = original.transform.GetChild(i).sceneObject;
            if (!child.destroyed || original.destroyed)
                copy.transform.Attach(CopyTree(child, number, first).transform);
        }
        return copy;
    }

    private static void Add(Component original, SceneObject copy, int first)
    {
        original.copyIndex = _made.Count - first;
        _originals.Add(original);
        _made.Add(original is Transform ? copy.transform : copy.Attach(original.type));
    }

    private static void CopyFields(int first, int firstOriginal, CopyContext context)
    {
        int count = _originals.Count - firstOriginal;
        for (int i = 0; i < count; i++)
        {
            Component original = _originals[firstOriginal + i],
                copy = _made[first + i];
            copy.name = original.name;
            copy.enabled = original.enabled;
            if (copy is Transform transform)
                transform.CopyPose((Transform)original);
            else
                copy.type.plan.Copy(original, copy, context);
        }
        _originals.RemoveRange(firstOriginal, count);
        for (int i = first; i < first + count; i++)
            if ((_made[i].type.callbacks & Callbacks.AfterDeserialize) != 0)
                _made[i].OnAfterDeserialize();
    }

    private static void Collect(SceneObject sceneObject)
    {
        _made.AddRange(sceneObject.componentList);
        for (int i = 0; i < sceneObject.transform.childCount; i++)
            Collect(sceneObject.transform.GetChild(i).sceneObject);
    }

    /// <summary>First every OnCreate, parent first and in component order, then every OnEnable: the same order on every peer.</summary>
    private static void CreateAndEnable(int first)
    {
        int end = _made.Count;
        for (int i = first; i < end; i++)
            _made[i].Create();
        for (int i = first; i < end; i++)
            _made[i].AllowEnable();
        _made.RemoveRange(first, end - first);
    }
}
