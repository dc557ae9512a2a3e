using System.CommandLine;
using System.CommandLine.Parsing;
using Engine;

namespace App;

/// <summary>The folder with a player's settings and log files. With --profile NAME several players share one machine, even at the same time.</summary>
internal static class Profile
{
    public static readonly Option<string> option = new("--profile")
    {
        Description = "Whose settings and log files to use",
        HelpName = "name",
        DefaultValueFactory = static _ => "default",
        Recursive = true,
    };

    static Profile() => option.Validators.Add(CheckName);

    /// <summary>Opens the chosen profile, and logs to a file that is named after the command.</summary>
    /// <param name="logFolder">Of the log file; null for the profile's.</param>
    public static void Open(ParseResult arguments, DirectoryInfo? logFolder = null)
    {
        var appData = Environment.GetFolderPath(Environment.SpecialFolder.ApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        Open(
            Path.Combine(appData, "Skirmora", arguments.GetValue(option)!),
            Path.Combine(logFolder?.FullName ?? "", arguments.CommandResult.Command.Name + ".log")
        );
    }

    /// <summary>If the folder cannot be made, settings only last until the program ends.</summary>
    /// <param name="logFile">Below the folder, or a path of its own.</param>
    internal static void Open(string folder, string logFile)
    {
        StoredSettings.Open(folder);
        try
        {
            Directory.CreateDirectory(folder);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            StoredSettings.StopSaving();
            Log.Warning("Nothing Is Stored, Because The Profile's Folder Cannot Be Made: " + folder);
            return;
        }
        LogFile.Open(Path.Combine(folder, logFile));
    }

    private static void CheckName(OptionResult result)
    {
        var name = result.Tokens.Count == 1 ? result.Tokens[0].Value : "default";
        if (name.Trim('.', ' ') == "" || name.IndexOfAny([.. Path.GetInvalidFileNameChars(), '/', '\\']) >= 0)
            result.AddError($"'{name}' cannot be the name of a profile.");
    }
}
