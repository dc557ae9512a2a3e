/*
 * Turns the members of a cloud script answer into typed results for the tank store. Both entry
 * points reach ParseTankStore, which takes the offers from JSON text inside the "Store" member and
 * gives each to ParseOffer. The parsing methods answer null for incomplete data, and the entry
 * points turn that null into a result with error set.
 */
using System.Text.Json;
using BackendPlatform.ClientModels;
using Game;
using Game.Settings;

namespace BackendPlatform.Client.Internal;

/// <summary>Reads the offers of tanks, and what was bought of them.</summary>
internal static class TankStoreReader
{
    public static GetTankStoreResult ReadStore(CloudScriptResult answer)
    {
        var store = ParseTankStore(CloudScriptReader.ReadMembers(answer));
        return new() { store = store, error = store is null };
    }

    public static PurchaseFromTankStoreResult ReadPurchase(CloudScriptResult answer, int tankIndex)
    {
        if (ParsePurchaseFromTankStoreResult(CloudScriptReader.ReadMembers(answer)) is not { } result)
            return new() { error = true };
        result.tankStoreItemIndex = tankIndex;
        return result;
    }

    /// <summary>Null when anything is missing: a store is never shown in part.</summary>
    private static TankStore? ParseTankStore(Dictionary<string, JsonElement>? members)
    {
        if (members is null || !members.ContainsKey("Expiration"))
            return null;
        if (ClientJson.Deserialize<List<Dictionary<string, JsonElement>>>(members.GetText("Store")) is not { } offers)
            return null;
        var store = new TankStore { expiration = CloudScriptReader.ReadTime(members, "Expiration") };
        foreach (var offer in offers)
            if (ParseOffer(offer) is { } tank)
                store.tanks.Add(tank);
            else
                return null;
        return store;
    }

    /// <summary>
    /// Any currency but "CN" is read as gems, and any Available but 0 as true. A known Card with
    /// Count 5, Currency "GM", Cost 40 and Available 1 becomes five copies for 40 gems.
    /// </summary>
    private static GetTankStoreResultTank? ParseOffer(Dictionary<string, JsonElement> offer) =>
        Tank.sortedTanks.TryGetValue(offer.GetText("Card"), out var tank)
        && offer.TryGetValue("Count", out var count)
        && offer.ContainsKey("Currency")
        && offer.TryGetValue("Cost", out var cost)
        && offer.TryGetValue("Available", out var available)
            ? new()
            {
                tank = tank,
                count = count.GetInt32(),
                currencyType = offer.GetText("Currency") == Currency.coins ? StoreItemCurrencyType.Coins : StoreItemCurrencyType.Gems,
                cost = cost.GetInt32(),
                available = available.GetInt32() != 0,
            }
            : null;

    private static PurchaseFromTankStoreResult? ParsePurchaseFromTankStoreResult(Dictionary<string, JsonElement>? members)
    {
        // The tank's name is itself a key, with the number of copies as its value. A known name
        // with 20, beside Coins 500 and Gems 30, gives count 20 and those two new balances.
        if (members?.Keys.FirstOrDefault(Tank.sortedTanks.ContainsKey) is not { } tankName)
            return null;
        if (!members.TryGetValue("Coins", out var coins) || !members.TryGetValue("Gems", out var gems) || !members.ContainsKey("TankStore"))
            return null;
        // A TankStore that can't be parsed leaves just the store null and the purchase stands,
        // whereas an absent one has already made the whole result null.
        return new()
        {
            tank = Tank.sortedTanks[tankName],
            count = members[tankName].GetInt32(),
            newCoins = coins.GetInt32(),
            newGems = gems.GetInt32(),
            store = ParseTankStore(ClientJson.Deserialize<Dictionary<string, JsonElement>>(members.GetText("TankStore"))),
        };
    }
}
