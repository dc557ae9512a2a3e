namespace Utilities;

/// <summary>A ring buffer of the newest items. The game does not use it.</summary>
public class WrappedArray<T>(int size, T defaultValue)
{
    /// <summary>The index of the newest item; -1 when there is none.</summary>
    public int currentIndex { get; private set; } = -1;
    public bool currentItemValid => currentIndex >= 0;
    public T currentItem => currentItemValid ? _items[currentIndex] : defaultValue;

    protected readonly T defaultValue = defaultValue;
    private readonly T[] _items = new T[size];

    public T this[int index] => _items[index];

    public virtual void Add(T item)
    {
        currentIndex = WrapIndex(currentIndex + 1);
        _items[currentIndex] = item;
    }

    public virtual void Clear() => currentIndex = -1;

    /// <summary>Wraps an index at the end of the buffer. A negative index stays negative.</summary>
    public int WrapIndex(int index) => index % _items.Length;
}
