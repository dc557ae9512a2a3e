using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using BackendPlatform.Service;

namespace Rig;

/// <summary>The sums of a process's players for one measurement.</summary>
internal readonly record struct Counts(int frames, int processorMS, int corrections, int droppedInputs, int errors);

/// <summary>
/// A child process with some of the players, behind a relay that simulates latency and packet loss. The server sends it commands,
/// a line each, and it exits when the server is gone.
/// </summary>
internal sealed class PlayerProcess
{
    public const string command = "players";

    private const string begin = "begin";
    private const string end = "end";
    private const string leave = "leave";
    private const string stayAway = "stay away";
    private const int longestAnswerMS = 20000;
    private const int relaysPerSecond = 500;
    private const int relaysPerSecondForLong = 100; // others use the machine, too
    private const int checksPerSecond = 4;
    private const double longestPause = 1; // seconds; players are lost after 10

    /// <summary>A player with an account has left a match.</summary>
    public event Action<AccountReport>? onReport;

    private readonly Process _process;
    private readonly BlockingCollection<string> _answers = [];

    public PlayerProcess(Settings settings, int port, int first, int count)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [command, .. settings.Write(), $"{port}", $"{first}", $"{count}"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        start.Environment["DOTNET_TieredPGO"] = "0"; // each player's copy is compiled again, and profiling would cost too much
        _process = Process.Start(start)!;
        _process.OutputDataReceived += (_, line) => Hear(line.Data);
        _process.BeginOutputReadLine();
    }

    private void Hear(string? line)
    {
        if (line == null)
            return;
        if (ServiceJson.Read<AccountReport>(line) is { } report)
            Events.Raise(onReport, report);
        else
            _answers.Add(line);
    }

    public int id => _process.Id;

    public void BeginCounting() => _process.StandardInput.WriteLine(begin);

    public Counts EndCounting()
    {
        _process.StandardInput.WriteLine(end);
        if (!_answers.TryTake(out var line, longestAnswerMS))
            return new(0, 0, 0, 0, errors: 1);
        int[] numbers = [.. line.Split(' ').Select(static number => int.Parse(number, CultureInfo.InvariantCulture))];
        return new(numbers[0], numbers[1], numbers[2], numbers[3], numbers[4]);
    }

    /// <summary>One of the players with accounts leaves, and comes back.</summary>
    public void LetOneLeave() => _process.StandardInput.WriteLine(leave);

    /// <summary>All players with accounts leave for good.</summary>
    public void LetAllLeave() => _process.StandardInput.WriteLine(stayAway);

    public void End()
    {
        _process.StandardInput.Close();
        if (!_process.WaitForExit(longestAnswerMS))
            _process.Kill();
    }

    // The rest runs in the child process.

    public static int Run(string[] arguments)
    {
        var settings = Settings.Read(arguments[..^3]);
        int[] numbers = [.. arguments[^3..].Select(static number => int.Parse(number, CultureInfo.InvariantCulture))];
        var port = numbers[0];
        var first = numbers[1];
        var count = numbers[2];
        using var relay = new Tests.Relay(port, seed: (ulong)first + 1)
        {
            delay = settings.delay * 0.001,
            jitter = settings.jitter * 0.001,
            loss = settings.loss * 0.01f,
        };
        new Thread(() => Relay(first, settings.change > 0 ? relaysPerSecondForLong : relaysPerSecond)) { IsBackground = true }.Start();
        var commands = new BlockingCollection<string?>();
        new Thread(() => ReadLines(commands)) { IsBackground = true }.Start();
        var players = new List<PlayerCopy>();
        var processorTime = Environment.CpuUsage.TotalTime;
        while (true)
        {
            // One after the other: while a copy of the game is compiled, the others have little processor time.
            if (players.Count < count && players.TrueForAll(static player => player.isPlaying))
                players.Add(new(relay.port, first + players.Count, settings));
            if (!commands.TryTake(out var command, 1000 / checksPerSecond))
                continue;
            switch (command)
            {
                case null:
                    return 0;
                case leave:
                    if (players.FindAll(static player => player.isPlaying) is { Count: > 0 } playing)
                        playing[Random.Range(0, playing.Count)].Leave(forGood: false);
                    break;
                case stayAway:
                    players.ForEach(static player => player.Leave(forGood: true));
                    break;
                case end:
                    int passed = (int)(Environment.CpuUsage.TotalTime - processorTime).TotalMilliseconds;
                    var counts = players.ConvertAll(static player => player.Count());
                    int[] sums = [.. Enumerable.Range(0, 4).Select(kind => counts.Sum(count => count[kind]))];
                    Console.WriteLine($"{sums[0]} {passed} {sums[1]} {sums[2]} {sums[3]}");
                    break;
                case begin:
                    players.ForEach(static player => player.ResetCounts());
                    processorTime = Environment.CpuUsage.TotalTime;
                    break;
            }
        }
    }

    private static void Relay(int firstPlayer, int timesPerSecond)
    {
        var collecting = TimeSpan.Zero;
        for (var pace = new FramePacer(); ; )
        {
            double passed = pace.WaitForFrame(timesPerSecond);
            Tests.Relay.StepAll(passed);
            var collected = GC.GetTotalPauseDuration();
            if (passed > longestPause)
                Console.Error.WriteLine(
                    $"Players from number {firstPlayer} on stood still for {passed:F1} s, of it {(collected - collecting).TotalSeconds:F1} s for garbage collection"
                );
            collecting = collected;
        }
    }

    /// <summary>Queues the server's commands; null at the end, when the server is gone.</summary>
    private static void ReadLines(BlockingCollection<string?> commands)
    {
        string? line;
        do
        {
            line = Console.ReadLine();
            commands.Add(line);
        } while (line != null);
    }
}
