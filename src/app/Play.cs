using System.Reflection;
using Desktop;
using Engine;

namespace App;

/// <summary>Opens the window and plays. With --script FILE a text plays in place of the player, and the program ends with it.</summary>
public static class Play
{
    private const string firstScene = "FirstLight", scriptOption = "--script";

    public static int Run(string[] arguments)
    {
        if (!ReadScript(arguments, out var script)) return 2;
        OpenContent();
        using var window = new Window("Skirmora") { script = script };
        Scenes.Load(firstScene);
        while (!window.isClosing) window.RunFrame();
        return 0;
    }

    public static void OpenContent() => Resources.Open(ContentFolder.path, Assembly.Load("Game"));

    internal static bool ReadScript(string[] arguments, out InputScript? script)
    {
        script = null;
        int place = Array.IndexOf(arguments, scriptOption);
        if (place < 0) return true;
        var file = arguments.ElementAtOrDefault(place + 1) ?? "";
        if (!File.Exists(file)) { Console.Error.WriteLine($"There is no script '{file}'."); return false; }
        script = new(File.ReadAllText(file));
        foreach (var error in script.errors) Console.Error.WriteLine($"{file}: not understood, {error}");
        return script.errors.Count == 0;
    }
}
