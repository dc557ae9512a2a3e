using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using BackendPlatform.Client;
using BackendPlatform.Server;
using BackendPlatform.Server.Internal;
using BackendPlatform.Service;

namespace Rig;

/// <summary>A backend in a process of its own, at which players log in and get their tickets.</summary>
internal sealed class RealBackend : IDisposable
{
    public readonly int port = FindFreePort();

    /// <summary>Hears what the game server asks of the backend.</summary>
    public readonly RewardCheck rewards;

    private readonly string _folder = Directory.CreateTempSubdirectory("rig").FullName;
    private readonly Process _process;
    private int _errors;

    public RealBackend()
    {
        string[] arguments = ["backend", "--no-server", "--data", _folder, "--port", $"{port}"];
        _process = Process.Start(
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "skirmora"), arguments)
            {
                RedirectStandardOutput = true,
                RedirectStandardError = true,
            }
        )!;
        _process.StandardOutput.ReadLine(); // it runs
        _process.ErrorDataReceived += (_, line) => Hear(line.Data);
        _process.BeginErrorReadLine();
        rewards = new(Connect(port));
    }

    public string databaseFile => Path.Combine(_folder, "players.db");
    public int errors => _errors;

    public TimeSpan processorTime
    {
        get
        {
            _process.Refresh();
            return _process.TotalProcessorTime;
        }
    }

    public long workingSet
    {
        get
        {
            _process.Refresh();
            return _process.WorkingSet64;
        }
    }

    /// <summary>Its warnings and errors.</summary>
    private void Hear(string? line)
    {
        if (string.IsNullOrEmpty(line))
            return;
        Console.WriteLine("backend: " + line);
        if (line.StartsWith(nameof(LogLevel.Error), StringComparison.Ordinal))
            _errors++;
    }

    /// <summary>Registers this process as a game server, with the match variables of the backend.</summary>
    public void Register()
    {
        ServerSettingsData.TitleSecretKey = File.ReadAllText(Path.Combine(_folder, "server.key"));
        ServerSettingsData.GameBuildVersion = BuildSettings.settings!.serverCompatabilityVersion;
        ServerSettingsData.GameMode = "Standard";
        ServerSettingsData.Map = Match.arena;
        BackendPlayFabServer.connection = rewards;
        BackendServerAPI.answerer = BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabServer>.instance;
        bool isRegistered = false;
        BackendServerAPI.StartServer(_ =>
            BackendServerAPI.GetTitleData(data =>
            {
                SkirmoraServerVars.InitializeServerVars(data);
                isRegistered = true;
            })
        );
        for (var pacer = new FramePacer(); !isRegistered; )
            Frame.Run(pacer.WaitForFrame(Device.frameRate));
    }

    public void End()
    {
        _process.Kill();
        _process.WaitForExit();
    }

    public void Dispose()
    {
        End();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>For a player who is logged in: a ticket for the only server, or an empty text while there is no place.</summary>
    public static void AskForTicket(Action<string> onAnswer) =>
        BackendClientAPI.GetAvailableGamesList(listing =>
        {
            if (listing?.games is [var game, ..])
                BackendClientAPI.JoinMatch(game.lobbyId, place => onAnswer(place.serverTicket), getServerAddress: false);
            else
                onAnswer("");
        });

    public static HttpBackendConnection Connect(int port) => new(new($"http://127.0.0.1:{port}"));

    private static int FindFreePort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
