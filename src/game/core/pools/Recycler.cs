namespace Utilities.Recycling;

/// <summary>
/// An object pool. Its items are never freed but move between an active and an inactive list, so a warm pool does not
/// allocate. A reference to an item is only valid until the item is returned, or reused by a full pool.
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
    private readonly List<LinkedListNode<T>?> _walks = []; // the next node of each running iteration, corrected when a node is removed
    private int _maxObjects; // 0 or less: no limit

    /// <summary>With a maximum, a full pool reuses its oldest active item. Without one it grows.</summary>
    protected Recycler(int preloadCount = 0, int maxObjects = 0) => InitializeValues(preloadCount, maxObjects);

    protected virtual void InitializeValues(int preloadCount, int maxObjects)
    {
        _maxObjects = maxObjects;
        for (int i = 0; i < preloadCount; i++)
            AddInactiveObject();
    }

    /// <summary>Makes an item for later.</summary>
    public void AddInactiveObject() => _inactiveObjects.AddLast(CreateNew().node);

    /// <summary>Activates an item, at the end of the active list.</summary>
    public virtual T ActivateObject() => ActivateObject(lastActiveNode)!;

    /// <summary>
    /// Activates an item after the given active one, or at the start for null. Returns null when the node is not an
    /// active one of this pool.
    /// </summary>
    public virtual T? ActivateObject(LinkedListNode<T>? precedingNode)
    {
        if (precedingNode != null && precedingNode.List != _activeObjects)
            return null;

        return ActivateObject(GetNextAvailableObjectNode(), precedingNode);
    }

    /// <summary>Activates an item that is in neither list.</summary>
    protected T ActivateObject(LinkedListNode<T> node, LinkedListNode<T>? precedingNode)
    {
        if (precedingNode?.List == _activeObjects)
            _activeObjects.AddAfter(precedingNode, node);
        else
            _activeObjects.AddFirst(node); // also when the full pool reused the preceding item itself

        OnActivateObject(node.Value);
        if (activeObjects > objectWarningLimit)
            Log.Info($"Warning: {activeObjects} objects of type {typeof(T).FullName}");
        return node.Value;
    }

    /// <summary>Returns an item to the pool. Does nothing if it is not active here.</summary>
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

    /// <summary>In list order. The action may activate or deactivate any item.</summary>
    public virtual void PerformActionOnActiveElements(Action<T> action) => PerformActionOnElementList(action, _activeObjects);

    /// <summary>In list order. The action may activate or deactivate any item.</summary>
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

    /// <summary>The item that was inactive longest, or a new one; it is in neither list.</summary>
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
