namespace Utilities.Networking;

/// <summary>
/// Tells how old the messages of one peer are. Each side stamps them with its own time of day, and the library's
/// ping answers tell how far the two clocks differ.
/// </summary>
public sealed class ConnectionClock(Func<long> milliseconds)
{
    private const int unknown = int.MaxValue;

    private long _difference; // the peer's clock minus ours
    private int _uncertainty = unknown; // of the difference
    private int _assumedAge;
    private double _lastCreationTime = double.NegativeInfinity;

    /// <summary>The library's clock, which no backend corrects.</summary>
#pragma warning disable RS0030
    internal static long GetSystemMilliseconds() => DateTime.UtcNow.Ticks / TimeSpan.TicksPerMillisecond;
#pragma warning restore RS0030

    /// <summary>What a message that is written now carries.</summary>
    public int stamp => unchecked((int)milliseconds());

    /// <summary>Until the first ping answer every message counts as half a round trip old.</summary>
    public void AssumeRoundTrip(int roundTrip) => _assumedAge = roundTrip / 2;

    /// <summary>
    /// A ping answer knows the difference to half its round trip, so the quickest one counts. Its trust wears off, and an
    /// answer that cannot agree with it means that one of the clocks was set.
    /// </summary>
    public void OnPingAnswered(int roundTrip, long difference)
    {
        var uncertainty = roundTrip / 2;
        if (_uncertainty != unknown)
        {
            _uncertainty++;
            if (uncertainty > _uncertainty && Math.Abs(difference - _difference) <= uncertainty + _uncertainty)
                return;
        }
        _difference = difference;
        _uncertainty = uncertainty;
    }

    /// <summary>Milliseconds since the peer wrote this stamp. Nothing comes from the future.</summary>
    public int GetAge(int stamp) =>
        _uncertainty == unknown ? _assumedAge : Math.Max(0, unchecked((int)(milliseconds() + _difference) - stamp));

    /// <summary>
    /// The age in seconds, made smaller where the message would count as older than the reliable one before it:
    /// a new estimate of the difference must not turn the order of events round.
    /// </summary>
    public float KeepOrder(float age, double now)
    {
        if (now - age < _lastCreationTime)
            age = (float)(now - _lastCreationTime);
        while (now - age < _lastCreationTime)
            age = MathF.BitDecrement(age);
        _lastCreationTime = now - age;
        return age;
    }
}
