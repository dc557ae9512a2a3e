namespace Utilities;

/// <summary>A ring buffer whose items are kept until the other side has acknowledged them, oldest first. The game does not use it.</summary>
public class AcknowledgedArray<T>(int size, T defaultValue) : WrappedArray<T>(size, defaultValue)
{
    /// <summary>The index of the newest acknowledged item; -1 when there is none.</summary>
    public int currentAcknowledgedIndex { get; private set; } = -1;
    public bool currentAcknowledgedItemValid => currentAcknowledgedIndex >= 0;
    public T currentAcknowledgedItem => currentAcknowledgedItemValid ? this[currentAcknowledgedIndex] : defaultValue;

    /// <summary>The number of items that are not acknowledged yet.</summary>
    public int count { get; private set; }

    private readonly int _size = size;

    /// <summary>Returns false when the buffer is full of unacknowledged items.</summary>
    public new bool Add(T item)
    {
        if (count >= _size)
            return false;
        base.Add(item);
        count++;
        return true;
    }

    /// <summary>Returns false when every item is already acknowledged.</summary>
    public bool AcknowledgeLastItem()
    {
        if (count == 0)
            return false;
        currentAcknowledgedIndex = WrapIndex(currentAcknowledgedIndex + 1);
        count--;
        return true;
    }

    public override void Clear()
    {
        base.Clear();
        currentAcknowledgedIndex = -1;
        count = 0;
    }
}
