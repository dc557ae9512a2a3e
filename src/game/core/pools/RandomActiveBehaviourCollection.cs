namespace Utilities.Recycling;

/// <summary>Keeps a number of a fixed set of things in play, in random order; what was idle for long comes first.</summary>
public sealed class RandomActiveBehaviourCollection<T>
    where T : class, IRandomActiveObjectCollectionItem<T>
{
    /// <summary>Raising it brings things into play. Lowering it takes none out: those in play stay until they are used up.</summary>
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
    private readonly LinkedList<T> _inactiveObjects = new(); // the next candidate is the first
    private readonly Func<T, bool>? _validationFunction;
    private int _targetActiveObjectCount;

    /// <summary>Of all active components of the type in the open scenes.</summary>
    /// <param name="validationFunction">Whether one may come into play now.</param>
    public RandomActiveBehaviourCollection(Func<T, bool>? validationFunction)
        : this(FindAll(), validationFunction) { }

    /// <summary>Of these; the array is shuffled.</summary>
    /// <param name="validationFunction">Whether one may come into play now.</param>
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

    /// <summary>Takes one out of play that is used up, and brings in another. One that is not in play is ignored.</summary>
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

    /// <summary>Ends early when none of the idle ones may come into play; the next change tries again.</summary>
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
