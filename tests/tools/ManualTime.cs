namespace Tests;

/// <summary>A clock that stands until the test moves it.</summary>
public sealed class ManualTime : TimeProvider
{
    /// <summary>A Thursday, at noon UTC.</summary>
    private static readonly DateTimeOffset _begin = new(2026, 1, 1, 12, 0, 0, TimeSpan.Zero);

    private DateTimeOffset _now = _begin;

    public override DateTimeOffset GetUtcNow() => _now;

    public void Advance(TimeSpan time) => _now += time;
}
