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
}
