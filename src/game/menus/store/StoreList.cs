namespace Game.UI;

/// <summary>The store: a row of shelves, one for each category that has anything to sell.</summary>
public sealed class StoreList : ScrollList<StoreListCategorySettings>, ILocalizedObject
{
    public StoreListItemCurrency currencyItemTemplate = null!;
    public StoreListItemTank tankItemTemplate = null!;

    public new RectTransform transform { get; private set; } = null!;

    private static StoreList? _instance;

    private readonly List<StoreListCategorySettings> _categories = [];

    /// <summary>Opens the page of the store where it sells a currency.</summary>
    public static void Open(StoreListCategoryCurrencyType currency)
    {
        MenuVariableUpdater.OpenStore();
        _instance.OrNull()?.NavigateToCurrency(currency);
    }

    protected override void OnCreate()
    {
        _instance = this;
        transform = (RectTransform)base.transform;
        _categories.Add(new StoreListCategorySettingsTanks(tankItemTemplate));
        _categories.Add(new StoreListCategorySettingsCurrency(currencyItemTemplate, StoreListCategoryCurrencyType.Gems));
        _categories.Add(new StoreListCategorySettingsCurrency(currencyItemTemplate, StoreListCategoryCurrencyType.Coins));
        Hub.store.onCoinStoreItemsRefreshed += Refresh;
        Hub.store.onGemStoreItemsRefreshed += Refresh;
        Hub.store.onTankStoreItemsRefreshed += Refresh;
        Hub.progressionCollection.onRefreshed += Refresh;
        items = _categories;
        base.OnCreate();
    }

    protected override void OnRemove()
    {
        Hub.store.onCoinStoreItemsRefreshed -= Refresh;
        Hub.store.onGemStoreItemsRefreshed -= Refresh;
        Hub.store.onTankStoreItemsRefreshed -= Refresh;
        Hub.progressionCollection.onRefreshed -= Refresh;
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    public void NavigateToGems() => NavigateToCurrency(StoreListCategoryCurrencyType.Gems);

    public void NavigateToCoins() => NavigateToCurrency(StoreListCategoryCurrencyType.Coins);

    /// <summary>Shelves are pooled, so the cards of an empty category would stay on one that another category now uses.</summary>
    public override void Refresh()
    {
        foreach (var category in _categories)
            if (!category.shouldCreateEntry)
                category.Clear();
        base.Refresh();
    }

    /// <summary>The titles of the categories, which are in no fields.</summary>
    public void LogTerms(IDictionary<string, string> terms)
    {
        StoreListCategorySettingsTanks.LogTerms(terms);
        StoreListCategorySettingsCurrency.LogTerms(terms);
    }

    protected override int GetTargetElementCount() => _categories.Count(ShouldCreateEntryForElement);

    protected override bool ShouldCreateEntryForElement(StoreListCategorySettings item) => item.shouldCreateEntry;

    /// <summary>Does nothing while the store sells none of it.</summary>
    private void NavigateToCurrency(StoreListCategoryCurrencyType type)
    {
        var shelf = firstRow;
        foreach (var category in _categories)
        {
            if (!category.shouldCreateEntry)
                continue;
            if (category is StoreListCategorySettingsCurrency currency && currency.type == type)
            {
                scrollRect.horizontalNormalizedPosition = shelf is null ? 0 : GetScrollPosition(shelf.Value.transform);
                return;
            }
            shelf = shelf?.Next;
        }
    }

    /// <summary>The one that brings the left end of a shelf to that of the view, as far as there is anything to scroll.</summary>
    private float GetScrollPosition(RectTransform shelf)
    {
        float way = scrollRect.content.rect.width - transform.rect.width;
        float left = shelf.anchoredPosition.X - shelf.rect.width * shelf.localScale.X / 2;
        return way > 0 ? Math.Clamp(left / way, 0, 1) : 0;
    }
}
