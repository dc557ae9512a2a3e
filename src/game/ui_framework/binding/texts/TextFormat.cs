using System.Globalization;
using Game;

namespace UIDesigner;

/// <summary>Formats values into localized texts.</summary>
public static class TextFormat
{
    /// <summary>Writes numbers such as 2 450.5, with the decimal point of the player's language.</summary>
    public static CultureInfo culture { get; private set; } = MakeCulture(".");

    internal static void UseDecimalPoint(string point) => culture = MakeCulture(point);

    /// <summary>Inserts the values into the format. An empty or invalid format gives the first value alone.</summary>
    public static string Apply(LocalizedString format, params ReadOnlySpan<object?> values)
    {
        var text = format.text;
        if (!string.IsNullOrEmpty(text))
            try
            {
                return string.Format(culture, text, values);
            }
            catch (FormatException) { } // a translator's mistake must not empty the label
        return Convert.ToString(values[0], culture) ?? "";
    }

    private static CultureInfo MakeCulture(string point)
    {
        var made = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        made.NumberFormat.NumberDecimalSeparator = point;
        made.NumberFormat.NumberGroupSeparator = "\u00a0"; // non-breaking space
        return made;
    }
}
