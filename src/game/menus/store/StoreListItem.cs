using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game.UI;

/// <summary>A card of the store.</summary>
public class StoreListItem : Component
{
    public new RectTransform transform => _transform ??= (RectTransform)base.transform;

    private RectTransform? _transform;
}

/// <summary>Copies of a tank, which the player buys after a question.</summary>
public sealed class StoreListItemTank : StoreListItem
{
    public StoreItemTankInfo info = null!;

    private StoreItemTank? _tank;
    private int _index;

    public void Refresh(StoreItemTank tank, int index)
    {
        info.Refresh(tank);
        _tank = tank;
        _index = index;
    }

    public void OnClicked()
    {
        if (_tank is { available: true } tank)
            TankStorePurchaseConfirmation.Show(tank, _index);
    }
}

/// <summary>A pack of coins, which the player buys after a question, or one of gems.</summary>
public sealed class StoreListItemCurrency : StoreListItem
{
    public StoreItemCurrencyInfo currencyInfo = null!;

    private StoreItemCurrency? _currency;
    private StoreListCategoryCurrencyType _currencyType;
    private int _index;

    public void Refresh(StoreItemCurrency currency, StoreListCategoryCurrencyType currencyType, int index)
    {
        _currency = currency;
        _currencyType = currencyType;
        _index = index;
        currencyInfo.Refresh(currency, currencyType);
    }

    public void OnClicked()
    {
        if (_currencyType == StoreListCategoryCurrencyType.Gems)
            Hub.PurchaseGemStoreItem(_index);
        else if (_currency is { } currency)
            CurrencyStorePurchaseConfirmation.Show(currency, _currencyType, _index);
    }
}
