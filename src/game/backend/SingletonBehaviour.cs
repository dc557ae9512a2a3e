namespace BackendPlatform.Internal;

/// <summary>
/// A component of the backend's that is created on first use and outlives scenes, so that an answer always finds whoever asked.
/// </summary>
public abstract class SingletonBehaviour<T> : Component
    where T : SingletonBehaviour<T>
{
    private static readonly List<T> _found = [];
    private static T? _instance;

    public bool initialized { get; private set; }

    public static T instance
    {
        get
        {
            CreateInstance();
            return _instance!;
        }
    }

    /// <summary>Takes the one of an open scene, or makes one.</summary>
    public static void CreateInstance()
    {
        if (_instance != null)
            return;
        _found.Clear();
        Scenes.FindAll(_found);
        _instance = _found.Count > 0 ? _found[0] : new SceneObject(typeof(T).Name).AddComponent<T>();
        if (_instance.initialized)
            return;
        _instance.Initialize();
        _instance.initialized = true;
    }

    /// <summary>A duplicate from a later scene destroys itself.</summary>
    protected override void OnCreate()
    {
        Scenes.Keep(sceneObject);
        if (_instance != null)
            SceneObject.Destroy(sceneObject);
    }

    /// <summary>Runs once, when the instance was found or made.</summary>
    protected virtual void Initialize() { }
}
