using System.Diagnostics;
using BackendPlatform.Server;

namespace Rig;

/// <summary>Runs a match in the first arena for players in other processes, and measures the server.</summary>
internal static class Match
{
    public const string arena = "Map_02";

    private const int playersInProcess = 10;
    private const int joinSeconds = 180;
    private const int warmUpSeconds = 20;
    private const float respawnDelay = 3; // keeps most players in the fight
    private const int hostilePlaces = 64;

    private static int _hits;
    private static int _deaths;
    private static int _hostHits;
    private static int _hostDeaths;
    private static int _errors;
    private static int _levelUps;
    private static double _nextCogs;

    public static int Run(Settings settings)
    {
        Log.onMessage += HearLog;
        App.Play.OpenContent();
        BackendServerAPI.answerer = new Tests.AcceptAllBackend();
        using var backend = settings.backend > 0 ? new RealBackend() : null;
        if (backend != null)
        {
            settings.hosted = 0;
            settings.backend = backend.port; // for the players
            backend.Register();
        }
        int places = settings.hostile > 0 ? hostilePlaces : settings.players;
        SkirmoraServerVars.InitializeServerVars(places, places, respawnDelay);
        if (settings.hosted > 0)
            Host(settings);
        else
            Serve();
        PlayerTank.onTankDamagedServer += static (_, shooter) => (_hits, _hostHits) = (_hits + 1, _hostHits + (IsHost(shooter) ? 1 : 0));
        PlayerTank.onTankDestroyedServer += static (tank, _) =>
            (_deaths, _hostDeaths) = (_deaths + 1, _hostDeaths + (IsHost(tank.player) ? 1 : 0));

        PlayerTank.onTankLevelUpServer += static _ => _levelUps++;

        if (backend != null && settings.hostile > 0)
            return new HostileBackendMode(new FramePacer(), backend).Run() && _errors == 0 ? 0 : 1;
        var processes = StartPlayers(settings, NetworkTransportManager.instance.localPort, backend);
        try
        {
            TakePrecedence();
            var pace = new FramePacer();
            RunFrames(pace, joinSeconds, until: () => NetworkTransportManager.instance.serverConnections.Count == settings.players);
            Console.WriteLine(
                $"{NetworkTransportManager.instance.serverConnections.Count} of {settings.players} players have joined after {Time.unscaledTime:F0} s; "
                    + $"the {(settings.hosted > 0 ? "host" : "server")} runs {Device.frameRate} frames a second"
            );
            RunFrames(pace, warmUpSeconds);
            bool isRight =
                settings.hostile > 0 ? new HostileMode(settings, pace, processes).Run() && _errors == 0
                : backend != null && settings.change > 0 ? new EnduranceMode(settings, pace, processes, backend).Run(static () => _errors)
                : Measure(settings, pace, processes);
            return isRight ? 0 : 1;
        }
        finally
        {
            foreach (var process in processes)
                process.End();
        }
    }

    private static bool IsHost(TankPlayer.TankPlayerReference player) =>
        TankPlayerController.localPlayerController is { } user && player == user.player;

    private static void Host(Settings settings)
    {
        Player.Prepare(number: settings.players);
        Player.Enter(
            settings.needsTickets
                ? NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0)
                : NetworkTransportManagerConfiguration.GetLocalHostConfiguration()
        );
        Frame.Run(0);
    }

    private static void Serve()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        Scenes.Load(arena);
        Frame.Run(0);
    }

    private static List<PlayerProcess> StartPlayers(Settings settings, int port, RealBackend? backend)
    {
        var processes = new List<PlayerProcess>();
        for (int first = 0; first < settings.players; first += playersInProcess)
        {
            processes.Add(new(settings, port, first, Math.Min(playersInProcess, settings.players - first)));
            if (backend != null)
                processes[^1].onReport += backend.rewards.Hear;
        }
        return processes;
    }

    /// <summary>Raises the server's priority, because real players have their own machines. Child processes inherit it.</summary>
    private static void TakePrecedence()
    {
        try
        {
            Process.GetCurrentProcess().PriorityClass = ProcessPriorityClass.High;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            Console.WriteLine("The server may not take precedence over the players, so they lengthen its frames");
        }
    }

    /// <summary>Nobody looks for cogs, so they come by themselves.</summary>
    public static void GiveCogs(int cogs)
    {
        if (Time.time < _nextCogs)
            return;
        _nextCogs = Time.time + 1;
        for (int i = 0; i < TankPlayer.playerCount; i++)
            TankPlayer.GetPlayer(i).tank.GiveResources(cogs);
    }

    private static void RunFrames(FramePacer pace, double seconds, Func<bool>? until = null)
    {
        for (double end = Time.unscaledTime + seconds; Time.unscaledTime < end && until?.Invoke() != true; )
            Frame.Run(pace.WaitForFrame(Device.frameRate));
    }

    private static bool Measure(Settings settings, FramePacer pace, List<PlayerProcess> processes)
    {
        var figures = new Figures(settings);
        foreach (var process in processes)
            process.BeginCounting();
        _hits = _deaths = _hostHits = _hostDeaths = _levelUps = 0;
        figures.Begin();
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < settings.seconds; )
        {
            double seconds = pace.WaitForFrame(Device.frameRate);
            GiveCogs(settings.cogs);
            figures.BeginFrame();
            Frame.Run(seconds);
            figures.EndFrame();
        }
        figures.End();
        int left = settings.players + Math.Sign(settings.hosted) - TankPlayer.playerCount;
        var counts = processes.ConvertAll(static process => process.EndCounting());

        figures.Print();
        double minutes = settings.seconds / 60.0;
        Figures.Print(
            "hits and deaths",
            $"{_hits}, {_deaths}" + (settings.hosted > 0 ? $", of them the host's own {_hostHits}, {_hostDeaths}" : "")
        );
        Figures.Print("stars won", $"{_levelUps}");
        Figures.Print(
            "corrections for a player in a minute",
            $"{counts.Sum(static count => count.corrections) / minutes / settings.players:F2} over 0.05 unit, so no more over 0.1"
        );
        Figures.Print("inputs for which there was no room", $"{counts.Sum(static count => count.droppedInputs)}");
        Figures.Print(
            "frames a second of the players",
            $"{(double)counts.Sum(static count => count.frames) / settings.players / settings.seconds:F0}, each {(double)counts.Sum(static count => count.processorMS) / counts.Sum(static count => count.frames):F2} ms of processor time"
        );
        Figures.Print("players lost, errors", $"{left}, {_errors + counts.Sum(static count => count.errors)}");
        return left == 0 && _errors + counts.Sum(static count => count.errors) == 0;
    }

    private static void HearLog(string text, string stackTrace, LogLevel level)
    {
        HostileMode.HearLog(text, stackTrace);
        if (level == LogLevel.Info && !text.StartsWith("Peer Dropped", StringComparison.Ordinal))
            return;
        if (level == LogLevel.Error)
            _errors++;
        Console.WriteLine($"server: {level}: {text}\n{stackTrace}");
    }
}
