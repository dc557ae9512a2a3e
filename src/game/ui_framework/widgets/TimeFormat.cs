using System.Text;

namespace Game.UI;

/// <summary>Formats times such as 02:03:04. Every part has at least two digits, and negative parts become 00.</summary>
internal static class TimeFormat
{
    /// <summary>The texts from 00:00 to 59:59, made once, so that a countdown in a match allocates nothing.</summary>
    private static readonly string[] _withinHour =
    [
        .. Enumerable.Range(0, 3600).Select(static second => $"{second / 60:00}:{second % 60:00}"),
    ];

    /// <summary>Minutes and seconds of a time, without its hours; negative parts become 00.</summary>
    public static string MinutesAndSeconds(int minutes, int seconds) => _withinHour[Math.Max(minutes, 0) * 60 + Math.Max(seconds, 0)];

    /// <param name="largest">The largest part that is shown: 0 seconds, 1 minutes, 2 hours, 3 days.</param>
    public static void Append(StringBuilder text, int largest, int days, int hours, int minutes, int seconds)
    {
        if (largest >= 3)
            Append(text, days).Append(':');
        if (largest >= 2)
            Append(text, hours).Append(':');
        if (largest >= 1)
            Append(text, minutes).Append(':');
        Append(text, seconds);
    }

    private static StringBuilder Append(StringBuilder text, int part)
    {
        if (part <= 9)
            text.Append('0');
        return text.Append(Math.Max(part, 0));
    }
}
