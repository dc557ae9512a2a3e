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

    private readonly string _folder = Directory.CreateTempSubdirectory("rig").FullName;
    private readonly Process _process;

    public RealBackend()
    {
        string[] arguments = ["backend", "--no-server", "--data", _folder, "--port", $"{port}"];
        _process = Process.Start(
            new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "skirmora"), arguments) { RedirectStandardOutput = true }
        )!;
        _process.StandardOutput.ReadLine(); // it runs
    }

    /// <summary>Registers this process as a game server, with the match variables of the backend.</summary>
    public void Register()
    {
        ServerSettingsData.TitleSecretKey = File.ReadAllText(Path.Combine(_folder, "server.key"));
        ServerSettingsData.GameBuildVersion = BuildSettings.settings!.serverCompatabilityVersion;
        ServerSettingsData.GameMode = "Standard";
        ServerSettingsData.Map = Match.arena;
        BackendPlayFabServer.connection = Connect(port);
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

    public void Dispose()
    {
        _process.Kill();
        _process.WaitForExit();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>For a player: logs in with a new account, and gets a ticket for the only server.</summary>
    public static void GetTicket(int port, Action<string> onTicket)
    {
        BackendClientAPI.connection = Connect(port);
        BackendClientAPI.LogInWithDeviceId(
            createAccount: true,
            _ =>
                BackendClientAPI.GetAvailableGamesList(listing =>
                    BackendClientAPI.JoinMatch(listing!.games[0].lobbyId, place => onTicket(place.serverTicket), getServerAddress: false)
                )
        );
    }

    private static HttpBackendConnection Connect(int port) => new(new($"http://127.0.0.1:{port}"));

    private static int FindFreePort()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return ((IPEndPoint)listener.LocalEndpoint).Port;
    }
}
