using System.Reflection;

namespace Utilities.Singletons;

/// <summary>A settings asset with a single instance, loaded on first use.</summary>
public abstract class SingletonAsset<T> : Asset
    where T : SingletonAsset<T>
{
    private const string resourcesPath = "Assets/Resources/";
    private const string resourceFolder = "ScriptableSingletonData/";

    private static readonly SingletonAssetPath? _chosenPath = typeof(T).GetCustomAttribute<SingletonAssetPath>();
    private static T? _instance;

    static SingletonAsset() => Resources.onOpened += static () => _instance = null;

    /// <summary>Null when the asset does not exist, which is logged each time.</summary>
    public static T? instance
    {
        get
        {
            if (_instance == null)
                LoadAsset();
            return _instance.OrNull();
        }
    }

    /// <summary>The asset's resource path.</summary>
    public static new string path => _chosenPath?.path ?? resourceFolder + typeof(T).FullName;

    /// <summary>Where editor tools save the asset.</summary>
    public static string savePath =>
        (string.IsNullOrEmpty(_chosenPath?.resourcesPath) ? resourcesPath : _chosenPath.resourcesPath) + path + ".asset";

    public static void LoadAsset()
    {
        if (Resources.Load<T>(path) is not { } asset)
        {
            Log.Error("No asset found at path " + path + ", please create asset in editor");
            return;
        }
        _instance = asset;
        asset.OnLoaded();
    }

    public static void Create() => LoadAsset();

    /// <summary>For editor tools, which could create a missing asset here. The game's assets are written as sheets.</summary>
    public static void CreateAsset() { }

    protected abstract void OnLoaded();
}

/// <summary>Overrides the resource path of a <see cref="SingletonAsset{T}"/>.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SingletonAssetPath(string path) : Attribute
{
    public readonly string path = path;

    /// <summary>The project folder in which editor tools keep the asset.</summary>
    public string resourcesPath = "";
}
