using Engine;

namespace App;

/// <summary>One program for everything; the first word says what it does.</summary>
public static class Program
{
    private static readonly (string name, string purpose, Func<string[], int> run)[] _commands =
    [
        ("play", "opens the game's window", Play.Run),
        ("gallery", "shows any template or scene by its name: gallery Pip", Gallery.Run),
        ("picture", "saves what a player would see of a thing: picture Pip pip.png", Picture.Run),
        ("fight", "lets eight tanks fight, to look at: fight FOLDER", Fight.Run),
        ("bake", "makes the arenas from their recipes", Bake.Run),
        ("media", "names new pictures in sheets", Media.Run),
    ];

    public static int Main(string[] given)
    {
        Log.onMessage += WriteToConsole;
        if (Profile.Open(given) is not { } arguments)
            return 2;
        var name = arguments.Length > 0 && !arguments[0].StartsWith('-') ? arguments[0] : "play";
        foreach (var command in _commands)
            if (command.name == name)
                return command.run(arguments.Length > 0 && arguments[0] == name ? arguments[1..] : arguments);
        Console.Error.WriteLine($"No command '{name}'. There are:");
        foreach (var command in _commands)
            Console.Error.WriteLine($"  {command.name, -10}{command.purpose}");
        return 2;
    }

    private static void WriteToConsole(string text, string stackTrace, LogLevel level)
    {
        if (level == LogLevel.Info)
            Console.WriteLine(text);
        else
            Console.Error.WriteLine($"{level}: {text}{(stackTrace == "" ? "" : "\n" + stackTrace)}");
    }
}
