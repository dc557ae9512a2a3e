/*
 * Keeps the offer that the player clicked, with its index, until the player confirms it or the
 * store drops it. The static Show of each question fills its info and calls Ask, which stores the
 * pair and opens the question. From then on the click and each refresh of the store compare the
 * kept offer with the one now at that index: only a match is bought or stays open.
 */
namespace Game.UI;

/// <summary>Asks before something is bought. Closes when the store no longer has it.</summary>
public abstract class PurchaseConfirmation<TSelf, TGoods> : Component
    where TSelf : PurchaseConfirmation<TSelf, TGoods>
    where TGoods : class
{
    public TweenVisibleBase tweenVisible = null!;

    /// <summary>The one of the open menu.</summary>
    protected static TSelf? instance { get; private set; }

    private TGoods? _asked; // null while hidden
    /// <summary>
    /// Hide leaves it as it is, so OnClicked can still pass it to Buy afterwards.
    /// </summary>
    private int _index;

    protected override void OnCreate()
    {
        instance = (TSelf)this;
        Hub.store.onTankStoreItemsRefreshed += OnStoreChanged;
        Hub.store.onCoinStoreItemsRefreshed += OnStoreChanged;
        Hub.store.onGemStoreItemsRefreshed += OnStoreChanged;
    }

    protected override void OnRemove()
    {
        Hub.store.onTankStoreItemsRefreshed -= OnStoreChanged;
        Hub.store.onCoinStoreItemsRefreshed -= OnStoreChanged;
        Hub.store.onGemStoreItemsRefreshed -= OnStoreChanged;
        // A newer question may already have registered itself in OnCreate, and the removal of the
        // old one must not clear it.
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    public void OnClicked()
    {
        // Worked out before Hide, which sets _asked to null. A second click then finds null and
        // buys nothing.
        bool isOffered = _asked != null && IsOffered(_asked, _index);
        Hide();
        if (isOffered)
            Buy(_index);
    }

    public void Hide()
    {
        _asked = null;
        tweenVisible.Hide();
    }

    protected void Ask(TGoods goods, int index)
    {
        _asked = goods;
        _index = index;
        tweenVisible.Show();
    }

    /// <summary>Each answer of the backend brings new objects, so their contents are compared.</summary>
    protected abstract bool IsOffered(TGoods asked, int index);

    protected abstract void Buy(int index);

    private void OnStoreChanged()
    {
        if (_asked != null && !IsOffered(_asked, _index))
            Hide();
    }
}

public sealed class TankStorePurchaseConfirmation : PurchaseConfirmation<TankStorePurchaseConfirmation, StoreItemTank>
{
    public StoreItemTankInfo info = null!;

    public static void Show(StoreItemTank tank, int index)
    {
        if (instance.OrNull() is not { } question)
            return;
        question.info.Refresh(tank);
        question.Ask(tank, index);
    }

    /// <summary>
    /// The same tank at another price counts as another offer: asked at 100 and now at 120, the
    /// tuples differ and the question closes. One that is no longer available fails before the
    /// comparison.
    /// </summary>
    protected override bool IsOffered(StoreItemTank asked, int index) =>
        Hub.store.GetTankOffer(index) is { available: true } offer
        && (offer.tank, offer.count, offer.currencyType, offer.cost) == (asked.tank, asked.count, asked.currencyType, asked.cost);

    protected override void Buy(int index) => Hub.PurchaseTankStoreItem(index);
}

public sealed class CurrencyStorePurchaseConfirmation : PurchaseConfirmation<CurrencyStorePurchaseConfirmation, StoreItemCurrency>
{
    public StoreItemCurrencyInfo info = null!;

    private bool _isGems;

    public static void Show(StoreItemCurrency currency, StoreListCategoryCurrencyType currencyType, int index)
    {
        if (instance.OrNull() is not { } question)
            return;
        question.info.Refresh(currency, currencyType);
        // Tells IsOffered and Buy which list the index belongs to. It is set for each question, as
        // one instance serves both currencies.
        question._isGems = currencyType == StoreListCategoryCurrencyType.Gems;
        question.Ask(currency, index);
    }

    /// <summary>
    /// An index past the end of a list that got shorter gives null, which counts as no longer
    /// offered.
    /// </summary>
    protected override bool IsOffered(StoreItemCurrency asked, int index) =>
        (_isGems ? Hub.store.gemStoreItems : Hub.store.coinStoreItems).ElementAtOrDefault(index) is { } offer
        && (offer.currencySettings, offer.amount, offer.currencyType, offer.cost)
            == (asked.currencySettings, asked.amount, asked.currencyType, asked.cost);

    protected override void Buy(int index)
    {
        if (_isGems)
            Hub.PurchaseGemStoreItem(index);
        else
            Hub.PurchaseCoinStoreItem(index);
    }
}
