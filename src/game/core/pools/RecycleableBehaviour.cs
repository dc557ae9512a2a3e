namespace Utilities.Recycling;

/// <summary>The base of pooled components: its scene object shows while the item is handed out.</summary>
public abstract class RecycleableBehaviour<T> : Component, IRecycleable<T>
    where T : class, IRecycleable<T>
{
    public virtual LinkedListNode<T> node { get; set; } = null!;
    public virtual Recycler<T> recycler { get; set; } = null!;

    public virtual void OnAdd() => sceneObject.SetActive(false);

    public virtual void OnActivate() => sceneObject.SetActive(true);

    public virtual void OnDeactivate() => sceneObject.SetActive(false);
}

/// <summary>A pooled marker that is only seen, such as an aiming line.</summary>
public class RecycleableBehaviour : RecycleableBehaviour<RecycleableBehaviour>;
