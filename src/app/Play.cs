using System.CommandLine;
using System.CommandLine.Parsing;
using System.Runtime;
using BackendPlatform.Client;
using Desktop;
using Engine;
using Game;
using Utilities.Networking;

namespace App;

/// <summary>The command that opens the window and plays.</summary>
public static class Play
{
    public const string name = "play";

    private const string firstScene = "Main";
    private const string fullScreenKey = "FullScreen";

    private static readonly Option<bool> _host = new("--host") { Description = "Open a match at once" };
    private static readonly Option<string?> _join = new("--join") { Description = "Join the match at this address", HelpName = "address" };
    private static readonly Option<DirectoryInfo?> _data = new("--data")
    {
        Description = "Where a backend that the game starts keeps its data",
        HelpName = "folder",
    };
    private static readonly Option<string?> _tank = new("--tank") { Description = "Choose a tank, such as Pip", HelpName = "name" };

    private static readonly Option<string?> _link = new("--link")
    {
        Description = "Accept the invite that a friend has sent you",
        HelpName = "text",
    };
    private static readonly Option<bool> _adverts = new("--adverts") { Description = "Show where adverts would run" };

    private static ContentWatcher? _watcher;

    public static Command CreateCommand()
    {
        var command = new Command(name, "Open the game's window and play")
        {
            _host,
            _join,
            _tank,
            _link,
            _adverts,
            BackendOption.instance,
            _data,
            ScriptOption.instance,
        };
        command.Validators.Add(CheckMatch);
        command.SetAction(Run);
        return command;
    }

    private static void CheckMatch(CommandResult result)
    {
        if (result.GetResult(_join) is not { Tokens: [var address] })
            return;
        if (result.GetValue(_host))
            result.AddError("--host and --join exclude each other.");
        if (!MenuVariableUpdater.IsAddress(address.Value))
            result.AddError($"'{address.Value}' is no address.");
    }

    private static int Run(ParseResult arguments)
    {
        Profile.Open(arguments);
        CompileAhead();
        PrepareBackend(arguments);
        var baking = Task.Run(Bake.Refresh);
        var content = baking.ContinueWith(static baked => OpenContent(baked.Result), TaskScheduler.Default);
        var light = new EarlyPicture(Path.Combine(ContentFolder.path, Arenas.GetLightFile(Arenas.first)), baking);
        var splash = new SplashScreen(
            Path.Combine(ContentFolder.path, "menus/box.jpg"),
            Path.Combine(ContentFolder.path, "menus/icon.svg")
        );
        using var window = new Window("Skirmora", contentReading: content, splash: splash, early: light)
        {
            script = arguments.GetValue(ScriptOption.instance),
        };
        if (!content.Result)
            return 1;
        if (arguments.GetValue(_tank) is { } tankName && !ChooseTank(tankName))
            return Program.Fail(DescribeUnknownTank(tankName));
        PreferHighFrameRate();
        using var notes = LocalServices.Use(arguments.GetValue(_link), arguments.GetValue(_adverts));
        Scenes.onLoaded += CompileMatchAhead;
        Startup.Prepare();
        Scenes.Load(ChooseMatch(arguments) ? Arenas.first : firstScene);
        // As when the window is closed, so that a host's guests hear of it.
        StopSignals.Handle(static () => MainThread.Post(static () => Device.Quit()));
        Device.fullScreen = StoredSettings.GetInt(fullScreenKey) == 1;
        while (!window.isClosing)
            window.RunFrame();
        StoredSettings.Set(fullScreenKey, Device.fullScreen ? 1 : 0);
        if (window.script?.failure is { } step)
            return Program.Fail("The script could not do this: " + step);
        return Device.exitCode ?? 0;
    }

    /// <summary>In a match of this computer's own, the backend only starts when something asks for it.</summary>
    private static void PrepareBackend(ParseResult arguments)
    {
        var address = arguments.GetValue(BackendOption.instance);
        var folder = arguments.GetValue(_data)?.FullName ?? BackendFolder.usual;
        string[] port = address == null ? [] : ["--port", $"{address.Port}"];
        var backend = new GameBackend(
            address,
            folder,
            () => OwnProgram.Start([BackendCommand.name, BackendCommand.attended, "--data", folder, .. port])
        );
        BackendClientAPI.connection = backend;
        if (!arguments.GetValue(_host) && arguments.GetValue(_join) == null)
            backend.Prepare();
    }

    /// <summary>The runtime notes which methods this start needs, and compiles them on another core at the next start.</summary>
    internal static void CompileAhead()
    {
        if (StoredSettings.folder is not { } folder)
            return;
        ProfileOptimization.SetProfileRoot(folder);
        ProfileOptimization.StartProfile("start.jit");
    }

    /// <summary>The runtime only notes what it compiles in the first seconds, so the first match has notes of its own.</summary>
    private static void CompileMatchAhead(Scene scene)
    {
        if (!Arenas.Has(scene.name))
            return;
        Scenes.onLoaded -= CompileMatchAhead;
        // After the frame that loads the arena, and not within one, because it first writes the notes of the start.
        MainThread.Post(static () => Task.Run(static () => ProfileOptimization.StartProfile("match.jit")));
    }

    /// <summary>The game defaults to 30 frames a second to save a phone's battery. On a desktop 60 is the better default.</summary>
    private static void PreferHighFrameRate()
    {
        if (!StoredSettings.Has(UserSettings.highFPSKey))
            StoredSettings.Set(UserSettings.highFPSKey, 1);
    }

    /// <summary>
    /// Bakes the arenas if necessary and reads all content. In the source tree this also starts the hot reload of sheets, and is
    /// true in spite of mistakes, which the developer sees on the screen. In a shipped game a mistake gives false.
    /// </summary>
    public static bool OpenContent() => OpenContent(Bake.Refresh());

    private static bool OpenContent(bool isBaked)
    {
        bool isRight = isBaked && ReadContent().Count == 0;
        if (!ContentFolder.isSource)
            return isRight;
        _watcher ??= new(ContentFolder.path);
        return true;
    }

    internal static IReadOnlyList<SheetError> ReadContent() => Resources.Open(ContentFolder.path, typeof(Startup).Assembly);

    /// <summary>False if neither --host nor --join is given, so that the game begins in the menu.</summary>
    private static bool ChooseMatch(ParseResult arguments)
    {
        if (arguments.GetValue(_host))
        {
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetLocalHostConfiguration();
            SkirmoraServerVars.InitializeHostVars();
        }
        else if (arguments.GetValue(_join) is { } address)
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetLocalClientConfiguration(address);
        return NetworkTransportManager.configuration.valid;
    }

    private static bool ChooseTank(string tankName)
    {
        if (FindTank(tankName) is not { } tank)
            return false;
        Game.Settings.Tank.selectedSettings = tank;
        return true;
    }

    /// <summary>Finds a tank by its display name or by the name of its asset.</summary>
    internal static Game.Settings.Tank? FindTank(string tankName) =>
        Game.Settings.Tank.enabledTanks.FirstOrDefault(tank =>
            tank.name == tankName || tank.displayName.Equals(tankName, StringComparison.OrdinalIgnoreCase)
        );

    internal static string DescribeUnknownTank(string tankName) =>
        $"There is no tank '{tankName}'. There are: {string.Join(", ", Game.Settings.Tank.enabledTanks.Select(static tank => tank.displayName))}";
}
