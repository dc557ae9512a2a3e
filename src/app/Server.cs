/*
 * Runs a dedicated server from its options to its exit code. Run fills the static
 * ServerSettingsData through ReadSettings, then connects to a backend, and only then loads the
 * server's scene and runs frames until Device.exitCode is set. A stop signal or, with
 * --until-input-closes, the end of the standard input posts Leave to the main thread, which
 * deregisters the server and quits. After the last frame the connection gets a limited time to
 * finish.
 */
using System.CommandLine;
using System.CommandLine.Parsing;
using System.Globalization;
using System.Net;
using System.Net.Sockets;
using Backend;
using BackendPlatform.Server;
using BackendPlatform.Server.Internal;
using BackendPlatform.Service;
using Engine;
using Game;

namespace App;

/// <summary>The command that runs a dedicated server, without a window.</summary>
internal static class Server
{
    public const string name = "server";
    public const string address = "--address";
    public const string privateOption = "--private";

    private const int defaultPort = 7777;
    private static readonly TimeSpan _farewellTimeout = TimeSpan.FromSeconds(2);

    private static readonly Option<FileInfo?> _keyFile = new("--key-file")
    {
        Description = "The backend's server.key, or a copy of it",
        HelpName = "file",
    };
    /// <summary>
    /// The range begins at 1 because port 0 would let the system pick a port.
    /// </summary>
    private static readonly Option<int> _port = NumberOption.Create("--port", "The UDP port for players", defaultPort, 1, ushort.MaxValue);
    private static readonly Option<string> _map = CreateText("--map", "The arena", Arenas.first);
    private static readonly Option<string> _region = CreateText("--region", "The region in which players find it", "Local");
    private static readonly Option<string> _name = CreateText("--name", "What players see in the list", ServerSettingsData.ServerHostName);
    private static readonly Option<string?> _address = CreateAddress(
        address,
        "The IPv4 address for players, if the backend sees another one",
        AddressFamily.InterNetwork
    );
    private static readonly Option<string?> _address6 = CreateAddress(
        "--address6",
        "The IPv6 address for players",
        AddressFamily.InterNetworkV6
    );
    private static readonly Option<bool> _private = new(privateOption) { Description = "Let only players on this computer connect" };
    /// <summary>
    /// Kept as text so that a missing option stays null; as a plain int it would be 0, which is a
    /// valid hour.
    /// </summary>
    private static readonly Option<string?> _restartHour = new("--restart-hour")
    {
        Description = "End once a day at this hour in UTC, 0 to 23, when nobody plays",
        HelpName = "hour",
    };
    private static readonly Option<DirectoryInfo?> _log = new("--log") { Description = "The folder of the log file", HelpName = "folder" };

    /// <summary>How a backend ends its server, however the backend itself ends.</summary>
    private static readonly Option<bool> _untilInputCloses = new("--until-input-closes")
    {
        Description = "End when the standard input does, and not with Ctrl+C",
    };

    public static Command CreateCommand()
    {
        _restartHour.Validators.Add(CheckHour);
        var command = new Command(name, "Run a server without a window, for a backend's players")
        {
            BackendOption.instance,
            _keyFile,
            _port,
            _map,
            _region,
            _name,
            _address,
            _address6,
            _private,
            _restartHour,
            _log,
            _untilInputCloses,
        };
        command.SetAction(Run);
        return command;
    }

    private static Option<string> CreateText(string name, string description, string usual) =>
        new(name) { Description = description, DefaultValueFactory = _ => usual };

