namespace Utilities;

/// <summary>A ring whose items stay until the other side has acknowledged them, oldest first.</summary>
public class AcknowledgedArray<T>(int size, T defaultValue) : WrappedArray<T>(size, defaultValue)
{
    /// <summary>The slot of the newest acknowledged item; -1 when there is none.</summary>
    public int currentAcknowledgedIndex { get; private set; } = -1;
    public bool currentAcknowledgedItemValid => currentAcknowledgedIndex >= 0;
    public T currentAcknowledgedItem => currentAcknowledgedItemValid ? this[currentAcknowledgedIndex] : defaultValue;

    /// <summary>The items that wait to be acknowledged.</summary>
    public int count { get; private set; }

    private readonly int _size = size;

    /// <summary>False while every slot holds an item that waits.</summary>
    public new bool Add(T item)
    {
        if (count >= _size)
            return false;
        base.Add(item);
        count++;
        return true;
    }

    /// <summary>False when no item waits.</summary>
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
