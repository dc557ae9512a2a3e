namespace Utilities;

/// <summary>A pooled wrapper that stores extra data with an item of a list. The game does not use it.</summary>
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
