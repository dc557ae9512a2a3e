namespace Game;

/// <summary>One of the backend's stores. Its name is the store's id.</summary>
public sealed class StoreSettings : Asset
{
    public const string coinStore = "CoinStore";
    public const string gemStore = "GemStore";
    public const string subscriptions = "Subscriptions";
    public const string starterPacks = "StarterPacks";

    public StoreProduct[] products = [];
}

public sealed class StoreProduct
{
    /// <summary>What the menus show of it. Its name is the item's id.</summary>
    public Asset item = null!;

    /// <summary>By <see cref="Currency"/>.</summary>
    public Dictionary<string, uint> prices = [];

    /// <summary>
    /// What it brings, and on what terms: an "Amount" of coins or gems, again after "WaitHours"; or the contents of a starter pack, by currency
    /// and rarity, for players of a "Tier".
    /// </summary>
    public Dictionary<string, int> customData = [];
}

/// <summary>What the backend calls its currencies, in prices and balances.</summary>
public static class Currency
{
    public const string coins = "CN";
    public const string gems = "GM";

    /// <summary>The price of products that the purchasing service sells, for no virtual currency.</summary>
    public const string realMoney = "RM";
}
