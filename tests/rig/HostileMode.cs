using System.Diagnostics;

namespace Rig;

/// <summary>
/// Floods the server in several ways while two honest players drive, and checks that they notice nothing. Then it stops the players and
/// the server for some seconds, after which everybody must still be there.
/// </summary>
internal sealed class HostileMode(Settings settings, FramePacer pace, List<PlayerProcess> players)
{
    /// <summary>On this port a host admits everybody without a ticket.</summary>
    public const int hostPort = 7777;

    private const int floodSeconds = 12;
    private const int restSeconds = 11; // until the library has forgotten the last flood's peers
    private const int stopSeconds = 4;
    private const int newcomers = 40;
    private const double newcomersPerSecond = 5; // all from one address
    private const int newcomerPatience = 6;
    private const int leastAdmitted = 38;
    private const double slowestFrameRate = 28; // a dedicated server runs 30
    private const int maxMemoryMB = 64;
    private const int maxLogBytes = 1_000_000;

    private static long _logBytes;

    private readonly List<NetworkTransportConnection> _honest = [.. NetworkTransportManager.instance.serverConnections];
    private double _longestFrame;
    private long _mostMemory;
    private bool _isRight = true;

    public static void HearLog(string text, string stackTrace) => _logBytes += text.Length + stackTrace.Length;

    public bool Run()
    {
        Console.WriteLine(
            $"  {"flood", -24}{"frames/s", 10}{"longest", 12}{"memory", 12}{"log", 12}{"lost inputs", 14}{"lost players", 14}"
        );
        Measure("none", () => RunFrames(floodSeconds));
        string[] tickets = settings.hosted == 0 ? [Attack.wrongTickets, Attack.silentStrangers] : []; // a host asks for none
        foreach (
            string flood in (string[])
                [Attack.requests, Attack.wrongKeys, Attack.noText, Attack.forgedAddresses, Attack.deafPeers, .. tickets]
        )
        {
            var attack = Attack.Start(flood, NetworkTransportManager.instance.localPort);
            Measure(flood, () => RunFrames(floodSeconds));
            if (tickets.Contains(flood))
                AdmitNewcomers();
            Attack.End(attack);
            RunFrames(restSeconds);
        }
        Stop("players", players.ConvertAll(static player => player.id));
        Stop("server", [Environment.ProcessId]);
        return _isRight;
    }

    private void Measure(string name, Action run)
    {
        GC.Collect();
        long memory = Environment.WorkingSet,
            log = _logBytes;
        int frame = Time.frame;
        _longestFrame = 0;
        _mostMemory = memory;
        foreach (var player in players)
            player.BeginCounting();
        var watch = Stopwatch.StartNew();
        run();
        double frameRate = (Time.frame - frame) / watch.Elapsed.TotalSeconds;
        int lostInputs = players.Sum(static player => player.EndCounting().droppedInputs);
        _mostMemory = Math.Max(_mostMemory, Environment.WorkingSet);
        long growth = (_mostMemory - memory) >> 20;
        log = _logBytes - log;
        int lost = CountLostPlayers();
        Console.WriteLine(
            $"  {name, -24}{frameRate, 10:F1}{_longestFrame * 1000, 9:F0} ms{growth, 9} MB{log / 1000, 9} KB{lostInputs, 14}{lost, 14}"
        );
        _isRight &= frameRate > slowestFrameRate && growth < maxMemoryMB && log < maxLogBytes && lostInputs == 0 && lost == 0;
    }

    private void RunFrames(double seconds)
    {
        for (var watch = Stopwatch.StartNew(); watch.Elapsed.TotalSeconds < seconds; )
            RunFrame();
    }

    private void RunFrame()
    {
        double passed = pace.WaitForFrame(Device.frameRate);
        double start = Time.realtime;
        Frame.Run(passed);
        _longestFrame = Math.Max(_longestFrame, Time.realtime - start);
        if (Time.frame % Device.frameRate == 0)
            _mostMemory = Math.Max(_mostMemory, Environment.WorkingSet);
    }

    private void AdmitNewcomers()
    {
        using var relay = new Tests.Relay(NetworkTransportManager.instance.localPort)
        {
            delay = settings.delay * 0.001,
            jitter = settings.jitter * 0.001,
        };
        string key = Attack.ReadKey();
        var waiting = new List<(Newcomer newcomer, double arrival)>();
        int arrived = 0,
            admitted = 0;
        for (double start = Time.realtime, last = start; arrived < newcomers || waiting.Count > 0; last = Time.realtime)
        {
            if (arrived < newcomers && Time.realtime - start > arrived / newcomersPerSecond)
            {
                waiting.Add((new(relay.port, key), Time.realtime));
                arrived++;
            }
            RunFrame();
            Tests.Relay.StepAll(Time.realtime - last);
            foreach (var (newcomer, arrival) in waiting.ToArray())
            {
                newcomer.RunFrame();
                if (!newcomer.isAdmitted && Time.realtime - arrival < newcomerPatience)
                    continue;
                admitted += newcomer.isAdmitted ? 1 : 0;
                newcomer.Leave();
                waiting.RemoveAll(one => one.newcomer == newcomer);
            }
        }
        Console.WriteLine($"    {admitted} of {newcomers} newcomers are admitted meanwhile");
        _isRight &= admitted >= leastAdmitted;
    }

    /// <summary>Suspends processes, as when a computer is busy with something else.</summary>
    private void Stop(string name, List<int> processes)
    {
        string ids = string.Join(' ', processes);
        using var shell = Process.Start("sh", ["-c", $"kill -STOP {ids}; sleep {stopSeconds}; kill -CONT {ids}"]);
        RunFrames(2 * stopSeconds);
        int lost = CountLostPlayers();
        Console.WriteLine($"  {lost} players are lost after the {name} stopped for {stopSeconds} s");
        _isRight &= lost == 0;
    }

    private int CountLostPlayers() => _honest.Count(static player => !NetworkTransportManager.instance.serverConnections.Contains(player));
}
