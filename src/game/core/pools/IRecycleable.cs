namespace Utilities.Recycling;

/// <summary>An item that a pool hands out again and again. The pool sets its node and recycler once, when it makes the item.</summary>
public interface IRecycleable<T>
    where T : class, IRecycleable<T>
{
    LinkedListNode<T> node { get; set; }
    Recycler<T> recycler { get; set; }

    /// <summary>Once, after the item was made.</summary>
    void OnAdd();

    /// <summary>Each time it is handed out.</summary>
    void OnActivate();

    /// <summary>Each time it is given back, also when a full pool takes it back to reuse it.</summary>
    void OnDeactivate();
}
