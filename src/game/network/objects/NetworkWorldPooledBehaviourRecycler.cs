namespace Utilities.Networking;

/// <summary>The pool of one template. On clients, copies may wait in it, hidden, for their activation time.</summary>
public sealed class NetworkWorldPooledBehaviourRecycler<T>(T template) : BehaviourRecycler<T>(template)
    where T : NetworkWorldPooledBehaviour<T>
{
    private readonly LinkedList<T> _objectsPendingActivation = [];

    public bool hasObjectsToUpdate => activeObjects > 0 || _objectsPendingActivation.Count > 0;

    public T AddObjectPendingActivation()
    {
        var node = GetNextAvailableObjectNode();
        _objectsPendingActivation.AddLast(node);
        return node.Value;
    }

    /// <summary>Shows the copies that are due, then hides those whose time is over. Both may happen to a copy in one frame.</summary>
    public void UpdatePendingObjects()
    {
        for (var node = _objectsPendingActivation.First; node != null; )
        {
            var next = node.Next;
            if (node.Value.shouldActivate)
            {
                _objectsPendingActivation.Remove(node);
                ActivateObject(node, lastActiveNode);
            }
            node = next;
        }
        for (var node = firstActiveNode; node != null; )
        {
            var next = node.Next;
            if (node.Value.shouldDeactivate)
                DeactivateObject(node.Value);
            node = next;
        }
    }
}
