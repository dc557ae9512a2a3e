namespace Game;

/// <summary>A chest that comes by the clock, and when.</summary>
/// <param name="chest">Null if the game does not know the chest that the backend names.</param>
/// <param name="availableTime">UTC; the minimum date while it is not its turn.</param>
/// <param name="opened">Already opened in this cycle.</param>
public readonly record struct DailyChest(Drops.Chest? chest, TankTier tier, DateTime availableTime, bool opened)
{
    /// <summary>It is this chest's turn, now or later.</summary>
    public bool active => availableTime != DateTime.MinValue;
    public bool available => chest != null && active && UtcClock.now >= availableTime;

    /// <summary>Negative once it is available.</summary>
    public TimeSpan timeUntilAvailable => availableTime - UtcClock.now;
}
