using System.Text;

namespace Engine;

/// <summary>Builds the text of a sheet; fields and IAuthoredValues append their values to it.</summary>
public sealed class SheetWriter
{
    private const int longLine = 120;
    private const int indentation = 2;

    internal readonly SheetTypes types;

    private readonly Content _content;
    private readonly string _folder;
    private readonly StringBuilder _text = new();

    // New assets, which no sheet holds yet, with the names they get.
    private readonly Dictionary<Asset, string> _newAssets = [];
    private readonly Queue<Asset> _unwritten = [];
    private int _lineStart;
    private int _lineIndent;
    private int _openBraces;

    /// <summary>The folder of the new sheet, relative to the content folder.</summary>
    internal SheetWriter(Content content, string folder)
    {
        _content = content;
        _folder = folder;
        types = content.types;
        lookupScope = new(folder);
    }

    /// <summary>The scope in which the names being written must resolve.</summary>
    internal LookupScope lookupScope { get; set; }

    public override string ToString() => _text.ToString();

    public void Append(string text) => _text.Append(text);

    /// <summary>Quotes a name that would otherwise be read as another kind of value.</summary>
    public void AppendName(string name)
    {
        bool isNumber = name != "" && (char.IsAsciiDigit(name[0]) || name[0] == '.');
        bool isWord = name != "" && name.All(SheetScanner.IsOfWord) && !name.Contains("//") && name is not ("none" or "true" or "false");
        if (isWord && !isNumber)
            Append(name);
        else
            AppendText(name);
    }

    /// <summary>Appends a value in the notation of its type.</summary>
    public void AppendValue(object? value, Type type) => AppendValue(FieldType.Of(type), value, null);

    /// <summary>To be called before each item of a list.</summary>
    public void AppendSeparator(int index)
    {
        if (index == 0)
            return;
        Append(",");
        if (!BreakLongLine())
            Append(" ");
    }

    /// <summary>The shortest name that resolves to the target from here. Null when there is none, which is logged.</summary>
    public string? GetLink(EngineObject target, Type type)
    {
        var paths = GetPaths(target);
        for (int count = 1; count <= paths.Max(path => path.Count); count++)
            foreach (var path in paths)
            {
                var name = string.Join('/', path.TakeLast(count));
                if (ReferenceEquals(_content.Find(name, type, lookupScope, out _), target))
                    return name;
            }
        if (target is Asset { path: "" } asset)
            return AddNew(asset);
        Log.Error($"No Name In A Sheet Leads To {SheetTypes.GetName(target.GetType())} {string.Join('/', paths[0])}");
        return null;
    }

    internal void AppendText(string text)
    {
        _text.Append('"');
        foreach (char letter in text)
            if (SheetScanner.escapes.IndexOf(letter) is >= 0 and var escape)
                _text.Append('\\').Append(SheetScanner.escapeLetters[escape]);
            else
                _text.Append(letter);
        _text.Append('"');
    }

    internal void AppendLink(EngineObject target, Type type)
    {
        if (GetLink(target, type) is { } name)
            AppendName(name);
        else
            Append("none");
    }

    internal void AppendValue(FieldType type, object? value, object? standard)
    {
        if (value is null || (value is EngineObject target && target == null))
            Append("none");
        else
            type.Write(value, standard, this);
    }

    internal void AppendField(string name, FieldType type, object? value, object? standard = null)
    {
        if (!BreakLongLine() && _text[^1] != '{')
            Append(_openBraces > 0 ? " " : "  ");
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

    /// <summary>An empty line stands before every item.</summary>
    internal void BeginLine(int depth, string start)
    {
        if (_text.Length > 0)
            _text.Append(depth == 0 ? "\n\n" : "\n");
        _lineStart = _text.Length;
        _lineIndent = depth * indentation;
        _text.Append(' ', _lineIndent).Append(start);
    }

    /// <summary>Turns a path relative to the content folder into one relative to this sheet.</summary>
    internal string GetFileFromHere(string file) =>
        _folder == "" ? file : Path.GetRelativePath("/" + _folder, "/" + file).Replace('\\', '/');

    /// <summary>Takes the next new asset that is referred to but not written yet.</summary>
    internal bool TakeNewAsset(out Asset? asset) => _unwritten.TryDequeue(out asset);

    internal string GetName(Asset asset) => _newAssets.GetValueOrDefault(asset, asset.name);

    /// <summary>Continues on a new line, indented deeper.</summary>
    private bool BreakLongLine()
    {
        if (_text.Length - _lineStart < longLine)
            return false;
        _text.Append('\n');
        _lineStart = _text.Length;
        _text.Append(' ', _lineIndent + 2 * indentation);
        return true;
    }

    private string AddNew(Asset asset)
    {
        if (_newAssets.TryGetValue(asset, out var known))
            return known;
        var wanted = asset.name != "" ? asset.name : SheetTypes.GetName(asset.GetType());
        var name = wanted;
        for (int number = 2; IsTaken(name); number++)
            name = $"{wanted}_{number}";
        _newAssets[asset] = name;
        _unwritten.Enqueue(asset);
        return name;
    }

    /// <summary>Ignores the item with the same path: the last version of this sheet wrote it.</summary>
    private bool IsTaken(string name)
    {
        var path = _folder == "" ? name : _folder + "/" + name;
        return _newAssets.ContainsValue(name) || _content.items.FindPaths(name, other => other != path).Count > 0;
    }

    /// <summary>A component can be referred to by its own name, its object's or its type; the clearest comes first.</summary>
    private static List<string>[] GetPaths(EngineObject target)
    {
        if (target is Asset asset)
            return
            [
                [.. (asset.path != "" ? asset.path : asset.name).Split('/')],
            ];
        List<string> above = [.. TreeNames.GetNamesAbove(target).Reverse()];
        if (target is not Component component)
            return
            [
                [.. above, target.name],
            ];
        List<string> own = [.. above, TreeNames.GetName(component)];
        return component.name != "" ? [own, above] : [above, own];
    }
}
