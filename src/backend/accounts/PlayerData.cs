using System.Globalization;

namespace Backend;

/// <summary>An account in the form in which players and game servers read it.</summary>
internal sealed class PlayerData(Catalogue catalogue, Clock clock)
{
    private const string upgradeLevelKey = "UpgradeLevel";

    public static Dictionary<string, int> GetBalances(Account account) =>
        new() { [Currency.coins] = account.coins, [Currency.gems] = account.gems };

    public Dictionary<string, string> Write(Account account) =>
        new()
        {
            ["XP"] = account.experience.ToString(CultureInfo.InvariantCulture),
            ["TutorialIndex"] = account.tutorialIndex.ToString(CultureInfo.InvariantCulture),
            ["UnopenedPickups"] = ServiceJson.Write(account.capsules.Where(name => FindCapsule(name, out _) != null)),
            ["FreeChests"] = ServiceJson.Write(WriteFreeChests(account)),
            ["StarChest"] = ServiceJson.Write(WriteStarChest(account)),
            ["VIPChest"] = ServiceJson.Write(new Dictionary<string, long> { ["NextAvailable"] = account.nextVIPChest }),
            ["PackWaits"] = ServiceJson.Write(account.packWaits),
            ["ChestSlots"] = ServiceJson.Write(WriteSlots(account)),
        };

    public List<ServiceItem> ListItems(Account account)
    {
        var items = new List<ServiceItem>();
        foreach (var item in account.items)
            if (item.IsValid(clock))
                if (WriteItem(item) is { } written)
                    items.Add(written);
        return items;
    }

    public static Dictionary<string, long> WriteFreeChests(Account account) =>
        new()
        {
            ["firstChestOpenedTime"] = account.freeChests.firstOpened,
            ["lastChestOpenedTime"] = account.freeChests.lastOpened,
            ["openedChests"] = account.freeChests.opened,
        };

    public static Dictionary<string, long> WriteStarChest(Account account) =>
        new() { ["lastStarChestOpenedTime"] = account.starChest.lastOpened, ["stars"] = account.starChest.stars };

    /// <summary>Always all slots. What the content no longer has stays in its place, but is not shown.</summary>
    public SlotsRecord WriteSlots(Account account) =>
        new(
            Array.ConvertAll(
                account.slots,
                slot =>
                    slot.chest != null && FindChest(slot.chest, out _) != null
                        ? new SlotRecord(slot.chest, slot.opensAt)
                        : new SlotRecord(null, null)
            )
        );

    /// <summary>By a name that ends in the tier, when the chest comes in tiers.</summary>
    public CatalogueChest? FindChest(string key, out TankTier tier)
    {
        var name = SplitTier(key, out tier);
        return catalogue.chests.GetValueOrDefault(name) is { } chest && chest.tiered == (name != key) ? chest : null;
    }

    /// <summary>By its name with the tier, which it always has.</summary>
    public CatalogueCapsule? FindCapsule(string key, out TankTier tier)
    {
        var name = SplitTier(key, out tier);
        return name != key ? catalogue.capsules.GetValueOrDefault(name) : null;
    }

    /// <summary>The name by which players and servers know a chest or capsule of this tier.</summary>
    public static string GetKey(string name, TankTier tier) => $"{name}_{tier}";

    private ServiceItem? WriteItem(OwnedItem item)
    {
        var tank = catalogue.tanks.GetValueOrDefault(item.itemId);
        var product = catalogue.FindProduct(item.itemId);
        if (tank == null && product == null)
            return null;
        return new()
        {
            itemId = item.itemId,
            itemInstanceId = item.instanceId,
            itemClass = tank != null ? "Tank" : "Pack",
            displayName = tank?.displayName ?? product!.displayName,
            customData = tank != null ? new() { [upgradeLevelKey] = item.upgradeLevel.ToString(CultureInfo.InvariantCulture) } : null,
            purchaseDate = Clock.ToDate(item.purchased),
            remainingUses = tank != null ? item.uses : null,
        };
    }

    /// <summary>"BlueChest_Tier1" is a BlueChest of the second tier; the key itself when it has no tier.</summary>
    private static string SplitTier(string key, out TankTier tier)
    {
        int place = key.LastIndexOf('_');
        tier = default;
        return place > 0 && Enum.TryParse(key.AsSpan(place + 1), out tier) && key.EndsWith(tier.ToString(), StringComparison.Ordinal)
            ? key[..place]
            : key;
    }
}

/// <summary>The player data "ChestSlots".</summary>
internal sealed record SlotsRecord(SlotRecord[] slots);

internal sealed record SlotRecord(string? chest, long? openAtTime);
