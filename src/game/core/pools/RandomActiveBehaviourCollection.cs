namespace Utilities.Recycling;

/// <summary>Keeps a given number of its items active, chosen at random. Items that were inactive for long are preferred.</summary>
public sealed class RandomActiveBehaviourCollection<T>
    where T : class, IRandomActiveObjectCollectionItem<T>
{
    /// <summary>Raising it activates items at once. Lowering it deactivates none: active items stay until they are used up.</summary>
    public int targetActiveObjectCount
    {
        get => _targetActiveObjectCount;
        set
        {
            if (_targetActiveObjectCount == value)
                return;
            _targetActiveObjectCount = value;
            Evaluate();
        }
    }

    private readonly LinkedList<T> _activeObjects = new();
    private readonly LinkedList<T> _inactiveObjects = new(); // the first one is the next candidate
    private readonly Func<T, bool>? _validationFunction;
    private int _targetActiveObjectCount;

    /// <summary>Uses all active components of the type in the open scenes.</summary>
    /// <param name="validationFunction">Whether an item may be activated now.</param>
    public RandomActiveBehaviourCollection(Func<T, bool>? validationFunction)
        : this(FindAll(), validationFunction) { }

    /// <summary>Uses these items. The array is shuffled.</summary>
    /// <param name="validationFunction">Whether an item may be activated now.</param>
    public RandomActiveBehaviourCollection(T[] items, Func<T, bool>? validationFunction)
    {
        _validationFunction = validationFunction;
        for (int i = items.Length; i >= 2; i--)
        {
            int other = Random.Range(0, i);
            (items[i - 1], items[other]) = (items[other], items[i - 1]);
        }
        foreach (T item in items)
            item.activeNode = _inactiveObjects.AddLast(item);
    }

    /// <summary>Deactivates an item that is used up, and activates another one. Does nothing for an inactive item.</summary>
    public void DeactivateObject(T item)
    {
        LinkedListNode<T> node = item.activeNode;
        if (node?.List != _activeObjects)
            return;
        _activeObjects.Remove(node);
        item.OnDeactivated();

        if (_inactiveObjects.Last is { } last && Random.Range(0, 2) == 1)
            _inactiveObjects.AddBefore(last, node);
        else
            _inactiveObjects.AddLast(node);
        Evaluate();
    }

    private static T[] FindAll()
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return [.. found];
    }

    /// <summary>Stops early when no inactive item may be activated; the next change tries again.</summary>
    private void Evaluate()
    {
        while (_activeObjects.Count < _targetActiveObjectCount && FindNext() is { } node)
        {
            _inactiveObjects.Remove(node);
            _activeObjects.AddLast(node);
            node.Value.OnActivated();
        }
    }

    private LinkedListNode<T>? FindNext()
    {
        LinkedListNode<T>? node = _inactiveObjects.First;
        while (node != null && _validationFunction != null && !_validationFunction(node.Value))
            node = node.Next;
        return node;
    }
}
