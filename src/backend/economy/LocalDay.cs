namespace Backend;

/// <summary>Daily rewards come back at midnight where the player lives.</summary>
internal static class LocalDay
{
    private const double minOffset = -12;
    private const double maxOffset = 14;

    /// <summary>
    /// When the player's day ends. The offset from UTC is the player's word, so it changes once a day at most: moving midnight
    /// would bring back all daily rewards.
    /// </summary>
    public static long GetEnd(Account account, UtcOffsetArguments claimed, Clock clock)
    {
        double offset = Math.Clamp(claimed.utcOffset, minOffset, maxOffset);
        if (offset != account.utcOffset && clock.now >= account.utcOffsetFixedUntil)
        {
            account.utcOffset = offset;
            account.utcOffsetFixedUntil = clock.now + Clock.day;
        }
        return clock.GetEndOfDay(account.utcOffset);
    }
}
