namespace Utilities.Singletons;

/// <summary>A singleton component, created on its own scene object on first use.</summary>
public abstract class SingletonBehaviour<T> : Component
    where T : SingletonBehaviour<T>
{
    private static T? _instance;

    /// <summary>Null only while scenes are unloaded, because nothing is created then. Check it in OnRemove.</summary>
    public static T instance
    {
        get
        {
            CreateInstance();
            return _instance.OrNull()!;
        }
    }

    protected abstract bool keepAcrossScenes { get; }

    /// <summary>Does nothing when the instance exists.</summary>
    public static void CreateInstance()
    {
        if (_instance == null && !Scenes.unloading)
            _instance = new SceneObject(typeof(T).FullName + "Instance").AddComponent<T>();
    }

    /// <summary>A duplicate destroys itself. Overrides must check that they are the <see cref="instance"/> before they continue.</summary>
    protected override void OnCreate()
    {
        if (_instance != null)
        {
            SceneObject.Destroy(sceneObject);
            return;
        }
        _instance = (T)this;
        if (keepAcrossScenes)
            Scenes.Keep(sceneObject);
    }

    protected override void OnRemove()
    {
        if (ReferenceEquals(_instance, this) && !keepAcrossScenes)
            _instance = null;
    }
}
