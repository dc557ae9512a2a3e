using System.Runtime;
using Desktop;
using Engine;
using Game;
using Utilities.Networking;

namespace App;

/// <summary>
/// Opens the window and plays. --host opens a match at once and --join ADDRESS goes to one, --tank NAME chooses the tank.
/// With --script FILE a text plays in place of the player, and the program ends with it.
/// </summary>
public static class Play
{
    private const string firstScene = "Main";
    private const string arena = "Map_02";

    private static ContentWatcher? _watcher;

    public static int Run(string[] arguments)
    {
        if (!ReadScript(arguments, out var script))
            return 2;
        CompileAhead();
        var content = Task.Run(OpenContent);
        using var window = new Window("Skirmora", contentReading: content) { script = script };
        if (!content.Result)
            return 1;
        if (!ChooseTank(arguments))
            return 2;
        if (BakedArena.FindLight(arena) is { picture: { } light })
            Graphics.ReadAhead(light);
        PreferHighFrameRate();
        Startup.Prepare();
        Scenes.Load(ChooseMatch(arguments) ? arena : firstScene);
        while (!window.isClosing)
            window.RunFrame();
        return Device.exitCode ?? 0;
    }

    /// <summary>The runtime notes which code this start needs, and compiles it on another processor at the next one.</summary>
    private static void CompileAhead()
    {
        if (StoredSettings.folder is not { } folder)
            return;
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("start.jit");
    }

    /// <summary>The game saves a phone's battery until told otherwise; at a desk, the own tank answers sooner from the first start.</summary>
    private static void PreferHighFrameRate()
    {
        if (!StoredSettings.Has(UserSettings.highFPSKey))
            StoredSettings.Set(UserSettings.highFPSKey, 1);
    }

    /// <summary>
    /// All that the game is made of, with its arenas baked. In the source tree it follows what is saved from now on, and may
    /// have mistakes, which somebody is there to mend; elsewhere a mistake gives false.
    /// </summary>
    public static bool OpenContent()
    {
        Bake.Refresh();
        bool isRight = ReadContent().Count == 0;
        if (!ContentFolder.isSource)
            return isRight;
        _watcher ??= new(ContentFolder.path);
        return true;
    }

    internal static IReadOnlyList<SheetError> ReadContent() => Resources.Open(ContentFolder.path, typeof(Startup).Assembly);

    /// <summary>False when the game begins in the menu.</summary>
    private static bool ChooseMatch(string[] arguments)
    {
        if (arguments.Contains("--host"))
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetLocalHostConfiguration();
        else if (Options.GetText(arguments, "--join") is { } address)
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetLocalClientConfiguration(address);
        return NetworkTransportManager.configuration.valid;
    }

    private static bool ChooseTank(string[] arguments)
    {
        if (Options.GetText(arguments, "--tank") is not { } name)
            return true;
        if (FindTank(name) is { } tank)
        {
            Game.Settings.Tank.selectedSettings = tank;
            return true;
        }
        Console.Error.WriteLine(
            $"There is no tank '{name}'. There are: {string.Join(", ", Game.Settings.Tank.enabledTanks.Select(static known => known.displayName))}"
        );
        return false;
    }

    /// <summary>By the name that players see, or that of its asset.</summary>
    internal static Game.Settings.Tank? FindTank(string name) =>
        Game.Settings.Tank.enabledTanks.FirstOrDefault(tank =>
            tank.name == name || tank.displayName.Equals(name, StringComparison.OrdinalIgnoreCase)
        );

    internal static bool ReadScript(string[] arguments, out InputScript? script)
    {
        script = null;
        if (Options.GetText(arguments, "--script") is not { } file)
            return true;
        if (!File.Exists(file))
        {
            Console.Error.WriteLine($"There is no script '{file}'.");
            return false;
        }
        script = new(File.ReadAllText(file));
        foreach (var error in script.errors)
            Console.Error.WriteLine($"{file}: not understood, {error}");
        return script.errors.Count == 0;
    }
}
