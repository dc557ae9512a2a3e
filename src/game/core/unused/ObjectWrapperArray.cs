namespace Utilities;

/// <summary>A fixed array of items, each in a pooled wrapper. The game does not use it.</summary>
public sealed class ObjectWrapperArray<T, U>(int size)
    where T : ObjectWrapper<T, U>, new()
{
    public int size => _items.Length;

    private readonly ObjectRecycler<T> _wrapperRecycler = new();
    private readonly T?[] _items = new T?[size];

    /// <summary>Null for an empty slot.</summary>
    public T? this[int index] => _items[index];

    public void SetItem(U item, int index)
    {
        RemoveItem(index);
        T wrapper = _wrapperRecycler.ActivateObject();
        _items[index] = wrapper;
        wrapper.item = item;
    }

    public void RemoveItem(int index)
    {
        _wrapperRecycler.DeactivateObject(_items[index]);
        _items[index] = null;
    }
}
