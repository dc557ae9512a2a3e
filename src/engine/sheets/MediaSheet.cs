namespace Engine;

/// <summary>
/// Imports pictures and sounds: writes an asset for each media file in the content that no other sheet names, with the
/// metadata that a server needs without opening the file, such as a sound's length.
/// </summary>
public static class MediaSheet
{
    public const string fileName = "Media.sheet";

    /// <summary>Rewrites the media sheets of all folders; returns the number of assets.</summary>
    /// <param name="readers">By file extension: a function that reads a file's size or length into a new asset.</param>
    public static int Write(IReadOnlyDictionary<string, Func<string, Asset>> readers)
    {
        var content = Resources.content;
        var root = Resources.GetPath("");
        var named = Resources
            .LoadAll<Asset>()
            .Where(asset => !IsWrittenHere(content.items.byPath[asset.path].place.file))
            .SelectMany(GetFiles)
            .ToHashSet();
        var files = Directory
            .GetFiles(root, "*", SearchOption.AllDirectories)
            .Where(path => readers.ContainsKey(Path.GetExtension(path)))
            .Select(path => Path.GetRelativePath(root, path).Replace('\\', '/'))
            .Where(file => !named.Contains(file))
            .Order(StringComparer.Ordinal)
            .ToLookup(SheetFile.GetFolder);
        foreach (var sheet in content.files.Keys.Where(IsWrittenHere))
            if (!files.Contains(SheetFile.GetFolder(sheet)))
                File.Delete(Resources.GetPath(sheet));
        foreach (var together in files)
            Sheets.Write(together.Key == "" ? fileName : $"{together.Key}/{fileName}", [.. together.Select(file => Read(file, readers))]);
        return files.Sum(static together => together.Count());
    }

    private static bool IsWrittenHere(string sheet) => Path.GetFileName(sheet) == fileName;

    private static Asset Read(string file, IReadOnlyDictionary<string, Func<string, Asset>> readers)
    {
        var asset = readers[Path.GetExtension(file)](Resources.GetPath(file));
        asset.name = GetName(Path.GetFileNameWithoutExtension(file));
        GetFileFields(asset).First().Set(asset, file);
        return asset;
    }

    private static IEnumerable<string> GetFiles(Asset asset) => GetFileFields(asset).Select(field => field.Get(asset)).OfType<string>();

    private static IEnumerable<AuthoredField> GetFileFields(Asset asset) =>
        FieldPlan.Of(asset.GetType()).fields.Where(field => field.type is FileType);

    /// <summary>"wind-up key" becomes WindUpKey.</summary>
    private static string GetName(string file)
    {
        var words = file.Split(['-', ' ', '_'], StringSplitOptions.RemoveEmptyEntries);
        return string.Concat(words.Select(word => char.ToUpperInvariant(word[0]) + word[1..]));
    }
}
