using System.Diagnostics;

namespace Rig;

/// <summary>Floods the backend in several ways from one address, while players from another one log in, join a match and open a chest.</summary>
internal sealed class HostileBackendMode(FramePacer pace, RealBackend backend)
{
    private const int floodSeconds = 5; // until it is at its height
    private const int visitSeconds = 10;
    private const double longestWait = 2;
    private const int crowdSize = 64;
    private const double longestWaitInCrowd = 5;

    private static readonly string[][] _floods =
    [
        [],
        [BackendAttack.idleConnections],
        [BackendAttack.logins],
        [BackendAttack.tickets],
        [BackendAttack.idleConnections, BackendAttack.logins, BackendAttack.tickets],
    ];

    private readonly string _key = Attack.ReadKey();

    public bool Run()
    {
        Console.WriteLine($"  {"flood", -42}{"players", 9}{"login", 10}{"join", 10}{"chest", 10}{"backend", 12}   each the longest wait");
        var crowd = ReceiveCrowd();
        RunFramesUntil(crowd);
        bool isRight = Describe("none, but all players at once", crowd.Result) < longestWaitInCrowd;
        foreach (var kinds in _floods)
        {
            var attacks = kinds.Select(kind => Attack.Start(kind, backend.port)).ToList();
            RunFramesUntil(Task.Delay(TimeSpan.FromSeconds(floodSeconds)));
            var visits = ReceiveVisitors();
            RunFramesUntil(visits);
            attacks.ForEach(Attack.End);
            isRight &= Describe(kinds is [] ? "none" : string.Join(", ", kinds), visits.Result) < longestWait;
        }
        return isRight && backend.errors == 0;
    }

    /// <summary>One after the other. Each stays until the next one has come.</summary>
    private async Task<List<Visit>> ReceiveVisitors()
    {
        var visits = new List<Visit>();
        Visitor? last = null;
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start).TotalSeconds < visitSeconds; )
        {
            var visitor = CreateVisitor();
            visits.Add(await visitor.Play());
            last?.Leave();
            last = visitor;
            if (visits[^1] == Visit.failed)
                break;
        }
        last?.Leave();
        return visits;
    }

    /// <summary>A whole school comes from one address, too.</summary>
    private async Task<List<Visit>> ReceiveCrowd()
    {
        var crowd = Enumerable.Range(0, crowdSize).Select(_ => CreateVisitor()).ToList();
        var visits = await Task.WhenAll(crowd.Select(static visitor => visitor.Play()));
        crowd.ForEach(static visitor => visitor.Leave());
        return [.. visits];
    }

    private Visitor CreateVisitor() => new(backend, NetworkTransportManager.instance.localPort, _key);

    private void RunFramesUntil(Task end)
    {
        while (!end.IsCompleted)
            Frame.Run(pace.WaitForFrame(Device.frameRate));
    }

    /// <returns>The longest wait.</returns>
    private double Describe(string flood, List<Visit> visits)
    {
        double login = visits.Max(static visit => visit.login);
        double join = visits.Max(static visit => visit.join);
        double chest = visits.Max(static visit => visit.chest);
        Console.WriteLine($"  {flood, -42}{visits.Count, 9}{login, 8:F2} s{join, 8:F2} s{chest, 8:F2} s{backend.workingSet >> 20, 9} MB");
        return Math.Max(login, Math.Max(join, chest));
    }
}
