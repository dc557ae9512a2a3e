namespace Game;

/// <summary>One of the backend's stores. Its name is the store's id.</summary>
public sealed class StoreSettings : Asset
{
    public StoreProduct[] products = [];
}

public sealed class StoreProduct
{
    /// <summary>What the menus show of it. Its name is the item's id.</summary>
    public Asset item = null!;

    /// <summary>By currency: CN for coins, GM for gems. RM is bought without virtual currency.</summary>
    public Dictionary<string, uint> prices = [];

    /// <summary>What it brings, and on what terms.</summary>
    public Dictionary<string, int> customData = [];
}
