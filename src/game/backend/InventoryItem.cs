namespace BackendPlatform;

/// <summary>One thing that a player owns, as the backend's catalogue knows it.</summary>
public sealed class InventoryItem
{
    public Dictionary<string, string>? customData;
    public string displayName = "";
    public string itemClass = "";
    public string itemId = ""; // of a tank: the name of its asset
    public string itemInstanceId = "";
    public DateTime? purchaseDate;
    public int? remainingUses; // of a tank: the number of copies
    public string unitCurrency = "";
    public uint unitPrice;
    public int? usesIncrementedBy;
}
