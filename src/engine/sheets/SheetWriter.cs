using System.Text;

namespace Engine;

/// <summary>Writes values so that they read back the same: what fields and own spellings append to.</summary>
public sealed class SheetWriter
{
    private const int longLine = 120;
    private const int indentation = 2;

    internal readonly SheetTypes types;

    private readonly Content _content;
    private readonly string _folder;
    private readonly StringBuilder _text = new();

    // Assets that no sheet knows yet, by the names they get.
    private readonly Dictionary<Asset, string> _newAssets = [];
    private readonly Queue<Asset> _unwritten = [];
    private int _lineStart;
    private int _lineIndent;
    private int _openBraces;

    /// <summary>The folder is that of the new sheet, from the content folder on.</summary>
    internal SheetWriter(Content content, string folder)
    {
        _content = content;
        _folder = folder;
        types = content.types;
        standpoint = new(folder);
    }

    /// <summary>From where the links lead that are being written.</summary>
    internal LookupScope standpoint { get; set; }

    public override string ToString() => _text.ToString();

    public void Append(string text) => _text.Append(text);

    /// <summary>A name that could be taken for something else stands in quotes.</summary>
    public void AppendName(string name)
    {
        bool isNumber = name != "" && (char.IsAsciiDigit(name[0]) || name[0] == '.');
        bool isWord = name != "" && name.All(SheetScanner.IsOfWord) && !name.Contains("//") && name is not ("none" or "true" or "false");
        if (isWord && !isNumber)
            Append(name);
        else
            AppendText(name);
    }

    /// <summary>Appends a value as a field of that type has it.</summary>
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

    /// <summary>The shortest name that leads to a thing from here. Null when there is none, which is logged.</summary>
    public string? GetLink(EngineObject target, Type type)
    {
        var paths = GetPaths(target);
        for (int count = 1; count <= paths.Max(path => path.Count); count++)
            foreach (var path in paths)
            {
                var name = string.Join('/', path.TakeLast(count));
                if (ReferenceEquals(_content.Find(name, type, standpoint, out _), target))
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

    /// <summary>A file of the content, as it is called from the folder of this sheet.</summary>
    internal string GetFileFromHere(string file) =>
        _folder == "" ? file : Path.GetRelativePath("/" + _folder, "/" + file).Replace('\\', '/');

    /// <summary>The next asset that something links to and nobody has written.</summary>
    internal bool TakeNewAsset(out Asset? asset) => _unwritten.TryDequeue(out asset);

    internal string GetName(Asset asset) => _newAssets.GetValueOrDefault(asset, asset.name);

    /// <summary>Goes on below, where a reader sees that it belongs to the line above.</summary>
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

    /// <summary>An item in the same place is what this sheet wrote the last time.</summary>
    private bool IsTaken(string name)
    {
        var path = _folder == "" ? name : _folder + "/" + name;
        return _newAssets.ContainsValue(name) || _content.items.FindPaths(name, other => other != path).Count > 0;
    }

    /// <summary>A component may be called by its own name, by its object or by its type; the first is the clearest.</summary>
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
