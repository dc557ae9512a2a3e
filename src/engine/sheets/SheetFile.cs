using System.Security.Cryptography;
using System.Text;

namespace Engine;

/// <summary>One sheet as it was last saved, read into its items. It is not changed afterwards.</summary>
internal sealed class SheetFile
{
    /// <summary>The path from the content folder on.</summary>
    public readonly string name;
    public readonly List<SheetNode> items;
    public readonly SheetErrors errors = new();
    /// <summary>The same for the same lines, whatever ends them.</summary>
    public readonly byte[] hash;

    public SheetFile(string name, string text)
    {
        this.name = name;
        items = SheetParser.Parse(name, text, errors);
        hash = SHA256.HashData(Encoding.UTF8.GetBytes(text.ReplaceLineEndings("\n")));
    }

    /// <summary>Where its items lie among the resources.</summary>
    public string folder => GetFolder(name);

    public static string GetFolder(string file) => file[..Math.Max(0, file.LastIndexOf('/'))];
}
