using System.Globalization;

namespace Game;

/// <summary>Reads the times of the backend's records: milliseconds since 1970.</summary>
internal static class BackendTime
{
    /// <summary>The minimum date for 0, and for a text that is no such time.</summary>
    public static DateTime Read(string text) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out long milliseconds) && milliseconds != 0
            ? FromMilliseconds(milliseconds)
            : DateTime.MinValue;

    /// <summary>Times beyond those of the calendar become its last or first one.</summary>
    public static DateTime FromMilliseconds(long milliseconds)
    {
        long last = (long)(DateTime.MaxValue - DateTime.UnixEpoch).TotalMilliseconds;
        long first = (long)(DateTime.MinValue - DateTime.UnixEpoch).TotalMilliseconds;
        return DateTime.UnixEpoch.AddMilliseconds(Math.Clamp(milliseconds, first, last));
    }
}
