using System.Diagnostics;
using Desktop;
using Engine;

namespace Bench;

/// <summary>Measures whole frames in a real window: a match as its host sees it, and the art guide's battle scene.</summary>
internal static class DrawBench
{
    private const int warmUp = 40;
    private const int frames = 300;
    private const int playedBefore = 3600;
    private const int drawnBefore = 30; // a minute of play fills the pools; only every 30th frame of it is drawn
    private const int thereAndBack = 600;
    private const double step = 1 / 60.0;

    public static void Run() =>
        InWindow(static window =>
        {
            MeasureFight(window);
            MeasureBattle(window);
        });

    public static void RunCrowd() => InWindow(MeasureCrowd);

    public static void RunGarden() => InWindow(MeasureGarden);

    public static void InWindow(Action<Window> measure)
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") is null && OperatingSystem.IsLinux())
        {
            Console.WriteLine("  skipped: no screen");
            return;
        }
        if (!App.Play.OpenContent())
            return;
        Device.frameRate = 0;
        using var window = new Window("Skirmora");
        window.TakeInput(); // sets Input.screenSize
        measure(window);
    }

    private static void MeasureFight(Window window)
    {
        var fight = new App.Fight(window, App.Fight.usualPlace);
        fight.Gather();
        PlayAhead(window, fight.Go);
        MeasureFrames(window, "a fight of eight", fight.Go);
        Scenes.Load("");
        Frame.Run(0);
    }

    private static void MeasureCrowd(Window window)
    {
        Crowd.Gather();
        PlayAhead(window, window.RunFrame);
        MeasureFrames(window, $"{Crowd.inView} tanks in view", window.RunFrame);
        Scenes.Load("");
        Frame.Run(0);
    }

    /// <summary>The host drives to and fro through the garden, where most trees stand.</summary>
    private static void MeasureGarden(Window window)
    {
        Game.ModelPreloader.BuildForMatches(); // as the game does while it starts
        Crowd.Host();
        var drive = new SceneObject("Drive").AddComponent<GardenDrive>();
        PlayAhead(window, window.RunFrame);
        for (int i = 0; i < thereAndBack; i++)
            window.RunFrame(step); // so that every tree has shaken, and every list has its size
        MeasureFrames(window, "a drive through the garden", window.RunFrame);
        Console.WriteLine($"  driven: {drive.distance:F0} units");
        Scenes.Load("");
        Frame.Run(0);
    }

    /// <summary>Draws only some of the frames.</summary>
    public static void PlayAhead(Window window, Action<double> runFrame, int count = playedBefore)
    {
        for (int i = 1; i <= count; i++)
        {
            Platform.graphics = i % drawnBefore == 0 ? window.graphics : new Unseen();
            runFrame(step);
        }
    }

    /// <summary>A still scene of eight tanks, seven shots, an explosion, a capsule and a shield.</summary>
    private static void MeasureBattle(Window window)
    {
        Scenes.Load("Battle");
        Frame.Run(0);
        MeasureFrames(window, "the art guide's battle", window.RunFrame, Replay);
    }

    private static void MeasureFrames(Window window, string name, Action<double> runFrame, Action? nowAndThen = null)
    {
        var times = new double[frames];
        var ownTimes = new double[frames];
        var garbage = new long[frames];
        var processor = TimeSpan.Zero;
        for (int i = -warmUp; i < frames; i++)
        {
            if (i % 20 == 0)
                nowAndThen?.Invoke();
            if (i == 0)
                processor = Environment.CpuUsage.TotalTime;
            var own = Tests.ProcessorTime.milliseconds;
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            runFrame(step);
            Gl.Finish();
            if (i < 0)
                continue;
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            garbage[i] = GC.GetAllocatedBytesForCurrentThread() - bytes;
            ownTimes[i] = Tests.ProcessorTime.milliseconds - own;
        }
        processor = Environment.CpuUsage.TotalTime - processor;
        Array.Sort(times);
        Console.WriteLine(
            $"  {name}: median {times[frames / 2]:F1} ms, best {times[0]:F1}, 99 % {times[frames * 99 / 100]:F1}; "
                + $"{ownTimes.Average():F1} ms of the main thread, {processor.TotalMilliseconds / frames:F1} of all; "
                + $"{garbage.Average():F0} bytes a frame, from {garbage.Count(static bytes => bytes > 0)} of {frames} frames; "
                + $"{window.graphics.draws} draws, {window.graphics.triangles} triangles"
        );
    }

    /// <summary>Restarts the particle effects.</summary>
    private static void Replay()
    {
        var systems = new List<ParticleSystem>();
        Scenes.FindAll(systems);
        foreach (var system in systems)
            system.Play();
    }

    private sealed class Unseen : IGraphics
    {
        public void DrawFrame() { }

        public void PrepareShaders() { }
    }
}
