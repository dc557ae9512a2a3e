using System.Text;

namespace Engine;

/// <summary>Turns scenes, templates and assets back into the text of a sheet: what differs from the standard, in a form that reads back the same.</summary>
public sealed class SheetWriter
{
    private const int longLine = 120;
    private const int indentation = 2;

    internal readonly SheetTypes types;

    private readonly Content _content;
    private readonly string _folder;
    private readonly StringBuilder _text = new();
    // Assets that no sheet knows yet, by the names they get; they follow what links to them.
    private readonly Dictionary<Asset, string> _newAssets = [];
    private readonly Queue<Asset> _unwritten = [];
    private TreeNames? _names;
    private SceneObject? _owner;
    private int _lineStart, _lineIndent, _openBraces;

    /// <summary>The folder is that of the new sheet, from the content folder on.</summary>
    internal SheetWriter(Content content, string folder = "") => (_content, _folder, types) = (content, folder, content.types);

    /// <summary>To be saved beside the sheet.</summary>
    internal readonly List<(string file, Mesh mesh)> meshFiles = [];

    public override string ToString() => _text.ToString();

    /// <summary>
    /// The shortest name that leads to a thing from the component whose field is being written. Null when there is none,
    /// which is logged.
    /// </summary>
    public string? GetLink(EngineObject target, Type type)
    {
        var paths = GetPaths(target);
        for (int count = 1; count <= paths.Max(path => path.Count); count++)
            foreach (var path in paths)
                if (string.Join('/', path.TakeLast(count)) is var name && ReferenceEquals(_content.Find(name, type, new(_folder, _owner, _names), out _), target)) return name;
        if (target is Asset { path: "" } asset) return AddNew(asset);
        Log.Error($"No Name In A Sheet Leads To {SheetTypes.GetName(target.GetType())} {string.Join('/', paths[0])}");
        return null;
    }

    internal void WriteScene(string name, IReadOnlyList<SceneObject> roots)
    {
        _names = new(roots);
        foreach (var root in roots) Prepare(root);
        BeginLine(0, "scene ");
        AppendName(name);
        foreach (var root in roots) WriteObject(root, 1);
        WriteNewAssets();
    }

    internal void WriteTemplate(SceneObject root)
    {
        _names = new([root]);
        Prepare(root);
        WriteObject(root, 0);
        WriteNewAssets();
    }

    internal void WriteAsset(Asset asset)
    {
        _names = null;
        _owner = null;
        var name = _newAssets.GetValueOrDefault(asset, asset.name);
        var plan = FieldPlan.Of(asset.GetType());
        plan.VisitRecords(asset, static record => (record as IAuthoredRecord)?.OnBeforeSerialize());
        asset.OnBeforeSerialize();
        BeginLine(0, "asset ");
        AppendName(name);
        Append(" : " + types.GetShortestName(asset.GetType() == typeof(Mesh) ? typeof(StoredMesh) : asset.GetType(), typeof(Asset)));
        if (asset.GetType() == typeof(Mesh)) AppendMeshFile(name, (Mesh)asset);
        else plan.Write(asset, plan.standard, this);
        WriteNewAssets();
    }

    public void Append(string text) => _text.Append(text);

    /// <summary>Appends a value as a field of that type has it.</summary>
    public void AppendValue(object? value, Type type) => AppendValue(FieldType.Of(type), value, null);

    /// <summary>To be called before each item of a list.</summary>
    public void AppendSeparator(int index)
    {
        if (index == 0) return;
        Append(",");
        if (!BreakLongLine()) Append(" ");
    }

