namespace Game.UI;

/// <summary>A row of a <see cref="ScrollList{T}"/>. It may show another item after each refresh.</summary>
public abstract class ScrollListElement<T> : RecycleableBehaviour<ScrollListElement<T>>
{
    public new RectTransform transform => (RectTransform)base.transform;
    public T item => _list.items![_index];

    private ScrollList<T> _list = null!;
    private int _index;

    public virtual void Initialize(ScrollList<T> parent) => _list = parent;

    /// <summary>Assigns the item at this index of the list. Override it to show the item, and call the base first.</summary>
    public virtual void Refresh(int listIndex) => _index = listIndex;
}
