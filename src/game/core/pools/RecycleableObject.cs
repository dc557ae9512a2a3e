namespace Utilities.Recycling;

/// <summary>The base of pooled plain objects.</summary>
public class RecycleableObject<T> : IRecycleable<T>
    where T : class, IRecycleable<T>
{
    public virtual LinkedListNode<T> node { get; set; } = null!;
    public virtual Recycler<T> recycler { get; set; } = null!;

    public virtual void OnAdd() { }

    public virtual void OnActivate() { }

    public virtual void OnDeactivate() { }
}

/// <summary>A pooled object without a type of its own.</summary>
public class RecycleableObject : RecycleableObject<RecycleableObject>;