    internal void AppendText(string text) =>
        _text.Append('"').Append(text.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\n").Replace("\t", "\\t").Replace("\r", "")).Append('"');

    /// <summary>A name that could be taken for something else stands in quotes.</summary>
    public void AppendName(string name)
    {
        bool isWord = name != "" && !char.IsAsciiDigit(name[0]) && name[0] != '.' && !name.Contains("//") && name is not ("none" or "true" or "false");
        if (isWord && name.All(SheetParser.IsOfWord)) Append(name);
        else AppendText(name);
    }

    internal void AppendLink(EngineObject target, Type type)
    {
        if (GetLink(target, type) is { } name) AppendName(name);
        else Append("none");
    }

    internal void AppendValue(FieldType type, object? value, object? standard)
    {
        if (value is null || value is EngineObject target && target == null) Append("none");
        else type.Write(value, standard, this);
    }

    internal void AppendField(string name, FieldType type, object? value, object? standard)
    {
        if (!BreakLongLine() && _text[^1] != '{') Append(_openBraces > 0 ? " " : "  ");
        AppendName(name);
        Append("=");
        AppendValue(type, value, standard);
    }

    internal void OpenBrace()
    {
        Append("{");
        _openBraces++;
    }

    internal void CloseBrace()
    {
        Append("}");
        _openBraces--;
    }

    /// <summary>A file of the content, as it is called from the folder of this sheet.</summary>
    internal string GetFileFromHere(string file) =>
        _folder == "" ? file : Path.GetRelativePath("/" + _folder, "/" + file).Replace('\\', '/');

    private void BeginLine(int depth, string start)
    {
        if (_text.Length > 0) _text.Append(depth == 0 ? "\n\n" : "\n");
        _lineStart = _text.Length;
        _lineIndent = depth * indentation;
        _text.Append(' ', _lineIndent).Append(start);
    }

    /// <summary>Goes on below, where a reader sees that it belongs to the line above.</summary>
    private bool BreakLongLine()
    {
        if (_text.Length - _lineStart < longLine) return false;
        _text.Append('\n');
        _lineStart = _text.Length;
        _text.Append(' ', _lineIndent + 2 * indentation);
        return true;
    }

    private void WriteObject(SceneObject sceneObject, int depth)
    {
        _owner = sceneObject;
        BeginLine(depth, depth == 0 ? "template " : "");
        AppendName(sceneObject.name);
        WriteTransform(sceneObject.transform);
        if (sceneObject.layer != 0) WriteLayer(sceneObject.layer);
        if (!sceneObject.activeSelf) AppendField("active", FieldType.Of(typeof(bool)), false, null);
        foreach (var component in sceneObject.componentList)
            if (component is not Transform && !component.isHelper && !component.destroyed) WriteComponent(component, depth + 1);
        for (int i = 0; i < sceneObject.transform.childCount; i++)
            if (sceneObject.transform.GetChild(i).sceneObject is { destroyed: false } child) WriteObject(child, depth + 1);
    }

    private void WriteLayer(int number)
    {
        if (_content.LoadAll<Layer>("").Find(layer => layer.number == number) is { } named) AppendField("layer", FieldType.Of(typeof(Layer)), named, null);
        else AppendField("layer", FieldType.Of(typeof(int)), number, null);
    }

    private void WriteTransform(Transform transform)
    {
        var type = transform.GetType();
        var standard = new SceneObject("", type).transform;
        bool isRectangle = type == typeof(RectTransform);
        // Nothing else would tell that there is a rectangle.
        bool isFirstRectangle = isRectangle && transform.parent is not RectTransform && transform.GetComponent<Canvas>() is null;
        foreach (var field in FieldPlan.Of(type).properties)
        {
            if (isRectangle && RectTransform.shorthands.Contains(field.name)) continue;
            var value = field.Get(transform)!;
            if (!field.type.AreEqual(value, field.Get(standard), CopyContext.shared) || isFirstRectangle && field.name == nameof(RectTransform.sizeDelta))
                AppendField(field.name, field.type, value, null);
        }
    }

    private void WriteComponent(Component component, int depth)
    {
        BeginLine(depth, "+ " + types.GetShortestName(component.GetType(), typeof(Component)));
        if (component.name != "")
        {
            Append(" ");
            AppendName(component.name);
        }
        if (!component.enabled) AppendField("enabled", FieldType.Of(typeof(bool)), false, null);
        component.type.plan.Write(component, component.type.plan.standard, this);
    }

    /// <summary>Thousands of corners are nothing to read.</summary>
    private void AppendMeshFile(string name, Mesh mesh)
    {
        var file = name + StoredMesh.extension;
        meshFiles.Add((file, mesh));
        AppendField(nameof(StoredMesh.file), FieldType.Of(typeof(string)), file, null);
    }

    /// <summary>Writing one may find others.</summary>
    private void WriteNewAssets()
    {
        while (_unwritten.TryDequeue(out var asset)) WriteAsset(asset);
    }

    private string AddNew(Asset asset)
    {
        if (_newAssets.TryGetValue(asset, out var known)) return known;
        var wanted = asset.name != "" ? asset.name : SheetTypes.GetName(asset.GetType());
        var name = wanted;
        for (int number = 2; IsTaken(name); number++) name = $"{wanted}_{number}";
        _newAssets[asset] = name;
        _unwritten.Enqueue(asset);
        return name;
    }

    /// <summary>An item in the same place is what this sheet wrote the last time.</summary>
    private bool IsTaken(string name)
    {
        var path = _folder == "" ? name : _folder + "/" + name;
        return _newAssets.ContainsValue(name) || _content.items.FindPaths(name, other => other != path).Count > 0;
    }

    /// <summary>A component may be called by its own name, by its object or by its type; the first is the clearest.</summary>
    private static List<string>[] GetPaths(EngineObject target)
    {
        if (target is Asset asset) return [[.. (asset.path != "" ? asset.path : asset.name).Split('/')]];
        List<string> above = [.. TreeNames.GetNamesAbove(target).Reverse()];
        if (target is not Component component) return [[.. above, target.name]];
        List<string> own = [.. above, TreeNames.GetName(component)];
        return component.name != "" ? [own, above] : [above, own];
    }

    private static void Prepare(SceneObject sceneObject)
    {
        foreach (var component in sceneObject.componentList)
        {
            component.type.plan.VisitRecords(component, static record => (record as IAuthoredRecord)?.OnBeforeSerialize());
            component.OnBeforeSerialize();
        }
        for (int i = 0; i < sceneObject.transform.childCount; i++) Prepare(sceneObject.transform.GetChild(i).sceneObject);
    }
}
