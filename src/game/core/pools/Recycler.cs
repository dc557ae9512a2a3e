namespace Utilities.Recycling;

/// <summary>
/// A pool. It keeps its items for life and only moves them between an active and an inactive list, so nothing is
/// allocated once it is warm. A reference to an item is good until the item is given back, or taken back by a full pool.
/// </summary>
public abstract class Recycler<T>
    where T : class, IRecycleable<T>
{
    private const int objectWarningLimit = 1000;

    public int activeObjects => _activeObjects.Count;
    public int inactiveObjects => _inactiveObjects.Count;
    public LinkedListNode<T>? firstActiveNode => _activeObjects.First;
    public LinkedListNode<T>? lastActiveNode => _activeObjects.Last;
    public LinkedListNode<T>? firstInactiveNode => _inactiveObjects.First;
    public LinkedListNode<T>? lastInactiveNode => _inactiveObjects.Last;
    public T? firstActiveObject => _activeObjects.First?.Value;
    public T? lastActiveObject => _activeObjects.Last?.Value;
    public T? firstInactiveObject => _inactiveObjects.First?.Value;
    public T? lastInactiveObject => _inactiveObjects.Last?.Value;

    private readonly LinkedList<T> _activeObjects = new();
    private readonly LinkedList<T> _inactiveObjects = new();
    private readonly List<LinkedListNode<T>?> _walks = []; // where each walk that is under way goes on
    private int _maxObjects; // 0 or less: no limit

    /// <summary>A full pool takes back the item that was handed out first. Without a maximum it grows.</summary>
    protected Recycler(int preloadCount = 0, int maxObjects = 0) => InitializeValues(preloadCount, maxObjects);

    protected virtual void InitializeValues(int preloadCount, int maxObjects)
    {
        _maxObjects = maxObjects;
        for (int i = 0; i < preloadCount; i++)
            _inactiveObjects.AddLast(CreateNew().node);
    }

    /// <summary>Hands out an item, the last of the active ones.</summary>
    public virtual T ActivateObject() => ActivateObject(lastActiveNode)!;

    /// <summary>Hands out an item right after an active one, or first of all. None when the node is not an active one of this pool.</summary>
    public virtual T? ActivateObject(LinkedListNode<T>? precedingNode)
    {
        if (precedingNode != null && precedingNode.List != _activeObjects)
            return null;

        return ActivateObject(GetNextAvailableObjectNode(), precedingNode);
    }

    /// <summary>Hands out an item that was taken out of both lists before.</summary>
    protected T ActivateObject(LinkedListNode<T> node, LinkedListNode<T>? precedingNode)
    {
        if (precedingNode?.List == _activeObjects)
            _activeObjects.AddAfter(precedingNode, node);
        else
            _activeObjects.AddFirst(node); // also when the full pool took back the very item to stand after

        OnActivateObject(node.Value);
        if (activeObjects > objectWarningLimit)
            Log.Info($"Warning: {activeObjects} objects of type {typeof(T).FullName}");
        return node.Value;
    }

    /// <summary>Gives an item back; one that is not active here is ignored.</summary>
    public virtual void DeactivateObject(T? item)
    {
        if (item == null || item.node?.List != _activeObjects)
            return;
        Remove(item.node);
        _inactiveObjects.AddLast(item.node);
        OnDeactivateObject(item);
    }

    public virtual void DeactivateAll()
    {
        for (int left = activeObjects; left > 0 && firstActiveObject is { } item; left--)
            DeactivateObject(item);
    }

    /// <summary>Front to back. The action may give back or hand out any item.</summary>
    public virtual void PerformActionOnActiveElements(Action<T> action) => PerformActionOnElementList(action, _activeObjects);

    /// <summary>Front to back. The action may give back or hand out any item.</summary>
    public virtual void PerformActionOnInactiveElements(Action<T> action) => PerformActionOnElementList(action, _inactiveObjects);

    protected virtual void PerformActionOnElementList(Action<T> action, LinkedList<T> list)
    {
        int walk = _walks.Count;
        _walks.Add(list.First);
        try
        {
            while (_walks[walk] is { } node)
            {
                _walks[walk] = node.Next;
                action(node.Value);
            }
        }
        finally
        {
            _walks.RemoveAt(walk);
        }
    }

    protected virtual void OnAddObject(T item) => item.OnAdd();

    protected virtual void OnActivateObject(T item) => item.OnActivate();

    protected virtual void OnDeactivateObject(T item) => item.OnDeactivate();

    /// <summary>The item that has been idle longest, else a new one; it stands in neither list.</summary>
    protected virtual LinkedListNode<T> GetNextAvailableObjectNode()
    {
        if (inactiveObjects == 0 && _maxObjects > 0 && activeObjects >= _maxObjects)
            DeactivateObject(firstActiveObject);
        if (firstInactiveNode is not { } idle)
            return CreateNew().node;
        Remove(idle);
        return idle;
    }

    protected virtual T CreateNew()
    {
        T item = GetNewRecycleable();
        item.node = new LinkedListNode<T>(item);
        item.recycler = this;
        OnAddObject(item);
        return item;
    }

    protected abstract T GetNewRecycleable();

    private void Remove(LinkedListNode<T> node)
    {
        for (int i = 0; i < _walks.Count; i++)
            if (_walks[i] == node)
                _walks[i] = node.Next;
        node.List!.Remove(node);
    }
}
