/*
 * Keeps pooled rows in step with a list and lays them out in a scroll view. Refresh adds or
 * releases rows until their number equals GetTargetElementCount, then gives the rows the indices
 * of their items and places them. Items may be set before OnCreate, which builds the pool and then
 * does the postponed refresh. Subclasses can filter the items, extend how rows are created and
 * released, or replace the layout.
 */
using System.Numerics;

namespace Game.UI;

/// <summary>Shows a list in a scroll view, with a pooled row for each item, one after the other without gaps.</summary>
public abstract class ScrollList<T> : Component
{
    /// <summary>Its root must have the ScrollListElement.</summary>
    public SceneObject listElementTemplate = null!;

    /// <summary>The list that is shown. Call Refresh after changing it in place.</summary>
    public IReadOnlyList<T>? items
    {
        get => _items;
        set
        {
            // The same instance is ignored even if its contents have changed. Null releases the
            // rows from the last one back; before OnCreate there is no pool, so that loop ends at
            // once.
            if (ReferenceEquals(_items, value))
                return;
            _items = value;
            if (value is not null)
                Refresh();
            else
                while (_listElementRecycler?.lastActiveObject is { } row)
                    DestroyElement(row);
        }
    }

    protected LinkedListNode<ScrollListElement<T>>? firstRow => _listElementRecycler?.firstActiveNode;
    protected ScrollView scrollRect { get; private set; } = null!;

    private BehaviourRecycler<ScrollListElement<T>>? _listElementRecycler;
    private IReadOnlyList<T>? _items;
    private RectTransform _scrollArea = null!;

    protected override void OnCreate()
    {
        _listElementRecycler = new(listElementTemplate.GetComponent<ScrollListElement<T>>()!);
        scrollRect = GetComponent<ScrollView>()!;
        _scrollArea = scrollRect.content;
        if (_items is not null)
            Refresh();
    }

    /// <summary>Updates the rows to match the items.</summary>
    public virtual void Refresh()
    {
        if (_listElementRecycler is not { } rows || _items is null)
            return;
        int count = GetTargetElementCount();
        while (rows.activeObjects < count)
            CreateElement();
        while (rows.activeObjects > count)
            DestroyElement(rows.lastActiveObject!);

        var row = rows.firstActiveNode;
        // A skipped item uses up no row. If only items 0 and 2 of three pass the filter, the two
        // rows get the indices 0 and 2, which count in the unfiltered list.
        for (int i = 0; i < _items.Count && row is not null; i++)
        {
            if (!ShouldCreateEntryForElement(_items[i]))
                continue;
            row.Value.Refresh(i);
            row = row.Next;
        }
        // Comes last because refreshing a row may change its size, which the layout reads.
        UpdateElementPositions();
    }

    protected virtual void UpdateElementPositions()
    {
        var offset = Vector2.Zero;
        for (var row = firstRow; row is not null; row = row.Next)
        {
            var place = row.Value.transform;
            var size = place.rect.size * place.localScale.AsVector2();
            var step = scrollRect.vertical ? new Vector2(0, -size.Y) : new Vector2(size.X, 0);
            // Half a step puts the position in the middle of the row's span. Two vertical rows of
            // height 40 land at y -20 and -60, and the content becomes 80 high.
            place.anchoredPosition = offset + step / 2;
            offset += step;
        }
        var area = _scrollArea.sizeDelta;
        _scrollArea.sizeDelta = scrollRect.vertical ? area with { Y = -offset.Y } : area with { X = offset.X };
    }

    protected virtual void CreateElement()
    {
        var row = _listElementRecycler!.ActivateObject();
        // The row needs its list before Refresh gives it an index, as it finds its item through
        // both.
        row.Initialize(this);
        row.transform.SetParent(_scrollArea, keepWorld: false);
    }

    /// <summary>
    /// An override must still call the base: the loops that remove rows run until the pool has
    /// fewer active ones.
    /// </summary>
    protected virtual void DestroyElement(ScrollListElement<T> element) => _listElementRecycler!.DeactivateObject(element);

    /// <summary>The number of items for which ShouldCreateEntryForElement is true. Override both or neither.</summary>
    protected virtual int GetTargetElementCount() => _items!.Count;

    protected virtual bool ShouldCreateEntryForElement(T item) => true;
}
