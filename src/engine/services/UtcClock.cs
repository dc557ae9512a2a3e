namespace Engine;

/// <summary>The time of day. Clients follow the backend's clock, tests set their own.</summary>
public static class UtcClock
{
    private static Func<DateTime>? _source;

#pragma warning disable RS0030 // the only place that may read the system's clock
    public static DateTime now => _source?.Invoke() ?? DateTime.UtcNow;
#pragma warning restore RS0030

    /// <summary>Replaces the clock; null restores the system's.</summary>
    public static void Follow(Func<DateTime>? source) => _source = source;
}
