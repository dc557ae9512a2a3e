using System.Reflection;

namespace Utilities.Singletons;

/// <summary>A settings asset of which there is one, loaded when it is first asked for.</summary>
public abstract class SingletonAsset<T> : Asset
    where T : SingletonAsset<T>
{
    private const string resourcesPath = "Assets/Resources/";
    private const string resourceFolder = "ScriptableSingletonData/";

    private static readonly SingletonAssetPath? _chosenPath = typeof(T).GetCustomAttribute<SingletonAssetPath>();
    private static T? _instance;

    /// <summary>None when there is no such asset, which is logged each time.</summary>
    public static T? instance
    {
        get
        {
            if (_instance == null)
                LoadAsset();
            return _instance.OrNull();
        }
    }

    /// <summary>Its place among the resources.</summary>
    public static new string path => _chosenPath?.path ?? resourceFolder + typeof(T).FullName;

    /// <summary>The file in which an editor keeps it.</summary>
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

    /// <summary>For editors that make missing assets. The game's assets are written as sheets, so there is nothing to do.</summary>
    public static void CreateAsset() { }

    protected abstract void OnLoaded();
}

/// <summary>Places a <see cref="SingletonAsset{T}"/> elsewhere among the resources.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SingletonAssetPath(string path) : Attribute
{
    public readonly string path = path;
    public string resourcesPath = "";
}
