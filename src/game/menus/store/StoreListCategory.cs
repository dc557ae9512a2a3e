/*
 * Shows one category on a shelf: Refresh lets the category lay its cards onto it and sets the
 * title and the timer, and OnUpdate then counts a timed category down.
 */
namespace Game.UI;

/// <summary>A shelf of the store.</summary>
public sealed class StoreListCategory : ScrollListElement<StoreListCategorySettings>, ILocalizedObject
{
    public Text title = null!;

    /// <summary>Shown while the goods are there only for some time.</summary>
    public DateTime expirationTime = null!;
    public LocalizedString expirationTimePrefix = new();

    private bool _isTimed;

    public override void Refresh(int listIndex)
    {
        base.Refresh(listIndex);
        item.Layout(transform);
        title.text = item.title;
        // Kept for OnUpdate, and set on each Refresh because a reused shelf may change between
        // timed and untimed categories.
        _isTimed = item.timed;
        expirationTime.sceneObject.SetActive(_isTimed);
        expirationTime.SetPrefix(expirationTimePrefix.text + " ");
    }

    protected override void OnUpdate()
    {
        if (_isTimed)
            expirationTime.UpdateTime(item.timeRemaining);
    }
}
