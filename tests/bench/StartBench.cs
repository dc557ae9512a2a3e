using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Bench;

/// <summary>
/// Measures startup: runs the real program several times, each as a new process played by a <see cref="StartupPlayer"/>, and prints
/// the median time of each station. First players host a match; then each has a new computer, without settings or a backend, and
/// plays on the server that the game starts. Needs a screen.
/// </summary>
internal static class StartBench
{
    private const int starts = 5;
    private const string profile = "StartBench";

    private readonly record struct Station(string name, double seconds, double longestFrameMS, double workMS);

    public static void Run()
    {
        var script = Path.GetTempFileName();
        File.WriteAllText(script, "wait 60"); // replaces the devices, and ends the program if the player gets stuck
        Console.WriteLine("  Host");
        Print(Enumerable.Range(0, starts).SelectMany(_ => Start(script, "H")).ToList());
        Console.WriteLine("  Play");
        Print(Enumerable.Range(0, starts).SelectMany(_ => StartOnNewComputer(script)).ToList());
        File.Delete(script);
    }

    private static void Print(List<Station> stations)
    {
        Console.WriteLine($"  {"", -20}{"since the start", 16}{"slowest", 10}{"longest frame", 16}{"most work in one", 19}");
        foreach (var same in stations.GroupBy(static station => station.name))
            Console.WriteLine(
                $"  {same.Key, -20}{GetMiddle(same, static one => one.seconds), 14:F2} s{same.Max(static one => one.seconds), 8:F2} s"
                    + $"{GetMiddle(same, static one => one.longestFrameMS), 13:F0} ms{GetMiddle(same, static one => one.workMS), 16:F0} ms"
            );
    }

    private static List<Station> StartOnNewComputer(string script)
    {
        var home = Directory.CreateTempSubdirectory("newcomer").FullName;
        using var socket = new TcpListener(IPAddress.Loopback, 0);
        socket.Start();
        var address = socket.LocalEndpoint.ToString()!;
        socket.Stop();
        var stations = Start(script, "Enter", home, "--backend", address, "--data", Path.Combine(home, "backend"));
        Task.Delay(4000).Wait(); // until the backend has ended
        Directory.Delete(home, recursive: true);
        return stations;
    }

    private static List<Station> Start(string script, string key, string? home = null, params string[] arguments)
    {
        var program = new ProcessStartInfo(
            Path.Combine(AppContext.BaseDirectory, "skirmora"),
            ["--profile", profile, "--script", script, .. arguments]
        )
        {
            RedirectStandardOutput = true,
            Environment = { ["DOTNET_STARTUP_HOOKS"] = typeof(StartupHook).Assembly.Location, [StartupPlayer.keyVariable] = key },
        };
        if (home != null)
            program.Environment["XDG_CONFIG_HOME"] = home;
        var watch = Stopwatch.StartNew();
        using var process = Process.Start(program)!;
        var stations = new List<Station>();
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.Split('\t') is [var name, var longest, var work])
                stations.Add(new(name, watch.Elapsed.TotalSeconds, double.Parse(longest), double.Parse(work)));
        process.WaitForExit();
        if (process.ExitCode != StartupPlayer.arrived)
            throw new InvalidOperationException($"The newcomer got no further than: {stations.LastOrDefault().name}");
        return stations;
    }

    private static double GetMiddle(IEnumerable<Station> stations, Func<Station, double> value) =>
        stations.Select(value).Order().ElementAt(starts / 2);
}