    private static void CheckHour(OptionResult result)
    {
        var text = result.Tokens.Count == 1 ? result.Tokens[0].Value : "";
        // NumberStyles.None admits digits only, without sign or spaces, so just the upper limit
        // needs a test: "0" and "23" pass, "24" and "-1" do not. An option without a value gives
        // the empty text, which fails to parse.
        if (!int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int hour) || hour > 23)
            result.AddError($"--restart-hour takes an hour from 0 to 23, not '{text}'.");
    }

    /// <summary>Players get the address as it stands, and look up no names.</summary>
    public static Option<string?> CreateAddress(string name, string description, AddressFamily family)
    {
        var option = new Option<string?>(name) { Description = description, HelpName = "address" };
        option.Validators.Add(result =>
        {
            if (result.Tokens is [var text] && !(IPAddress.TryParse(text.Value, out var given) && given.AddressFamily == family))
                result.AddError($"{name} takes a numeric address, not '{text.Value}'.");
        });
        return option;
    }

    private static int Run(ParseResult arguments)
    {
        bool belongsToBackend = arguments.GetValue(_untilInputCloses);
        // Nobody reads the console of a server that a backend started, and once its pipe is full the server would wait for ever.
        if (belongsToBackend)
            Log.onMessage -= ConsoleLog.Write;
        // The log file is named after the command, so it is server.log, in the profile's folder
        // unless --log names another.
        Profile.Open(arguments, arguments.GetValue(_log));
        Play.CompileAhead();
        if (!Play.OpenContent())
            return 1;
        // Has to come before Connect, which relies on the key file that is checked here.
        if (ReadSettings(arguments) is { } problem)
        {
            // The console no longer gets log messages in this case, so the warning puts the reason
            // into the log file, while Fail writes it to the error output.
            if (belongsToBackend)
                Log.Warning(problem);
            return Program.Fail(problem);
        }
        var connection = Connect(arguments);
        BackendPlayFabServer.connection = connection;
        BackendServerAPI.answerer = BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabServer>.instance;
        // A background thread, because it may still be blocked in a read when Run returns, and a
        // foreground thread would then keep the process alive.
        if (belongsToBackend)
            new Thread(EndWithInput) { IsBackground = true }.Start();
        StopSignals.Handle(static () => MainThread.Post(Leave), outlivesConsole: belongsToBackend);
        RunFrames();
        connection.Finish(_farewellTimeout);
        return Device.exitCode ?? 0;
    }

    /// <summary>Without --backend it belongs to the backend in whose folder its key lies.</summary>
    private static CheckedConnection Connect(ParseResult arguments)
    {
        var address = arguments.GetValue(BackendOption.instance);
        // GetKeyFile is not null here, since ReadSettings has already ended the command in that
        // case.
        var folder = Path.GetDirectoryName(GetKeyFile(arguments))!;
        if (address == null && !DataFolder.Exists(folder)) // the key is a copy
            address = BackendOption.GetLocalAddress(ServiceHttp.defaultPort);
        return new(address, folder);
    }

    /// <summary>Null for another computer's backend, whose key must be named.</summary>
    private static string? GetKeyFile(ParseResult arguments) =>
        arguments.GetValue(_keyFile)?.FullName
        ?? (arguments.GetValue(BackendOption.instance) is null or { IsLoopback: true } ? BackendFolder.keyFile : null);

    private static void RunFrames()
    {
        Scenes.Load("Server");
        var pacer = new FramePacer();
        // The exit code is looked at between frames, so a frame that has begun is completed before
        // the scene closes.
        while (Device.exitCode == null)
            Frame.Run(pacer.WaitForFrame(Device.frameRate));
        Scenes.Close();
    }

    /// <summary>Null, or what is wrong with the arguments.</summary>
    private static string? ReadSettings(ParseResult arguments)
    {
        var map = arguments.GetValue(_map)!;
        if (!Arenas.Has(map))
            return $"There is no arena '{map}'.";
        if (GetKeyFile(arguments) is not { } keyFile)
            return "A server for another computer's backend needs a copy of its server.key: see --key-file.";
        // A missing file or folder ends in the catch below too, because its exception derives from
        // IOException.
        try
        {
            var key = File.ReadAllText(keyFile).Trim();
            // Trim has removed a line break at the end. What remains must be visible ASCII, from
            // '!' to '~', so a key with a space or line break inside is refused. The empty text
            // needs its own test, as All is true for it.
            if (key == "" || !key.All(static letter => letter is > ' ' and <= '~'))
                return $"There is no server's key in {keyFile}. Copy the file server.key from the backend's folder.";
            ServerSettingsData.TitleSecretKey = key;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return $"The backend's key cannot be read: {exception.Message} A backend writes it at its first start.";
        }
        ServerSettingsData.TitleId = BuildSettings.settings?.playfabTitleId;
        ServerSettingsData.GameBuildVersion = BuildSettings.settings?.serverCompatabilityVersion;
        ServerSettingsData.GameMode = "Standard";
        ServerSettingsData.Map = map;
        ServerSettingsData.ServerHostPort = arguments.GetValue(_port);
        ServerSettingsData.ServerHostRegion = arguments.GetValue(_region);
        ServerSettingsData.ServerHostName = arguments.GetValue(_name)!;
        ServerSettingsData.ServerHostV4 = arguments.GetValue(_address) ?? "";
        ServerSettingsData.ServerHostV6 = arguments.GetValue(_address6) ?? "";
        ServerSettingsData.Private = arguments.GetValue(_private);
        ServerSettingsData.ServerRestartTimeUTC = arguments.GetValue(_restartHour);
        ServerSettingsData.LogFilePath = arguments.GetValue(_log)?.FullName;
        return null;
    }

    private static void EndWithInput()
    {
        using var input = Console.OpenStandardInput();
        // What arrives is thrown away. ReadByte blocks until there is input and gives -1 once the
        // other end of the pipe is closed, which the system also does when the process holding it
        // dies.
        while (input.ReadByte() >= 0) { }
        // Posted, because this thread is not the one that runs the frames.
        MainThread.Post(Leave);
    }

    private static void Leave()
    {
        // Deregisters before quitting, because Quit ends the frame loop.
        BackendServerAPI.DeregisterServer();
        Device.Quit();
    }
}
