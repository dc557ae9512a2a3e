namespace Game.UI;

/// <summary>What a shelf of the store sells, and the cards that stand on it.</summary>
public abstract class StoreListCategorySettings
{
    private const int shelfRows = 1;
    private const float shelfPadding = 40;

    public abstract string title { get; }

    /// <summary>Whether the goods change after some time.</summary>
    public abstract bool timed { get; }
    public abstract TimeSpan timeRemaining { get; }

    /// <summary>Whether there is anything to sell.</summary>
    public abstract bool shouldCreateEntry { get; }

    private readonly List<StoreListItem> _items = [];

    /// <summary>Puts a card for each of the goods onto a shelf, and makes the shelf as wide as they are.</summary>
    public abstract void Layout(RectTransform parent);

    public void Clear() => SetCount(0, template: null);

    /// <param name="itemRect">The place of one card.</param>
    public static void Layout(RectTransform parent, List<StoreListItem> items, Rect itemRect, int rows, float horizontalPadding)
    {
        var grid = new LayoutGrid(parent, items.Count, itemRect.size, rows, horizontalPadding);
        for (int i = 0; i < items.Count; i++)
        {
            items[i].transform.SetParent(parent);
            grid.Place(items[i].transform, i);
        }
    }

    protected static void AddTermKey(IDictionary<string, string> terms, string key, string text)
    {
        if (key == "")
            return;
        if (!terms.TryGetValue(key, out var known))
            terms.Add(key, text);
        else if (known != text)
            Log.Warning("Duplicate key on object : " + key);
    }

    /// <param name="refresh">Shows the goods of this index on a card.</param>
    protected void Layout<TCard>(RectTransform parent, TCard template, int count, Action<TCard, int> refresh)
        where TCard : StoreListItem
    {
        SetCount(count, template);
        for (int i = 0; i < count; i++)
            refresh((TCard)_items[i], i);
        Layout(parent, _items, template.transform.rect, shelfRows, shelfPadding);
    }

    /// <param name="template">Only needed to add cards.</param>
    private void SetCount(int count, StoreListItem? template)
    {
        while (_items.Count < count)
            _items.Add(SceneObject.Copy(template!));
        while (_items.Count > count)
        {
            SceneObject.Destroy(_items[^1].sceneObject);
            _items.RemoveAt(_items.Count - 1);
        }
    }
}

/// <summary>The tanks that the store offers until its next change.</summary>
public sealed class StoreListCategorySettingsTanks(StoreListItemTank template) : StoreListCategorySettings
{
    private const string defaultTitle = "Today's Tanks";
    private const string titleKey = "TODAYS_TANKS";

    public override string title => TermKeys.Translate(titleKey, defaultTitle);
    public override bool timed => true;
    public override TimeSpan timeRemaining => Hub.store.tankStoreExpirationCountdown;
    public override bool shouldCreateEntry => Hub.store.tankStoreItems.Count > 0;

    public static void LogTerms(IDictionary<string, string> terms) => AddTermKey(terms, titleKey, defaultTitle);

    public override void Layout(RectTransform parent) =>
        Layout(parent, template, Hub.store.tankStoreItems.Count, static (card, i) => card.Refresh(Hub.store.tankStoreItems[i], i));
}

public enum StoreListCategoryCurrencyType
{
    Coins,
    Gems,
}

/// <summary>Packs of coins, or packs of gems.</summary>
public sealed class StoreListCategorySettingsCurrency(StoreListItemCurrency template, StoreListCategoryCurrencyType type)
    : StoreListCategorySettings
{
    private const string coinsTitle = "Coins";
    private const string gemsTitle = "Gems";
    private const string coinsTitleKey = "COINS";
    private const string gemsTitleKey = "GEMS";

    public StoreListCategoryCurrencyType type { get; } = type;
    public override string title =>
        type == StoreListCategoryCurrencyType.Gems
            ? TermKeys.Translate(gemsTitleKey, gemsTitle)
            : TermKeys.Translate(coinsTitleKey, coinsTitle);
    public override bool timed => false;
    public override TimeSpan timeRemaining => TimeSpan.Zero;
    public override bool shouldCreateEntry => packages.Count > 0;

    private List<StoreItemCurrency> packages =>
        type == StoreListCategoryCurrencyType.Gems ? Hub.store.gemStoreItems : Hub.store.coinStoreItems;

    public static void LogTerms(IDictionary<string, string> terms)
    {
        AddTermKey(terms, coinsTitleKey, coinsTitle);
        AddTermKey(terms, gemsTitleKey, gemsTitle);
    }

    public override void Layout(RectTransform parent) =>
        Layout(parent, template, packages.Count, (card, i) => card.Refresh(packages[i], type, i));
}
