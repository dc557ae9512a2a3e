namespace Engine;

/// <summary>One sheet as it was last saved, read into its items. It does not change afterwards.</summary>
internal sealed class SheetFile
{
    /// <summary>The path from the content folder on.</summary>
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

    /// <summary>Where its items lie among the resources.</summary>
    public string folder => GetFolder(name);

    public static string GetFolder(string file) => file[..Math.Max(0, file.LastIndexOf('/'))];
}
