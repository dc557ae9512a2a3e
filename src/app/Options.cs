using System.Globalization;

namespace App;

/// <summary>What stands behind an option of the command line, such as --time 0.5.</summary>
internal static class Options
{
    /// <summary>Null without the option, and empty when nothing follows it.</summary>
    public static string? GetText(string[] arguments, string option)
    {
        int place = Array.IndexOf(arguments, option);
        return place < 0 ? null : arguments.ElementAtOrDefault(place + 1) ?? "";
    }

    public static float GetNumber(string[] arguments, string option, float usual) =>
        GetText(arguments, option) is { Length: > 0 } text ? float.Parse(text, CultureInfo.InvariantCulture) : usual;
}
