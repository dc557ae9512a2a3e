namespace Backend;

/// <summary>The backend's time, in milliseconds since 1970-01-01 00:00 UTC. Players' clocks follow it.</summary>
internal sealed class Clock(TimeProvider provider)
{
    public const long second = 1000;
    public const long hour = 3600 * second;
    public const long day = 24 * hour;

    /// <summary>A player's clock may be a little ahead, so timers accept requests this much early.</summary>
    private const long tolerance = 2 * second;

    public long now => provider.GetUtcNow().ToUnixTimeMilliseconds();

    public bool HasCome(long time) => now + tolerance >= time;

    /// <summary>
    /// Today's number for somebody whose clock is this many hours ahead of UTC. A day also begins early, or its first reward could be had
    /// twice around midnight.
    /// </summary>
    public long GetDay(double utcOffset) => (now + tolerance + ToMilliseconds(utcOffset)) / day;

    public static long GetEndOfDay(long number, double utcOffset) => (number + 1) * day - ToMilliseconds(utcOffset);

    public static long ToMilliseconds(double hours) => (long)(hours * hour);

    public static DateTime ToDate(long time) => DateTimeOffset.FromUnixTimeMilliseconds(time).UtcDateTime;
}
