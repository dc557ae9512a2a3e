using Game.Drops;
using Social;
using UIDesigner;
using Hub = Game.SocialUserTankUpgradeProgressCollection;

namespace Game;

/// <summary>Keeps coins, gems and all chests of MenuVariables up to date, and opens the chests that screens ask for.</summary>
internal static class ChestVariables
{
    private static VariableCollection _variables = null!;

    /// <summary>The player is told of a VIP chest once after the start, or after another account logged in.</summary>
    private static bool _promptedVIPChest;

    public static void Initialize(VariableCollection variables, EventList? events)
    {
        _variables = variables;
        Hub.progressionCollection.onRefreshed += RefreshCoinsAndGems;
        Hub.chestInventory.onRefreshed += RefreshChests;
        Hub.dailyChests.onRefreshed += RefreshDailyChests;
        SocialUser.localUser.onReset += static () => _promptedVIPChest = false;
        variables.Handle(MenuVariables.openingChestIndex, OnOpeningChestIndexChanged);
        variables.Handle(MenuVariables.unlockingChestIndex, OnUnlockingChestIndexChanged);
        variables.Handle(MenuVariables.unlockingInstantChestIndex, OnUnlockingInstantChestIndexChanged);
        events.Handle(MenuEvents.openStarChest, Hub.OpenStarChest);
        events.Handle(MenuEvents.openVIPChest, Hub.OpenVIPChest);
    }

    private static void OnOpeningChestIndexChanged(int index) => Hub.OpenChest(index, useGems: false);

    private static void OnUnlockingChestIndexChanged(int index) => Hub.UnlockChest(index);

    private static void OnUnlockingInstantChestIndexChanged(int index) => Hub.OpenChest(index, useGems: true);

    private static void RefreshCoinsAndGems()
    {
        _variables.intVariables[MenuVariables.coins]?.SetValue(Hub.progressionCollection.coins);
        _variables.intVariables[MenuVariables.gems]?.SetValue(Hub.progressionCollection.gems);
    }

    private static void RefreshChests()
    {
        var slots = Hub.chestInventory.chestsArray;
        var unlocking = Array.Find(slots, static slot => slot is { chest: not null, state: ChestInventoryChestState.Unlocking });
        _variables.dateTimeVariables[MenuVariables.chestUnlockTime]?.SetValue(unlocking.unlockTime);
        _variables.customObjectListVariables[MenuVariables.chests]?.Update(slots, WriteChest);
    }

    private static void WriteChest(ChestInventoryChest slot, CustomObject record)
    {
        record.Set("occupied", slot.chest != null);
        if (slot.chest == null)
            return;
        record.Set("locked", slot.state == ChestInventoryChestState.Locked);
        record.Set("openTime", slot.unlockTime);
        record.Set("icon", slot.chest.icon);
        record.Set("name", slot.chest.localizedDisplayName);
        record.Set("hoursToUnlock", (int)slot.chest.hoursToUnlock);
    }

    private static void RefreshDailyChests()
    {
        var chests = Hub.dailyChests;
        if (_variables.customObjectVariables[MenuVariables.starChest]?.value is { } starChest)
        {
            starChest.Set("availableTime", chests.starChest.availableTime);
            starChest.Set("stars", chests.stars);
            starChest.Set("requiredStars", chests.starChestRequiredStars);
        }
        _variables.dateTimeVariables[MenuVariables.nextVIPChestTime]?.SetValue(chests.vipChestAvailableTime);
        if (_promptedVIPChest)
            return;
        _promptedVIPChest = true;
        _variables.boolVariables[MenuVariables.vipPopupVisible]?.SetValue(chests.vipChestAvailableTime < UtcClock.now);
    }
}
