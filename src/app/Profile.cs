using Engine;

namespace App;

/// <summary>Whose settings the program uses. With --profile NAME several players share one machine, even at the same time.</summary>
public static class Profile
{
    private const string option = "--profile";
    private const string usual = "default";

    /// <summary>Opens the settings of the profile and returns the other arguments; null when the name cannot be a folder's.</summary>
    public static string[]? Open(string[] arguments)
    {
        int place = Array.IndexOf(arguments, option);
        var name = place < 0 ? usual : arguments.ElementAtOrDefault(place + 1) ?? "";
        if (name.Trim('.', ' ') == "" || name.IndexOfAny([.. Path.GetInvalidFileNameChars(), '/', '\\']) >= 0)
        {
            Console.Error.WriteLine($"'{name}' cannot be the name of a profile.");
            return null;
        }
        var folder = Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.Create);
        StoredSettings.Open(Path.Combine(folder, "Skirmora", name));
        return place < 0 ? arguments : [.. arguments[..place], .. arguments[(place + 2)..]];
    }
}
