using System.Text.Json;
using Game;
using Game.Settings;

namespace BackendPlatform.ClientModels;

// Stores, and what was bought there.

public sealed class GetStoreItemsResult : BackendResult
{
    public List<GetStoreItemsResultItem>? items;
}

public sealed class GetStoreItemsResultItem
{
    public string itemId = "";
    public JsonElement? customData;
    public Dictionary<string, uint> realCurrencyPrices = [];

    /// <summary>By <see cref="Currency"/>.</summary>
    public Dictionary<string, uint> virtualCurrencyPrices = [];
}

public sealed class PurchaseItemResult : BackendResult
{
    public string itemId = "";
    public string itemInstanceId = "";
}

/// <summary>A pack that costs no virtual currency: its receipt, or how long it must wait.</summary>
public sealed class StartPurchaseResult : BackendResult
{
    public string receipt = "";
    public double waitSeconds;
    public string errorMessage = "";
}

public sealed class ConsumeItemResult : BackendResult;

public sealed class GetTankStoreResult : BackendResult
{
    public TankStore? store;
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

public sealed class PurchaseFromTankStoreResult : BackendResult
{
    public int tankStoreItemIndex;
    public Tank? tank;
    public int count;
    public int newCoins;
    public int newGems;

    /// <summary>The offers after the purchase; null when the answer lacks them.</summary>
    public TankStore? store;
}
