namespace Utilities.Recycling;

/// <summary>The base class of pooled components. The scene object is active while the item is in use.</summary>
public abstract class RecycleableBehaviour<T> : Component, IRecycleable<T>
    where T : class, IRecycleable<T>
{
    public virtual LinkedListNode<T> node { get; set; } = null!;
    public virtual Recycler<T> recycler { get; set; } = null!;

    public virtual void OnAdd() => sceneObject.SetActive(false);

    public virtual void OnActivate() => sceneObject.SetActive(true);

    public virtual void OnDeactivate() => sceneObject.SetActive(false);
}

/// <summary>A pooled component that is only visual, such as an aiming line.</summary>
public class RecycleableBehaviour : RecycleableBehaviour<RecycleableBehaviour>;
