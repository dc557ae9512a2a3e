namespace Utilities.Recycling;

/// <summary>An item of a <see cref="RandomActiveBehaviourCollection{T}"/>, which activates only some of its items at a time.</summary>
public interface IRandomActiveObjectCollectionItem<T>
    where T : class, IRandomActiveObjectCollectionItem<T>
{
    /// <summary>Set once by the collection.</summary>
    LinkedListNode<T> activeNode { get; set; }

    void OnActivated();
    void OnDeactivated();
}
