namespace Backend;

/// <summary>Daily rewards come back at midnight where the player lives.</summary>
internal static class LocalDay
{
    private const double minOffset = -12;
    private const double maxOffset = 14;

    /// <summary>The day of somebody who travels from the first time zone to the last.</summary>
    public const long longest = Clock.day + (long)((maxOffset - minOffset) * Clock.hour);

    /// <summary>The number of the day where it is latest.</summary>
    public static long GetLatest(Clock clock) => clock.GetDay(maxOffset);

    /// <summary>
    /// When the player's day ends. The offset from UTC is the player's word, so it counts only when a day begins, and no date comes twice:
    /// whoever moves midnight back waits for it longer the next time.
    /// </summary>
    public static long GetEnd(Account account, UtcOffsetArguments claimed, Clock clock)
    {
        if (clock.HasCome(account.dayEnd))
        {
            double offset = Math.Clamp(claimed.utcOffset, minOffset, maxOffset);
            account.day = Math.Max(account.day + 1, clock.GetDay(offset));
            account.dayEnd = Clock.GetEndOfDay(account.day, offset);
        }
        return account.dayEnd;
    }
}
