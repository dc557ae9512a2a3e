using UIDesigner;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Shows how much of a currency the player has. The number counts to a new balance and swells at the end.</summary>
public abstract class CurrencyCountText : TextAttachment
{
    private const float swollen = 1.15f;
    private const float swellTime = 0.2f;

    /// <summary>Seconds to count to a new balance.</summary>
    public float countTime = 0.6f;

    protected abstract int balance { get; }
    protected abstract UI.StoreListCategoryCurrencyType currency { get; }

    private int _from;
    private int _to;
    private int _shown = int.MinValue;
    private float _time = float.PositiveInfinity;

    /// <summary>Opens the store, where there is more.</summary>
    public void GetMore() => UI.StoreList.Open(currency);

    protected override void OnCreate()
    {
        base.OnCreate();
        Hub.progressionCollection.onRefreshed += Refresh;
        _to = balance;
        Show(_to);
    }

    protected override void OnRemove() => Hub.progressionCollection.onRefreshed -= Refresh;

    protected override void OnUpdate()
    {
        if (_time > countTime + swellTime)
            return;
        _time += Time.unscaledDeltaTime;
        float share = 1 - MathF.Pow(1 - Math.Min(1, _time / countTime), 3);
        Show(share >= 1 ? _to : (int)float.Lerp(_from, _to, share));
        float swell = Math.Clamp((_time - countTime) / swellTime, 0, 1);
        float scale = swell > 0 ? float.Lerp(swollen, 1, swell) : 1;
        transform.localScale = new(scale, scale, 1);
    }

    private void Refresh()
    {
        if (_to == balance)
            return;
        _from = _shown == 0 ? balance : _shown; // what the player had before the start is no gain
        _to = balance;
        _time = 0;
    }

    private void Show(int amount)
    {
        if (_shown == amount)
            return;
        _shown = amount;
        text = amount.ToString("n0", TextFormat.culture);
    }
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
