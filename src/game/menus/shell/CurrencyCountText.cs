using UIDesigner;

namespace Game;

/// <summary>Shows how much of a currency the player has.</summary>
public abstract class CurrencyCountText : TextAttachment
{
    /// <summary>Seconds to count to a new balance.</summary>
    public float countTime = 0.6f;

    protected abstract int balance { get; }
    protected abstract UI.StoreListCategoryCurrencyType currency { get; }

    private UI.CountingNumber _number = null!;

    /// <summary>Opens the store, where there is more.</summary>
    public void GetMore() => UI.StoreList.Open(currency);

    protected override void OnCreate()
    {
        base.OnCreate();
        _number = new(transform);
        _number.Set(balance);
        Show();
    }

    /// <summary>What a chest or capsule holds is counted once the player has seen it.</summary>
    protected override void OnUpdate()
    {
        if (ChestOpenMenu.openingChest || EngramOpenMenu.openingEngrams)
            return;
        if (_number.shown == 0 && balance > 0)
            _number.Set(balance); // what the player had before the start is no gain
        else if (!_number.Count(balance, countTime))
            return;
        Show();
    }

    private void Show() => text = _number.shown.ToString("n0", TextFormat.culture);
}

public sealed class CoinCountText : CurrencyCountText
{
    protected override int balance => Hub.progressionCollection.coins;
    protected override UI.StoreListCategoryCurrencyType currency => UI.StoreListCategoryCurrencyType.Coins;
}

public sealed class GemCountText : CurrencyCountText
{
    protected override int balance => Hub.progressionCollection.gems;
    protected override UI.StoreListCategoryCurrencyType currency => UI.StoreListCategoryCurrencyType.Gems;
}
