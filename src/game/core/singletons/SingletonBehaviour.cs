namespace Utilities.Singletons;

/// <summary>A component of which there is one, made on an object of its own when it is first asked for.</summary>
public abstract class SingletonBehaviour<T> : Component
    where T : SingletonBehaviour<T>
{
    private static T? _instance;

    /// <summary>Never none, except while scenes are taken down: nothing is made then. Ask with care in OnRemove.</summary>
    public static T instance
    {
        get
        {
            CreateInstance();
            return _instance.OrNull()!;
        }
    }

    protected abstract bool keepAcrossScenes { get; }

    /// <summary>Does nothing when there is an instance.</summary>
    public static void CreateInstance()
    {
        if (_instance == null && !Scenes.unloading)
            _instance = new SceneObject(typeof(T).FullName + "Instance").AddComponent<T>();
    }

    /// <summary>A second one removes itself: who overrides this goes on only as the <see cref="instance"/>.</summary>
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
