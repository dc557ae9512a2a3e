namespace Engine;

/// <summary>Writes scenes, templates and assets: the fields that differ from their defaults, then new assets that these refer to.</summary>
internal sealed class ItemWriter
{
    /// <summary>Mesh files to save beside the sheet.</summary>
    public readonly List<(string file, Mesh mesh)> meshFiles = [];

    private readonly SheetWriter _writer;
    private readonly string _folder;
    private readonly Dictionary<int, Layer> _layers = [];
    private TreeNames? _names;

    /// <summary>The folder of the new sheet, relative to the content folder.</summary>
    public ItemWriter(Content content, string folder = "")
    {
        _writer = new(content, folder);
        _folder = folder;
        foreach (var layer in content.LoadAll<Layer>(""))
            _layers[layer.number] = layer;
    }

    public override string ToString() => _writer.ToString();

    public void WriteScene(string name, IReadOnlyList<SceneObject> roots)
    {
        _names = new(roots);
        foreach (var root in roots)
            Prepare(root);
        _writer.BeginLine(0, "scene ");
        _writer.AppendName(name);
        foreach (var root in roots)
            WriteObject(root, 1);
        WriteNewAssets();
    }

    public void WriteTemplate(SceneObject root)
    {
        _names = new([root]);
        Prepare(root);
        WriteObject(root, 0);
        WriteNewAssets();
    }

    public void WriteAsset(Asset asset)
    {
        _writer.lookupScope = new(_folder);
        Prepare(asset, FieldPlan.Of(asset.GetType()));
        asset.OnBeforeSerialize();
        _writer.BeginLine(0, "asset ");
        _writer.AppendName(_writer.GetName(asset));
        if (asset.GetType() == typeof(Mesh))
            WriteMesh((Mesh)asset);
        else
        {
            _writer.Append(" : " + _writer.types.GetShortestName(asset.GetType(), typeof(Asset)));
            WriteFields(asset, FieldPlan.Of(asset.GetType()));
        }
        WriteNewAssets();
    }

    private void WriteNewAssets()
    {
        while (_writer.TakeNewAsset(out var asset))
            WriteAsset(asset!);
    }

    /// <summary>Meshes go into binary files, because nobody reads thousands of vertices.</summary>
    private void WriteMesh(Mesh mesh)
    {
        var file = _writer.GetName(mesh) + StoredMesh.extension;
        meshFiles.Add((file, mesh));
        _writer.Append(" : " + nameof(StoredMesh));
        _writer.AppendField(nameof(StoredMesh.file), FieldType.Of(typeof(string)), file);
    }

    private void WriteObject(SceneObject sceneObject, int depth)
    {
        _writer.lookupScope = new(_folder, sceneObject, _names);
        _writer.BeginLine(depth, depth == 0 ? "template " : "");
        _writer.AppendName(sceneObject.name);
        WriteTransform(sceneObject.transform);
        if (_layers.TryGetValue(sceneObject.layer, out var layer))
            _writer.AppendField("layer", FieldType.Of(typeof(Layer)), layer);
        else if (sceneObject.layer != 0)
            _writer.AppendField("layer", FieldType.Of(typeof(int)), sceneObject.layer);
        if (!sceneObject.activeSelf)
            _writer.AppendField("active", FieldType.Of(typeof(bool)), false);
        foreach (var component in sceneObject.componentList)
            if (component is not Transform && !component.isHelper && !component.destroyed)
                WriteComponent(component, depth + 1);
        foreach (var child in ReloadMatcher.GetChildren(sceneObject))
            if (!child.destroyed)
                WriteObject(child, depth + 1);
    }

    private void WriteTransform(Transform transform)
    {
        var type = transform.GetType();
        var standard = new SceneObject("", type).transform;
        bool isRectangle = type == typeof(RectTransform);
        // Without a field of a rectangle it would be read back as a plain Transform.
        bool isFirst = isRectangle && transform.parent is not RectTransform && transform.GetComponent<Canvas>() is null;
        foreach (var field in FieldPlan.Of(type).properties)
        {
            if (isRectangle && RectTransform.shorthands.Contains(field.name))
                continue;
            var value = field.Get(transform)!;
            bool isUsual = field.type.AreEqual(value, field.Get(standard), CopyContext.shared);
            if (!isUsual || (isFirst && field.name == nameof(RectTransform.sizeDelta)))
                _writer.AppendField(field.name, field.type, value);
        }
    }

    private void WriteComponent(Component component, int depth)
    {
        _writer.BeginLine(depth, "+ " + _writer.types.GetShortestName(component.GetType(), typeof(Component)));
        if (component.name != "")
        {
            _writer.Append(" ");
            _writer.AppendName(component.name);
        }
        if (!component.enabled)
            _writer.AppendField("enabled", FieldType.Of(typeof(bool)), false);
        WriteFields(component, component.type.plan);
    }

    private void WriteFields(object owner, FieldPlan plan) => plan.Write(owner, plan.standard, _writer);

    private static void Prepare(SceneObject sceneObject)
    {
        foreach (var component in sceneObject.componentList)
        {
            Prepare(component, component.type.plan);
            component.OnBeforeSerialize();
        }
        foreach (var child in ReloadMatcher.GetChildren(sceneObject))
            Prepare(child);
    }

    private static void Prepare(object owner, FieldPlan plan) =>
        plan.VisitRecords(owner, static record => (record as IAuthoredRecord)?.OnBeforeSerialize());
}
