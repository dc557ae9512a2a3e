namespace Game.Drops;

public enum ChestInventoryChestState
{
    Locked,
    Unlocking,
    Unlocked,
}

/// <summary>One chest slot, and when its chest can be opened.</summary>
/// <param name="chest">Null for an empty slot.</param>
/// <param name="unlockTime">UTC; the minimum date while the timer is not started.</param>
public readonly record struct ChestInventoryChest(Chest? chest, TankTier tier, DateTime unlockTime)
{
    private const float minutesPerGem = 10;
    private const float minutesPerHour = 60;

    /// <summary>An empty slot reads as locked.</summary>
    public ChestInventoryChestState state
    {
        get
        {
            if (unlockTime == DateTime.MinValue)
                return ChestInventoryChestState.Locked;
            return unlockTime > UtcClock.now ? ChestInventoryChestState.Unlocking : ChestInventoryChestState.Unlocked;
        }
    }

    public TimeSpan unlockTimeRemaining => state == ChestInventoryChestState.Unlocking ? unlockTime - UtcClock.now : TimeSpan.Zero;

    /// <summary>What it costs to open the chest now.</summary>
    public int gemPrice => GetGemPrice(chest?.hoursToUnlock ?? 0, state == ChestInventoryChestState.Locked ? null : unlockTimeRemaining);

    /// <summary>A gem for each ten minutes, begun ones included. The backend charges it, and the menus show it.</summary>
    /// <param name="timeLeft">Null before the timer is started: the chest takes all its hours then.</param>
    public static int GetGemPrice(float hoursToUnlock, TimeSpan? timeLeft)
    {
        float minutes = timeLeft is { } left ? (float)left.TotalMinutes : hoursToUnlock * minutesPerHour;
        return Math.Max(0, (int)MathF.Ceiling(minutes / minutesPerGem));
    }
}
