using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game.UI;

/// <summary>Asks before copies of a tank are bought. Closes when the store no longer has the offer.</summary>
public sealed class TankStorePurchaseConfirmation : Component
{
    public TweenVisibleBase tweenVisible = null!;
    public StoreItemTankInfo info = null!;

    private static TankStorePurchaseConfirmation? _instance;

    private StoreItemTank? _tank;
    private int _index;

    protected override void OnCreate()
    {
        _instance = this;
        Hub.store.onTankStoreItemsRefreshed += OnOffersChanged;
    }

    protected override void OnRemove()
    {
        Hub.store.onTankStoreItemsRefreshed -= OnOffersChanged;
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    public static void Show(StoreItemTank tank, int index) => _instance.OrNull()?.Ask(tank, index);

    public void OnClicked()
    {
        bool isOffered = IsOffered();
        Hide();
        if (isOffered)
            Hub.PurchaseTankStoreItem(_index);
    }

    public void Hide()
    {
        _tank = null;
        tweenVisible.Hide();
    }

    private void Ask(StoreItemTank tank, int index)
    {
        info.Refresh(tank);
        _tank = tank;
        _index = index;
        tweenVisible.Show();
    }

    private void OnOffersChanged()
    {
        if (_tank != null && !IsOffered())
            Hide();
    }

    /// <summary>Each answer of the backend brings new objects, so their contents are compared.</summary>
    private bool IsOffered() =>
        _tank is { } asked
        && Hub.store.GetTankOffer(_index) is { available: true } offer
        && (offer.tank, offer.count, offer.currencyType, offer.cost) == (asked.tank, asked.count, asked.currencyType, asked.cost);
}

/// <summary>Asks before a pack of coins or gems is bought. Closes when the store no longer has it.</summary>
public sealed class CurrencyStorePurchaseConfirmation : Component
{
    public TweenVisibleBase tweenVisible = null!;
    public StoreItemCurrencyInfo info = null!;

    private static CurrencyStorePurchaseConfirmation? _instance;

    private StoreItemCurrency? _currency;
    private StoreListCategoryCurrencyType _currencyType;
    private int _index;

    protected override void OnCreate()
    {
        _instance = this;
        Hub.store.onCoinStoreItemsRefreshed += OnPackagesChanged;
        Hub.store.onGemStoreItemsRefreshed += OnPackagesChanged;
    }

    protected override void OnRemove()
    {
        Hub.store.onCoinStoreItemsRefreshed -= OnPackagesChanged;
        Hub.store.onGemStoreItemsRefreshed -= OnPackagesChanged;
        if (ReferenceEquals(_instance, this))
            _instance = null;
    }

    public static void Show(StoreItemCurrency currency, StoreListCategoryCurrencyType currencyType, int index) =>
        _instance.OrNull()?.Ask(currency, currencyType, index);

    public void OnClicked()
    {
        bool isOffered = IsOffered();
        Hide();
        if (!isOffered)
            return;
        if (_currencyType == StoreListCategoryCurrencyType.Gems)
            Hub.PurchaseGemStoreItem(_index);
        else
            Hub.PurchaseCoinStoreItem(_index);
    }

    public void Hide()
    {
        _currency = null;
        tweenVisible.Hide();
    }

    private void Ask(StoreItemCurrency currency, StoreListCategoryCurrencyType currencyType, int index)
    {
        info.Refresh(currency, currencyType);
        _currency = currency;
        _currencyType = currencyType;
        _index = index;
        tweenVisible.Show();
    }

    private void OnPackagesChanged()
    {
        if (_currency != null && !IsOffered())
            Hide();
    }

    private bool IsOffered()
    {
        var packages = _currencyType == StoreListCategoryCurrencyType.Gems ? Hub.store.gemStoreItems : Hub.store.coinStoreItems;
        return _currency is { } asked
            && _index < packages.Count
            && packages[_index] is var offer
            && (offer.currencySettings, offer.amount, offer.currencyType, offer.cost)
                == (asked.currencySettings, asked.amount, asked.currencyType, asked.cost);
    }
}
