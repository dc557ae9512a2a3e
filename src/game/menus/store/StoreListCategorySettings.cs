using System.Numerics;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game.UI;

/// <summary>What a shelf of the store sells, and the cards that stand on it.</summary>
public abstract class StoreListCategorySettings
{
    protected const int shelfRows = 1;
    protected const float shelfPadding = 40;

    public abstract string title { get; }

    /// <summary>Whether the goods change after some time.</summary>
    public abstract bool timed { get; }
    public abstract TimeSpan timeRemaining { get; }

    /// <summary>Whether there is anything to sell.</summary>
    public abstract bool shouldCreateEntry { get; }

    protected readonly List<StoreListItem> items = [];

    /// <summary>Puts a card for each of the goods onto a shelf, and makes the shelf as wide as they are.</summary>
    public abstract void Layout(RectTransform parent);

    public void Clear() => SetCount(0, template: null);

    /// <summary>Arranges cards in columns, from top to bottom, in the middle of their parent.</summary>
    /// <param name="itemRect">The place of one card.</param>
    public static void Layout(RectTransform parent, List<StoreListItem> items, Rect itemRect, int rows, float horizontalPadding)
    {
        rows = Math.Max(rows, 1);
        int last = (items.Count - 1) / rows;
        parent.sizeDelta = new(2 * horizontalPadding + itemRect.width * (last + 1), rows * itemRect.height);
        var origin = new Vector2(-last * itemRect.width, (rows - 1) * itemRect.height) / 2;
        for (int i = 0; i < items.Count; i++)
        {
            int column = i / rows,
                row = i % rows;
            var place = items[i].transform;
            place.SetParent(parent);
            place.localPosition = new(origin.X + column * itemRect.width, origin.Y - row * itemRect.height, 0);
            place.localScale = Vector3.One;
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

    /// <param name="template">Only needed to add cards.</param>
    protected void SetCount(int count, StoreListItem? template)
    {
        while (items.Count < count)
            items.Add(SceneObject.Copy(template!));
        while (items.Count > count)
        {
            SceneObject.Destroy(items[^1].sceneObject);
            items.RemoveAt(items.Count - 1);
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

    private readonly StoreListItemTank _storeItemTemplate = template;
    private readonly Rect _storeItemRect = template.transform.rect;

    public static void LogTerms(IDictionary<string, string> terms) => AddTermKey(terms, titleKey, defaultTitle);

    public override void Layout(RectTransform parent)
    {
        var offers = Hub.store.tankStoreItems;
        SetCount(offers.Count, _storeItemTemplate);
        for (int i = 0; i < offers.Count; i++)
            ((StoreListItemTank)items[i]).Refresh(offers[i], i);
        Layout(parent, items, _storeItemRect, shelfRows, shelfPadding);
    }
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

    private readonly StoreListItemCurrency _storeItemTemplate = template;
    private readonly Rect _storeItemRect = template.transform.rect;

    public static void LogTerms(IDictionary<string, string> terms)
    {
        AddTermKey(terms, coinsTitleKey, coinsTitle);
        AddTermKey(terms, gemsTitleKey, gemsTitle);
    }

    public override void Layout(RectTransform parent)
    {
        SetCount(packages.Count, _storeItemTemplate);
        for (int i = 0; i < packages.Count; i++)
            ((StoreListItemCurrency)items[i]).Refresh(packages[i], type, i);
        Layout(parent, items, _storeItemRect, shelfRows, shelfPadding);
    }
}
