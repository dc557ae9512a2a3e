using System.Reflection;

namespace Engine;

/// <summary>The loaded content: assets and templates by path, which is the folder of the sheet and the name of the item.</summary>
public static class Resources
{
    internal static Content content { get; private set; } = new(new([]), []);

    /// <summary>All content was replaced: caches of assets and templates must be cleared.</summary>
    public static event Action? onOpened;

    /// <summary>A hot reload changed assets and templates in place: copies of them may be created again.</summary>
    public static event Action? onUpdated;

    private static string _folder = "";

    /// <summary>Equal on two peers with the same content. Logged, so that two logs can be compared.</summary>
    public static string hash => content.hash;

    /// <summary>Reads every sheet below a folder. All mistakes are logged and returned, not only the first.</summary>
    /// <param name="assemblies">Besides the engine, they define the components, assets and records.</param>
    public static IReadOnlyList<SheetError> Open(string folder, params Assembly[] assemblies)
    {
        _folder = folder;
        content = new(new([typeof(Resources).Assembly, .. assemblies]), ReadFiles(), folder);
        Scenes.source = MakeScene;
        if (content.files.Count > 0)
            Log.Info("Content Opened: " + hash);
        Events.Raise(onOpened);
        return Report(content.errors.ToList());
    }

    /// <summary>
    /// Hot reload: reads the changed sheets and updates assets and templates in place, so references stay valid. With a
    /// mistake anywhere nothing changes.
    /// </summary>
    public static IReadOnlyList<SheetError> Update()
    {
        var newer = new Content(content.types, ReadFiles(), _folder);
        newer.CheckScenes();
        if (newer.errors.count > 0)
            return Report(newer.errors.ToList());
        var known = content;
        content = newer;
        HotReload.Apply(known, newer);
        Events.Raise(onUpdated);
        return [];
    }

    /// <summary>An asset, or the component of that type on the root of a template; null when there is none.</summary>
    public static T? Load<T>(string path)
        where T : class => content.Load<T>(path);

    /// <summary>All of a type in a folder and its subfolders, in ordinal order of their paths: network messages use the index.</summary>
    public static List<T> LoadAll<T>(string folder = "")
        where T : class => content.LoadAll<T>(folder);

    /// <summary>The paths of all scenes.</summary>
    public static List<string> ListScenes() => content.ListScenes();

    /// <summary>The path on disk of a file that an asset names.</summary>
    public static string GetPath(string file) => Path.Combine(_folder, file);

    /// <summary>On all cores, because the game cannot start before.</summary>
    private static IEnumerable<SheetFile> ReadFiles() =>
        Directory.Exists(_folder)
            ? Directory.EnumerateFiles(_folder, "*.sheet", SearchOption.AllDirectories).AsParallel().Select(ReadFile)
            : [];

    private static SheetFile ReadFile(string path)
    {
        var name = Path.GetRelativePath(_folder, path).Replace('\\', '/');
        var text = File.ReadAllText(path);
        return content.files.TryGetValue(name, out var known) && known.text == text ? known : new(name, text);
    }

    private static List<SceneObject>? MakeScene(string name)
    {
        int known = content.errors.count;
        var roots = content.MakeScene(name);
        Report(content.errors.ToList(known));
        return roots;
    }

    private static IReadOnlyList<SheetError> Report(IReadOnlyList<SheetError> errors)
    {
        if (errors.Count > 0)
            Log.Error("Mistakes In Sheets: " + string.Join('\n', errors));
        return errors;
    }
}
