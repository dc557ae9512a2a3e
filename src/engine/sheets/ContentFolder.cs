namespace Engine;

/// <summary>
/// Where the content lies: in the source tree when the program runs from there, so that hot reload sees saved sheets;
/// else next to the program.
/// </summary>
public static class ContentFolder
{
    private const string folderName = "content";
    private const string markOfSourceTree = "Directory.Build.props";

    public static string path { get; }

    /// <summary>True when sheets are edited here, and false in a shipped build.</summary>
    public static bool isSource { get; }

    static ContentFolder()
    {
        var source = FindSource();
        isSource = source is not null;
        path = source ?? Path.Combine(AppContext.BaseDirectory, folderName);
    }

    private static string? FindSource()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, markOfSourceTree)))
                return Path.Combine(folder.FullName, folderName);
        return null;
    }
}
