namespace Game;

// What the menus show of each product. The backend's stores name the assets, and hold the prices.

/// <summary>A pack of coins or gems.</summary>
public sealed class StoreItemCurrencySettings : Asset
{
    public string displayName = "";
    public Sprite? image;
}

public sealed class StoreItemSubscriptionSettings : Asset
{
    public string displayName = "";
    public Sprite? image;
}

/// <summary>Coins, gems and tanks that greet a player at a new tier.</summary>
public sealed class StarterPackSettings : Asset
{
    public string displayName = "";
    public Sprite? image;

    /// <summary>Shown as the pack's picture.</summary>
    public Drops.Chest? chest;
}
