namespace Utilities.Singletons;

/// <summary>A component that a scene brings along once. Without that scene there is none.</summary>
public abstract class SingletonBehaviourScene<T> : Component
    where T : SingletonBehaviourScene<T>
{
    private static T? _instance;

    public static T? instance => _instance.OrNull();

    protected virtual bool keepAcrossScenes => false;

    /// <summary>A second one removes itself: who overrides this goes on only as the <see cref="instance"/>.</summary>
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
