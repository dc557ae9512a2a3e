namespace Utilities.Networking;

/// <summary>
/// A point in time on the network's clock. What comes over the network, or must agree with it, is measured on this clock: it counts long
/// frames in full, as the other peers do. <see cref="Time.time"/> does not, so the two cannot be compared.
/// </summary>
/// <param name="seconds">Since the program began.</param>
public readonly record struct NetworkTime(double seconds)
{
    public static readonly NetworkTime longAgo = new(double.NegativeInfinity);
    public static readonly NetworkTime never = new(double.PositiveInfinity);

    /// <summary>The time of the current frame.</summary>
    public static NetworkTime now => new(Time.uncappedTime);

    public static NetworkTime operator +(NetworkTime time, double seconds) => new(time.seconds + seconds);

    public static NetworkTime operator -(NetworkTime time, double seconds) => new(time.seconds - seconds);

    /// <summary>The seconds between them.</summary>
    public static float operator -(NetworkTime end, NetworkTime start) => (float)(end.seconds - start.seconds);

    public static bool operator <(NetworkTime left, NetworkTime right) => left.seconds < right.seconds;

    public static bool operator >(NetworkTime left, NetworkTime right) => left.seconds > right.seconds;

    public static bool operator <=(NetworkTime left, NetworkTime right) => left.seconds <= right.seconds;

    public static bool operator >=(NetworkTime left, NetworkTime right) => left.seconds >= right.seconds;
}
