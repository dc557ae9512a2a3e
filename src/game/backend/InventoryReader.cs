/*
 * Turns the item records and balances that the backend service answers with into the game's own
 * inventory types, sending no request itself.
 */
using BackendPlatform.ClientModels;
using BackendPlatform.Service;

namespace BackendPlatform;

/// <summary>Reads inventories, for clients and for game servers.</summary>
internal static class InventoryReader
{
    /// <summary>
    /// The items go into a new list of the same length and order, while the dictionary of balances
    /// is passed on, not copied.
    /// </summary>
    public static PlayerInventory CreatePlayerInventory(List<ServiceItem> items, Dictionary<string, int> currencies) =>
        new() { items = items.ConvertAll(CreateItem), virtualCurrency = currencies };

    public static InventoryItem CreateItem(ServiceItem item) =>
        new()
        {
            customData = item.customData,
            displayName = item.displayName,
            itemClass = item.itemClass,
            itemId = item.itemId,
            itemInstanceId = item.itemInstanceId,
            purchaseDate = item.purchaseDate,
            remainingUses = item.remainingUses,
            unitCurrency = item.unitCurrency,
            unitPrice = item.unitPrice,
            usesIncrementedBy = item.usesIncrementedBy,
        };
}
