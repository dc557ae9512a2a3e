using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Reads the language from the operating system, because CultureInfo lacks it under InvariantGlobalization.</summary>
public static partial class SystemLanguage
{
    /// <summary>The machine's language as its system writes it, such as "de", "pt-BR" or "zh_TW.UTF-8"; tests may choose another.</summary>
    public static string current { get; set; } = ReadLocale();

    private const int longestLocaleName = 85;

    private static string ReadLocale()
    {
        if (OperatingSystem.IsWindows())
        {
            Span<char> name = stackalloc char[longestLocaleName];
            int length = LCIDToLocaleName(GetUserDefaultUILanguage(), name, name.Length, 0);
            return length > 0 ? name[..(length - 1)].ToString() : "";
        }
        foreach (var variable in (ReadOnlySpan<string>)["LC_ALL", "LC_MESSAGES", "LANG"])
            if (Environment.GetEnvironmentVariable(variable) is { Length: > 0 } value)
                return value;
        return "";
    }

    /// <summary>The language of the display. The default locale would be that of dates and numbers.</summary>
    [LibraryImport("kernel32")]
    private static partial ushort GetUserDefaultUILanguage();

    [LibraryImport("kernel32", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int LCIDToLocaleName(uint language, Span<char> name, int length, uint flags);
}
