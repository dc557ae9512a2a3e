namespace Utilities;

/// <summary>
/// A list whose items keep their indices. New items go after the last one first; freed slots are reused when the end is
/// reached.
/// The game does not use it.
/// </summary>
public class InsertList<T>(int maxItems)
    where T : class
{
    public int count { get; private set; }
    public int maxCount => _items.Length;
    public bool full => count == maxCount;

    private readonly T?[] _items = new T?[maxItems];
    private int _currentIndex; // where the search for an empty slot starts

    /// <summary>Null for an empty slot.</summary>
    public T? this[int index] => _items[index];

    /// <summary>The first empty slot from this index on; -1 when there is none.</summary>
    public int GetNextAvailableIndex(int start)
    {
        for (int i = start; i < maxCount; i++)
            if (_items[i] == null)
                return i;
        return -1;
    }

    public int GetNextAvailableIndex()
    {
        int index = GetNextAvailableIndex(_currentIndex);
        return index >= 0 ? index : GetNextAvailableIndex(0);
    }

    /// <summary>Returns the item's index; -1 when the list is full.</summary>
    public virtual int Add(T item)
    {
        int index = GetNextAvailableIndex();
        return index >= 0 && Add(item, index) ? index : -1;
    }

    /// <summary>Returns false when the slot holds another item.</summary>
    public virtual bool Add(T item, int index)
    {
        if (_items[index] is { } holder && !holder.Equals(item))
            return false;
        if (_items[index] == null)
            count++;
        _items[index] = item;
        if (index == _currentIndex)
            _currentIndex++;
        return true;
    }

    public virtual void Remove(T item)
    {
        int index = Array.IndexOf(_items, item);
        if (index >= 0)
            Remove(index);
    }

    public virtual void Remove(int index)
    {
        if (_items[index] == null)
            return;
        _items[index] = null;
        count--;
    }
}
