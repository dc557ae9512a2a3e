namespace Utilities.Recycling;

/// <summary>Something of which only some are in play at a time.</summary>
public interface IRandomActiveObjectCollectionItem<T>
    where T : class, IRandomActiveObjectCollectionItem<T>
{
    /// <summary>Set by the collection, once.</summary>
    LinkedListNode<T> activeNode { get; set; }

    void OnActivated();
    void OnDeactivated();
}
