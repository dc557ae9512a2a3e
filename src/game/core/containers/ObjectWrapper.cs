namespace Utilities;

/// <summary>A pooled object around an item, for what a list keeps about it.</summary>
public abstract class ObjectWrapper<T, U> : RecycleableObject<T>
    where T : ObjectWrapper<T, U>
{
    public U item
    {
        get => _item;
        set
        {
            _item = value;
            OnSetItem();
        }
    }

    private U _item = default!;

    protected virtual void OnSetItem() { }
}
