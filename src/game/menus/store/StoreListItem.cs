using UIDesigner;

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
public sealed class StoreListItemCurrency : StoreListItem, ILocalizedObject
{
    public StoreItemCurrencyInfo currencyInfo = null!;
    public SceneObject buyButton = null!;

    /// <summary>Shown instead of the button until a free pack comes back.</summary>
    public SceneObject waiting = null!;
    public DateTime timeLeft = null!;

    /// <summary>With the days, for a pack that does not come back today.</summary>
    public LocalizedString daysString = new();

    private StoreItemCurrency? _currency;
    private StoreListCategoryCurrencyType _currencyType;
    private int _index;
    private int _shownDays;

    public void Refresh(StoreItemCurrency currency, StoreListCategoryCurrencyType currencyType, int index)
    {
        _currency = currency;
        _currencyType = currencyType;
        _index = index;
        currencyInfo.Refresh(currency, currencyType);
    }

    protected override void OnUpdate()
    {
        if (_currency is not { } currency)
            return;
        var left = currency.returnTime - UtcClock.now;
        bool waits = left > TimeSpan.Zero;
        buyButton.SetActive(!waits);
        waiting.SetActive(waits);
        if (waits)
            ShowTimeLeft(left);
    }

    private void ShowTimeLeft(TimeSpan left)
    {
        int days = left.TotalDays > 1 ? (int)Math.Ceiling(left.TotalDays) : 0;
        if (days == 0)
            timeLeft.UpdateTime(left);
        else if (days != _shownDays)
            timeLeft.text = TextFormat.Apply(daysString, days);
        _shownDays = days;
    }

    public void OnClicked()
    {
        if (_currencyType == StoreListCategoryCurrencyType.Gems)
            Hub.PurchaseGemStoreItem(_index);
        else if (_currency is { } currency)
            CurrencyStorePurchaseConfirmation.Show(currency, _currencyType, _index);
    }
}
