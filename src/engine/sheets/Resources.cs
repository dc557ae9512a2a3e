using System.Reflection;

namespace Engine;

/// <summary>What the sheets of a folder hold, by path: the folder of the sheet and the name of the item.</summary>
public static class Resources
{
    internal static Content content { get; private set; } = new(new([]), []);

    private static string _folder = "";

    /// <summary>The same on two peers when all their sheets say the same.</summary>
    public static string hash => content.hash;

    /// <summary>Reads every sheet below a folder. All mistakes are logged and returned, not only the first.</summary>
    /// <param name="assemblies">Where, besides the engine, the components, assets and records come from.</param>
    public static IReadOnlyList<SheetError> Open(string folder, params Assembly[] assemblies)
    {
        _folder = folder;
        content = new(new([typeof(Resources).Assembly, .. assemblies]), ReadFiles(folder), folder);
        Scenes.source = MakeScene;
        var errors = content.errors.ToList();
        foreach (var error in errors) Log.Error(error.ToString());
        return errors;
    }

    /// <summary>An asset, or the component of that type on the root of a template; null when there is none.</summary>
    public static T? Load<T>(string path) where T : class => content.Load<T>(path);

    /// <summary>All of a type in a folder and those below it, in ordinal order of their paths: the order is a number on the wire.</summary>
    public static List<T> LoadAll<T>(string folder = "") where T : class => content.LoadAll<T>(folder);

    /// <summary>The paths of all scenes.</summary>
    public static List<string> ListScenes() => content.ListScenes();

    /// <summary>Where a file lies that an asset names.</summary>
    public static string GetPath(string file) => Path.Combine(_folder, file);

    private static List<SheetFile> ReadFiles(string folder)
    {
        if (!Directory.Exists(folder)) return [];
        return [.. Directory.EnumerateFiles(folder, "*.sheet", SearchOption.AllDirectories).Select(ReadFile)];

        SheetFile ReadFile(string path) => new(Path.GetRelativePath(folder, path).Replace('\\', '/'), File.ReadAllText(path));
    }

    private static List<SceneObject>? MakeScene(string name)
    {
        int known = content.errors.count;
        var roots = content.MakeScene(name);
        foreach (var error in content.errors.ToList(known)) Log.Error(error.ToString());
        return roots;
    }
}
