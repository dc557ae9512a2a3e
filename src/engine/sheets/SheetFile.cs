namespace Engine;

/// <summary>One parsed sheet. Immutable, so a hot reload reuses the sheets whose text is the same.</summary>
internal sealed class SheetFile
{
    /// <summary>The path relative to the content folder.</summary>
    public readonly string name;
    public readonly string text;
    public readonly List<SheetNode> items;
    public readonly SheetErrors errors = new();

    public SheetFile(string name, string text)
    {
        this.name = name;
        this.text = text;
        items = SheetParser.Parse(name, text, errors);
    }

    /// <summary>The first part of its items' resource paths.</summary>
    public string folder => GetFolder(name);

    public static string GetFolder(string file) => file[..Math.Max(0, file.LastIndexOf('/'))];
}
