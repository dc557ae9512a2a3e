namespace Utilities.Singletons;

/// <summary>A singleton component that is part of a scene. Without that scene, the instance is null.</summary>
public abstract class SingletonBehaviourScene<T> : Component
    where T : SingletonBehaviourScene<T>
{
    private static T? _instance;

    public static T? instance => _instance.OrNull();

    protected virtual bool keepAcrossScenes => false;

    /// <summary>A duplicate destroys itself. Overrides must check that they are the <see cref="instance"/> before they continue.</summary>
    protected override void OnCreate()
    {
        if (_instance != null)
        {
            Log.Warning("Can't Have Multiple Instances Of Singleton: " + sceneObject.name);
            SceneObject.Destroy(sceneObject);
            return;
        }
        _instance = (T)this;
        if (keepAcrossScenes)
            Scenes.Keep(sceneObject);
    }

    protected override void OnRemove()
    {
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }
}
