using Desktop;
using Engine;

namespace App;

/// <summary>Opens the window and plays.</summary>
public static class Play
{
    private const string firstScene = "FirstLight";

    public static int Run(string[] arguments)
    {
        Log.onMessage += static (text, trace, level) => { if (level != LogLevel.Info) Console.Error.WriteLine(level + ": " + text + trace); };
        foreach (var error in Resources.Open(ContentFolder.path, typeof(Game.Program).Assembly)) Console.Error.WriteLine(error);
        using var window = new Window("Skirmora");
        Scenes.Load(firstScene);
        while (!window.isClosing) window.RunFrame();
        return 0;
    }
}
