namespace Utilities.Recycling;

/// <summary>The base class of pooled objects that are not components.</summary>
public class RecycleableObject<T> : IRecycleable<T>
    where T : class, IRecycleable<T>
{
    public virtual LinkedListNode<T> node { get; set; } = null!;
    public virtual Recycler<T> recycler { get; set; } = null!;

    public virtual void OnAdd() { }

    public virtual void OnActivate() { }

    public virtual void OnDeactivate() { }
}

/// <summary>A pooled object without data.</summary>
public class RecycleableObject : RecycleableObject<RecycleableObject>;
