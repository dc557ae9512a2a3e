namespace Backend;

/// <summary>
/// Corrects times that lie further ahead than their timers reach: the computer's clock was ahead when they began. Players would wait for
/// them until the wrong date.
/// </summary>
internal sealed class TimerLimits(Catalogue catalogue, PlayerData playerData, Clock clock)
{
    public void Apply(Account account)
    {
        long now = clock.now;
        account.freeChests.firstOpened = Math.Min(account.freeChests.firstOpened, now);
        account.freeChests.lastOpened = Math.Min(account.freeChests.lastOpened, now);
        account.starChest.lastOpened = Math.Min(account.starChest.lastOpened, now);

        long latestDayEnd = now + LocalDay.longest;
        account.day = Math.Min(account.day, LocalDay.GetLatest(clock));
        account.dayEnd = Math.Min(account.dayEnd, latestDayEnd);
        account.nextVIPChest = Math.Min(account.nextVIPChest, latestDayEnd);
        account.coinChestsDayEnd = Math.Min(account.coinChestsDayEnd, latestDayEnd);
        account.tankOffersEnd = Math.Min(account.tankOffersEnd, latestDayEnd);

        foreach (var slot in account.slots)
            if (slot.chest != null && playerData.FindChest(slot.chest, out _) is { } chest)
                slot.opensAt = Math.Min(slot.opensAt, now + Clock.ToMilliseconds(chest.hoursToUnlock));
        foreach (var (name, end) in account.packWaits)
            if (catalogue.FindProduct(name) is { } pack)
                account.packWaits[name] = Math.Min(end, now + Purchases.GetWaitTime(pack));
    }
}
