using System.Text.Json;
using Game;
using Game.Settings;

namespace BackendPlatform.ClientModels;

// Stores, and what was bought there.

public sealed class GetStoreItemsResult
{
    public List<GetStoreItemsResultItem>? items;
    public bool error;
}

public sealed class GetStoreItemsResultItem
{
    public string itemId = "";
    public JsonElement? customData;
    public Dictionary<string, uint> realCurrencyPrices = [];

    /// <summary>By <see cref="Currency"/>.</summary>
    public Dictionary<string, uint> virtualCurrencyPrices = [];
}

public sealed class PurchaseItemResult
{
    public string itemId = "";
    public string itemInstanceId = "";
    public bool error;
}

/// <summary>A pack that costs no virtual currency: its receipt, or how long it must wait.</summary>
public sealed class StartPurchaseResult
{
    public string receipt = "";
    public double waitSeconds;
    public bool error;
    public string errorMessage = "";
}

public sealed class GetTankStoreResult
{
    public TankStore? store;
    public bool error;
}

/// <summary>The offers of tanks, which change at a time that the backend tells.</summary>
public sealed class TankStore
{
    public List<GetTankStoreResultTank> tanks = [];
    public DateTime expiration; // UTC
}

public sealed class GetTankStoreResultTank
{
    public Tank tank = null!;
    public int count;
    public StoreItemCurrencyType currencyType;
    public int cost;
    public bool available;
}

public sealed class PurchaseFromTankStoreResult
{
    public int tankStoreItemIndex;
    public Tank? tank;
    public int count;
    public int newCoins;
    public int newGems;

    /// <summary>The offers after the purchase; null when the answer lacks them.</summary>
    public TankStore? store;
    public bool error;
}
