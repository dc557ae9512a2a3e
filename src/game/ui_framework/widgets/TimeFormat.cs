using System.Text;

namespace Game.UI;

/// <summary>Formats times such as 02:03:04. Every part has at least two digits, and negative parts become 00.</summary>
internal static class TimeFormat
{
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
