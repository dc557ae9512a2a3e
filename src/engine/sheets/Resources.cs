using System.Reflection;

namespace Engine;

/// <summary>What the sheets of a folder hold, by path: the folder of the sheet and the name of the item.</summary>
public static class Resources
{
    internal static Content content { get; private set; } = new(new([]), []);

    /// <summary>All was read anew: whoever keeps assets or templates forgets them.</summary>
    public static event Action? onOpened;

    /// <summary>Assets and templates say something new: whoever shows a copy of one may make it again.</summary>
    public static event Action? onUpdated;

    private static string _folder = "";

    /// <summary>The same on two peers when all their sheets say the same. Logged, so that two logs can be compared.</summary>
    public static string hash => content.hash;

    /// <summary>Reads every sheet below a folder. All mistakes are logged and returned, not only the first.</summary>
    /// <param name="assemblies">Where, besides the engine, the components, assets and records come from.</param>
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
    /// Takes over what was saved in the folder since. With a mistake anywhere nothing changes; otherwise the assets and
    /// templates stay the same objects and say something new.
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

    /// <summary>All of a type in a folder and those below it, in ordinal order of their paths: the order is a number on the wire.</summary>
    public static List<T> LoadAll<T>(string folder = "")
        where T : class => content.LoadAll<T>(folder);

    /// <summary>The paths of all scenes.</summary>
    public static List<string> ListScenes() => content.ListScenes();

    /// <summary>Where a file lies that an asset names.</summary>
    public static string GetPath(string file) => Path.Combine(_folder, file);

    private static IEnumerable<SheetFile> ReadFiles()
    {
        if (!Directory.Exists(_folder))
            yield break;
        foreach (var path in Directory.EnumerateFiles(_folder, "*.sheet", SearchOption.AllDirectories))
        {
            var name = Path.GetRelativePath(_folder, path).Replace('\\', '/');
            var text = File.ReadAllText(path);
            yield return content.files.TryGetValue(name, out var known) && known.text == text ? known : new(name, text);
        }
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
