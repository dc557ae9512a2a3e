using System.Runtime.CompilerServices;

namespace Utilities;

/// <summary>A list with a fixed capacity. Items that do not fit are dropped, and removed ones are not kept in memory.</summary>
public sealed class FiniteList<T>(int itemCount)
{
#pragma warning disable IDE1006 // named as on the lists of the base library
    public int Count { get; private set; }
    public int MaxCapacity => _items.Length;
    public bool Full => Count == MaxCapacity;
#pragma warning restore IDE1006

    private readonly T[] _items = new T[itemCount];

    /// <summary>Out of range, reading returns the default value and writing does nothing. Both are logged.</summary>
    public T this[int index]
    {
        get => IsValid(index) ? _items[index] : default!;
        set
        {
            if (IsValid(index))
                _items[index] = value;
        }
    }

    public Span<T> AsSpan() => _items.AsSpan(0, Count);

    public void Add(T item)
    {
        if (!Full)
            _items[Count++] = item;
    }

    /// <summary>Moves the following items back. On a full list the last one is dropped.</summary>
    public void Insert(T item, int index)
    {
        if (index < 0 || index >= MaxCapacity)
            return;
        if (index >= Count)
        {
            Add(item);
            return;
        }
        int moved = Math.Min(Count, MaxCapacity - 1) - index;
        Array.Copy(_items, index, _items, index + 1, moved);
        _items[index] = item;
        Count = Math.Min(Count + 1, MaxCapacity);
    }

    /// <summary>-1 when the item is not in the list.</summary>
    public int IndexOf(T item) => Array.IndexOf(_items, item, 0, Count);

    public void Remove(T item) => RemoveAt(IndexOf(item));

    public void RemoveAt(int index)
    {
        if (index < 0 || index >= Count)
            return;
        Count--;
        Array.Copy(_items, index + 1, _items, index, Count - index);
        _items[Count] = default!;
    }

    public void Sort(Comparison<T> comparison) => AsSpan().Sort(comparison);

    /// <summary>Removes this many items from the end.</summary>
    public void Truncate(int amount)
    {
        int left = Math.Max(0, Count - amount);
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            Array.Clear(_items, left, Count - left);
        Count = left;
    }

    public void Clear() => Truncate(Count);

    /// <summary>Adds the items of a set until the list is full.</summary>
    public void CopyFrom(HashSet<T> items)
    {
        foreach (T item in items)
            Add(item);
    }

    private bool IsValid(int index)
    {
        if (index >= 0 && index < Count)
            return true;
        Log.Info("Index out of range on finite list!");
        return false;
    }
}
