namespace BackendPlatform;

/// <summary>An item in a player's inventory, as described by the backend.</summary>
public sealed class InventoryItem
{
    public Dictionary<string, string>? customData;
    public string displayName = "";
    public string itemClass = "";
    public string itemId = ""; // for a tank: the name of its asset
    public string itemInstanceId = "";
    public DateTime? purchaseDate;
    public int? remainingUses; // for a tank: the number of copies
    public string unitCurrency = "";
    public uint unitPrice;
    public int? usesIncrementedBy;
}
