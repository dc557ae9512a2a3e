namespace Utilities.Recycling;

/// <summary>An item of an object pool. The pool sets its node and recycler once, when it creates the item.</summary>
public interface IRecycleable<T>
    where T : class, IRecycleable<T>
{
    LinkedListNode<T> node { get; set; }
    Recycler<T> recycler { get; set; }

    /// <summary>Called once, after the item was created.</summary>
    void OnAdd();

    /// <summary>Called each time the item is taken from the pool.</summary>
    void OnActivate();

    /// <summary>Called each time the item is returned, also when a full pool takes it back to reuse it.</summary>
    void OnDeactivate();
}
