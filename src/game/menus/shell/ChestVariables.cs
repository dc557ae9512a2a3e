/*
 * Mirrors the player's balances and chests from Hub into the menu's variables, and turns what
 * screens write there into calls on Hub. Initialize connects both directions: each collection of
 * Hub has a refresh handler that writes variables, while index variables and events lead to
 * opening or unlocking a chest. Nothing is written until a collection reports a refresh. All
 * handlers share the collection kept by Initialize.
 */
using Game.Drops;
using Social;
using UIDesigner;

namespace Game;

/// <summary>An entry of <see cref="MenuVariables.chests"/>.</summary>
public static class ChestRecord
{
    public static readonly VariableName<BoolVariable> occupied = new("occupied");
    public static readonly VariableName<BoolVariable> locked = new("locked");
    public static readonly VariableName<DateTimeVariable> openTime = new("openTime");
    public static readonly VariableName<SpriteVariable> icon = new("icon");
    public static readonly VariableName<StringVariable> name = new("name");
    public static readonly VariableName<IntVariable> hoursToUnlock = new("hoursToUnlock");
}

/// <summary>The variables of <see cref="MenuVariables.starChest"/>.</summary>
public static class StarChestRecord
{
    public static readonly VariableName<DateTimeVariable> availableTime = new("availableTime");
    public static readonly VariableName<IntVariable> stars = new("stars");
    public static readonly VariableName<IntVariable> requiredStars = new("requiredStars");
}

/// <summary>
/// Keeps coins, gems and all chests of MenuVariables up to date, and opens the chests that screens ask for. No screen binds coins, gems
/// and starChest yet.
/// </summary>
internal static class ChestVariables
{
    private static VariableCollection _variables = null!;

    /// <summary>The player is told of a VIP chest once after the start, or after another account logged in.</summary>
    private static bool _promptedVIPChest;

    /// <summary>
    /// Call this once, since another call would subscribe the handlers again. The collection is
    /// stored first because the refresh handlers write into it.
    /// </summary>
    public static void Initialize(VariableCollection variables, EventList? events)
    {
        _variables = variables;
        Hub.progressionCollection.onRefreshed += RefreshCoinsAndGems;
        Hub.chestInventory.onRefreshed += RefreshChests;
        Hub.dailyChests.onRefreshed += RefreshDailyChests;
        SocialUser.localUser.onReset += static () => _promptedVIPChest = false;
        // Handle sets the variable back to -1 before it passes the index on, so a screen can ask
        // for the same chest twice in a row. It also looks at the variable right away, so an index
        // that is already waiting is carried out during Initialize.
        variables.Handle(MenuVariables.openingChestIndex, OnOpeningChestIndexChanged);
        variables.Handle(MenuVariables.unlockingChestIndex, OnUnlockingChestIndexChanged);
        variables.Handle(MenuVariables.unlockingInstantChestIndex, OnUnlockingInstantChestIndexChanged);
        events.Handle(MenuEvents.openStarChest, Hub.OpenStarChest);
        events.Handle(MenuEvents.openVIPChest, Hub.OpenVIPChest);
    }

    private static void OnOpeningChestIndexChanged(int index) => Hub.OpenChest(index, useGems: false);

    private static void OnUnlockingChestIndexChanged(int index) => Hub.UnlockChest(index);

    /// <summary>
    /// Opens the chest through the same call as OnOpeningChestIndexChanged, but pays with gems.
    /// </summary>
    private static void OnUnlockingInstantChestIndexChanged(int index) => Hub.OpenChest(index, useGems: true);

    private static void RefreshCoinsAndGems()
    {
        _variables.Set(MenuVariables.coins, Hub.progressionCollection.coins);
        _variables.Set(MenuVariables.gems, Hub.progressionCollection.gems);
    }

    private static void RefreshChests()
    {
        var slots = Hub.chestInventory.chestsArray;
        // Both conditions count: a slot without a chest is passed over whatever its state. The
        // first match in slot order supplies the time.
        var unlocking = Array.Find(slots, static slot => slot is { chest: not null, state: ChestInventoryChestState.Unlocking });
        _variables.Set(MenuVariables.chestUnlockTime, unlocking.unlockTime);
        _variables.UpdateList(MenuVariables.chests, slots, WriteChest);
    }

    private static void WriteChest(ChestInventoryChest slot, CustomObject record)
    {
        record.Set(ChestRecord.occupied, slot.chest != null);
        // An empty slot gets only occupied = false. The other variables are not written, so
        // readers have to check occupied first.
        if (slot.chest == null)
            return;
        record.Set(ChestRecord.locked, slot.state == ChestInventoryChestState.Locked);
        record.Set(ChestRecord.openTime, slot.unlockTime);
        record.Set(ChestRecord.icon, slot.chest.icon);
        record.Set(ChestRecord.name, slot.chest.localizedDisplayName);
        // The variable holds whole hours, and the cast drops any fraction.
        record.Set(ChestRecord.hoursToUnlock, (int)slot.chest.hoursToUnlock);
    }

    private static void RefreshDailyChests()
    {
        var chests = Hub.dailyChests;
        // Without a star chest record only this part is skipped; the VIP chest below is still
        // handled.
        if (_variables.customObjectVariables[MenuVariables.starChest]?.value is { } starChest)
        {
            starChest.Set(StarChestRecord.availableTime, chests.starChest.availableTime);
            starChest.Set(StarChestRecord.stars, chests.stars);
            starChest.Set(StarChestRecord.requiredStars, chests.starChestRequiredStars);
        }
        _variables.Set(MenuVariables.nextVIPChestTime, chests.vipChestAvailableTime);
        // Only the first refresh after the start or a reset sets the popup, so later ones neither
        // reopen it after the player closes it nor hide it. If that first refresh comes at 10:05,
        // a chest available since 10:00 shows the popup, and one available from 10:10 does not.
        if (_promptedVIPChest)
            return;
        _promptedVIPChest = true;
        _variables.Set(MenuVariables.vipPopupVisible, chests.vipChestAvailableTime < UtcClock.now);
    }
}
