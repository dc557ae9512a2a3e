/*
 * Follows chests through a player's slots: a match puts one into an empty slot, a timer is started
 * for it, and opening it empties the slot and gives the contents. The state lives in
 * account.slots, where opensAt is 0 while no timer was started and otherwise the moment, in
 * milliseconds, when the chest is ready. The public methods make their refusals before they change
 * anything, and answer with all the slots.
 */
namespace Backend;

/// <summary>The places for chests from matches and from the tutorial, and their timers.</summary>
internal sealed class ChestSlots(Catalogue catalogue, PlayerData playerData, Rewards rewards, Tutorial tutorial, Clock clock)
{
    public Result<SlotsRecord> StartTimer(Account account, ChestSlotArguments arguments)
    {
        if (FindSlot(account, arguments.chestSlotIndex) is not { } slot || FindChest(slot, out _) is not { } chest)
            return Refusal.Because("No Chest In Slot: " + arguments.chestSlotIndex);
        // One timer runs at a time. Slots whose opensAt is 0 or already past do not count as
        // running, so a finished chest may lie there while the next one unlocks.
        if (slot.opensAt != 0 || Array.Exists(account.slots, other => !clock.HasCome(other.opensAt)))
            return Refusal.Because("Another Chest Is Unlocking");
        slot.opensAt = clock.now + Clock.ToMilliseconds(chest.hoursToUnlock);
        return playerData.WriteSlots(account);
    }

    public Result<OpenedSlotChest> Open(Account account, OpenChestArguments arguments)
    {
        if (FindSlot(account, arguments.chestSlotIndex) is not { } slot || FindChest(slot, out var tier) is not { } chest)
            return Refusal.Because("No Chest In Slot: " + arguments.chestSlotIndex);
        if (arguments.useGems is not (0 or 1))
            return Refusal.Because("Wrong Arguments");
        // The test for 0 is needed because 0 lies in the past: without it, a chest whose timer was
        // never started would pass as ready.
        bool isReady = slot.opensAt != 0 && clock.HasCome(slot.opensAt);
        if (!isReady)
        {
            var timeLeft = TimeSpan.FromMilliseconds(slot.opensAt - clock.now);
            // Without a timer, timeLeft would be a huge negative span, so null is passed instead.
            int price = Game.Drops.ChestInventoryChest.GetGemPrice(chest.hoursToUnlock, slot.opensAt == 0 ? null : timeLeft);
            if (arguments.useGems == 0 || account.gems < price)
                return Refusal.Because("The Chest Is Locked");
            account.gems -= price;
        }
        Empty(slot);
        // Opened before the answer is put together, so that the balance in it includes gems from
        // the chest.
        var contents = rewards.OpenChest(account, chest, tier);
        return new OpenedSlotChest(playerData.WriteSlots(account), contents.Write(), account.gems);
    }

    /// <summary>A chest from a match, of the player's tier.</summary>
    public Result<DroppedChest> GiveMatchChest(Account account)
    {
        if (!tutorial.IsOver(account))
            return Refusal.Because("The Tutorial Comes First");
        int index = Array.FindIndex(account.slots, static slot => slot.chest == null);
        if (index < 0 || catalogue.matchChests.Count == 0)
            return Refusal.Because("No Empty Slot");
        var chest = catalogue.chests[rewards.Draw(catalogue.matchChests)];
        var slot = account.slots[index];
        // The tier is written into the key now, and FindChest reads it back from there. A player
        // who rises a tier before opening still gets the chest of the old one.
        slot.chest = chest.tiered ? PlayerData.GetKey(chest.name, rewards.GetTier(account)) : chest.name;
        // A chest without unlocking time gets the present moment, which Open takes as ready. With
        // 0 it would wait for StartTimer.
        slot.opensAt = chest.hoursToUnlock > 0 ? 0 : clock.now;
        return new DroppedChest(index, playerData.WriteSlots(account));
    }

    private static ChestSlot? FindSlot(Account account, int index) =>
        index >= 0 && index < account.slots.Length ? account.slots[index] : null;

    private CatalogueChest? FindChest(ChestSlot slot, out TankTier tier)
    {
        tier = default;
        return slot.chest == null ? null : playerData.FindChest(slot.chest, out tier);
    }

    private static void Empty(ChestSlot slot)
    {
        slot.chest = null;
        slot.opensAt = 0;
    }
}

/// <param name="gems">The balance after the price and the contents.</param>
internal sealed record OpenedSlotChest(SlotsRecord chestSlots, Dictionary<string, int> items, int gems);

internal sealed record DroppedChest(int chestIndex, SlotsRecord chestSlots);
