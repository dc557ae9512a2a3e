namespace Utilities.Networking;

/// <summary>
/// Clock synchronisation with one peer, to know the age of its messages. Each side stamps messages with its own time,
/// and the library's ping replies give the offset between the two clocks.
/// </summary>
/// <param name="onCorrected">
/// Called until the first ping reply, when all messages so far prove to be older than <see cref="GetAge"/> said, with the difference in seconds. It
/// is negative if they are newer.
/// </param>
public sealed class ConnectionClock(Func<long> milliseconds, Action<double>? onCorrected = null)
{
    private int _difference; // clock offset: the peer's clock minus ours, as a difference of timestamps
    private bool _hasDifference; // since the first message or ping reply
    private int? _uncertainty; // of the offset, in milliseconds; null until the first ping reply
    private double _lastCreationTime = double.NegativeInfinity;

    /// <summary>The system time, without the backend's correction: the library uses it for its pings.</summary>
    internal static long systemMilliseconds { get; private set; }

    /// <summary>
    /// Once per frame, before any message is read. All messages of the frame count as read and written now, like everything else in it, even if
    /// the frame is long.
    /// </summary>
    internal static void ReadSystemTime() =>
#pragma warning disable RS0030
        systemMilliseconds = DateTime.UtcNow.Ticks / TimeSpan.TicksPerMillisecond;
#pragma warning restore RS0030

    /// <summary>The timestamp for a message that is written now.</summary>
    public int stamp => unchecked((int)milliseconds());

    /// <summary>
    /// The error of a ping reply is up to half its round trip, so the reply with the shortest one wins. The kept offset
    /// becomes less certain with time, and a reply that contradicts it means that one of the clocks was changed.
    /// </summary>
    public void OnPingAnswered(int roundTrip, long difference)
    {
        int uncertainty = roundTrip / 2;
        int error = unchecked((int)difference - _difference);
        if (_uncertainty == null)
            Correct(error, uncertainty);
        else
        {
            _uncertainty++;
            if (uncertainty > _uncertainty && Math.Abs((long)error) <= uncertainty + _uncertainty)
                return;
            _difference += error; // only for later messages: if the clock of the game moved now, all tanks would leap
        }
        _uncertainty = uncertainty;
    }

    /// <summary>
    /// The age of a message in milliseconds, from its timestamp; never negative. Until the first ping reply, the message that came fastest counts
    /// as new. The first ones may have waited for the end of a long frame, so a later one can seem to come from the future.
    /// </summary>
    public int GetAge(int stamp)
    {
        int age = unchecked((int)milliseconds() + _difference - stamp);
        if (_uncertainty == null && (age < 0 || !_hasDifference))
        {
            Correct(-age);
            return 0;
        }
        return Math.Max(0, age);
    }

    /// <param name="uncertainty">
    /// The most by which messages can prove to be newer. More comes from a false ping reply, or from a system clock that was changed.
    /// </param>
    private void Correct(int error, int uncertainty = 0)
    {
        _difference += error;
        if (_hasDifference)
            onCorrected?.Invoke(Math.Max(error, -uncertainty) * 0.001);
        _hasDifference = true;
    }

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
