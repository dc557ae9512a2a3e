namespace Utilities.Networking;

/// <summary>
/// Clock synchronisation with one peer, to know the age of its messages. Each side stamps messages with its own time,
/// and the library's ping replies give the offset between the two clocks.
/// </summary>
public sealed class ConnectionClock(Func<long> milliseconds)
{
    private const int unknown = int.MaxValue;

    private long _difference; // clock offset: the peer's clock minus ours
    private int _uncertainty = unknown; // of the offset, in milliseconds
    private int _assumedAge;
    private double _lastCreationTime = double.NegativeInfinity;

    /// <summary>The clock that the library uses for its pings. It is the system time, without the backend's correction.</summary>
#pragma warning disable RS0030
    internal static long GetSystemMilliseconds() => DateTime.UtcNow.Ticks / TimeSpan.TicksPerMillisecond;
#pragma warning restore RS0030

    /// <summary>The timestamp for a message that is written now.</summary>
    public int stamp => unchecked((int)milliseconds());

    /// <summary>Until the first ping reply, every message counts as half a round trip old.</summary>
    public void AssumeRoundTrip(int roundTrip) => _assumedAge = roundTrip / 2;

    /// <summary>
    /// The error of a ping reply is up to half its round trip, so the reply with the shortest one wins. The kept offset
    /// becomes less certain with time, and a reply that contradicts it means that one of the clocks was changed.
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

    /// <summary>The age of a message in milliseconds, from its timestamp; never negative.</summary>
    public int GetAge(int stamp) =>
        _uncertainty == unknown ? _assumedAge : Math.Max(0, unchecked((int)(milliseconds() + _difference) - stamp));

    /// <summary>
    /// Limits the age, in seconds, so that a reliable message never counts as older than the one before it: a new clock
    /// offset must not reorder events.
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
