namespace Utilities;

/// <summary>A list with a fixed capacity whose items are in pooled wrappers. The game does not use it.</summary>
public sealed class ObjectWrapperList<T, U>(int size)
    where T : ObjectWrapper<T, U>, new()
{
    public int size => _items.Length;
    public int count { get; private set; }

    private readonly ObjectRecycler<T> _wrapperRecycler = new();
    private readonly T?[] _items = new T?[size];

    /// <summary>Null after the last item.</summary>
    public T? this[int index] => _items[index];

    /// <summary>Does nothing when the list is full.</summary>
    public void AddItem(U item)
    {
        if (count == size)
            return;
        T wrapper = _wrapperRecycler.ActivateObject();
        _items[count++] = wrapper;
        wrapper.item = item;
    }

    public void RemoveItem(U item)
    {
        for (int i = 0; i < count; i++)
            if (EqualityComparer<U>.Default.Equals(_items[i]!.item, item))
            {
                RemoveItem(i);
                return;
            }
    }

    public void RemoveItem(int index)
    {
        if (_items[index] is not { } wrapper)
            return;
        _wrapperRecycler.DeactivateObject(wrapper);
        count--;
        Array.Copy(_items, index + 1, _items, index, count - index);
        _items[count] = null;
    }
}
