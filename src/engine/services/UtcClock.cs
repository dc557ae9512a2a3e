namespace Engine;

/// <summary>The time of day. Clients follow the backend's clock, tests set their own.</summary>
public static class UtcClock
{
    /// <summary>The clocks of this computer.</summary>
    public static TimeProvider system { get; set; } = TimeProvider.System;

    private static Func<DateTime>? _source;

    public static DateTime now => _source?.Invoke() ?? system.GetUtcNow().UtcDateTime;

    /// <summary>Replaces the clock; null restores the system's.</summary>
    public static void Follow(Func<DateTime>? source) => _source = source;

    /// <summary>
    /// Follows a clock that shows this time now. Timestamps stand while the computer sleeps, and the system's time can be set back, so
    /// the one that has advanced further counts.
    /// </summary>
    public static void Follow(DateTime time)
    {
        var begin = system.GetUtcNow();
        long timestamp = system.GetTimestamp();
        Follow(() =>
        {
            var sinceTimestamp = system.GetElapsedTime(timestamp);
            var sinceBegin = system.GetUtcNow() - begin;
            return time + (sinceBegin > sinceTimestamp ? sinceBegin : sinceTimestamp);
        });
    }
}
