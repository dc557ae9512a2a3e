using System.Globalization;
using Game;

namespace UIDesigner;

/// <summary>Puts values into the texts around them, with the same digits in every language.</summary>
public static class TextFormat
{
    /// <summary>2 450.5</summary>
    public static readonly CultureInfo culture = MakeCulture();

    /// <summary>The value in its place of the text, or alone where there is no text, or none that can be used.</summary>
    public static string Apply(LocalizedString format, object? value)
    {
        var text = format.text;
        if (!string.IsNullOrEmpty(text))
            try
            {
                return string.Format(culture, text, value);
            }
            catch (FormatException) { } // a translator's slip must not empty the label
        return Convert.ToString(value, culture) ?? "";
    }

    private static CultureInfo MakeCulture()
    {
        var made = (CultureInfo)CultureInfo.InvariantCulture.Clone();
        made.NumberFormat.NumberGroupSeparator = "\u00a0"; // a blank that no line breaks at
        return made;
    }
}
