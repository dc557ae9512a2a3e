using System.Diagnostics;
using System.Globalization;
using System.Reflection;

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
    private const int longestAnswerMS = 20000;
    private const int relaysPerSecond = 500;

    private readonly Process _process;

    public PlayerProcess(Settings settings, int port, int first, int count)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!, [command, .. settings.Write(), $"{port}", $"{first}", $"{count}"])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        start.Environment["DOTNET_TieredPGO"] = "0"; // each player's copy is compiled again, and profiling would cost too much
        _process = Process.Start(start)!;
    }

    public int id => _process.Id;

    public void BeginCounting() => _process.StandardInput.WriteLine(begin);

    public Counts EndCounting()
    {
        _process.StandardInput.WriteLine(end);
        var answer = _process.StandardOutput.ReadLineAsync();
        if (!answer.Wait(longestAnswerMS) || answer.Result is not { } line)
            return new(0, 0, 0, 0, errors: 1);
        int[] numbers = [.. line.Split(' ').Select(static number => int.Parse(number, CultureInfo.InvariantCulture))];
        return new(numbers[0], numbers[1], numbers[2], numbers[3], numbers[4]);
    }

    public void End()
    {
        _process.StandardInput.Close();
        if (!_process.WaitForExit(longestAnswerMS))
            _process.Kill();
    }

    // The rest runs in the child process.

    private static readonly Queue<string?> _lines = [];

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
        new Thread(ReadLines) { IsBackground = true }.Start();
        new Thread(Relay) { IsBackground = true }.Start();
        var players = new List<PlayerCopy>();
        var pace = new FramePacer();
        var frames = 0;
        var processorTime = Environment.CpuUsage.TotalTime;
        while (true)
        {
            double seconds = pace.WaitForFrame(settings.frames);
            frames++;
            if (players.Count < count)
                players.Add(new(relay.port, first + players.Count, settings));
            foreach (var player in players)
                player.runFrame(seconds);
            if (!TryTakeLine(out var line))
                continue;
            if (line == null)
                return 0;
            if (line == end)
                Console.WriteLine(
                    $"{frames} {(Environment.CpuUsage.TotalTime - processorTime).TotalMilliseconds:F0} {string.Join(' ', Enumerable.Range(0, 3).Select(kind => players.Sum(player => player.count()[kind])))}"
                );
            foreach (var player in players)
                player.resetCounts();
            frames = 0;
            processorTime = Environment.CpuUsage.TotalTime;
        }
    }

    /// <summary>Runs on its own thread, so that the relay goes on while a player loads the arena.</summary>
    private static void Relay()
    {
        var pace = new FramePacer();
        while (true)
            Tests.Relay.StepAll(pace.WaitForFrame(relaysPerSecond));
    }

    /// <summary>Queues the server's commands; null at the end, when the server is gone.</summary>
    private static void ReadLines()
    {
        string? line;
        do
        {
            line = Console.ReadLine();
            lock (_lines)
                _lines.Enqueue(line);
        } while (line != null);
    }

    private static bool TryTakeLine(out string? line)
    {
        lock (_lines)
            return _lines.TryDequeue(out line);
    }

    /// <summary>A player in its own copy of the game.</summary>
    private sealed class PlayerCopy
    {
        public readonly Action<double> runFrame;
        public readonly Func<int[]> count;
        public readonly Action resetCounts;

        public PlayerCopy(int port, int number, Settings settings)
        {
            var type = new Tests.PeerLoadContext($"player {number}")
                .LoadFromAssemblyName(Assembly.GetExecutingAssembly().GetName())
                .GetType(typeof(Player).FullName!)!;
            type.GetMethod(nameof(Player.Join))!
                .CreateDelegate<Action<int, int, int, bool>>()(port, number, settings.backend, settings.needsTickets);
            runFrame = type.GetMethod(nameof(Player.RunFrame))!.CreateDelegate<Action<double>>();
            count = type.GetMethod(nameof(Player.Count))!.CreateDelegate<Func<int[]>>();
            resetCounts = type.GetMethod(nameof(Player.ResetCounts))!.CreateDelegate<Action>();
        }
    }
}
