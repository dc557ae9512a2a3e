using System.Diagnostics;
using System.Numerics;
using System.Reflection;
using Desktop;
using Engine;

namespace Bench;

/// <summary>Whole frames in a real window, if only on a virtual screen: the art guide's battle, and a crowded corner of the arena.</summary>
internal static class DrawBench
{
    private const int warmUp = 40, frames = 200, fightersArrive = 600;
    private const double step = 1 / 60.0;

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") is null && OperatingSystem.IsLinux()) { Console.WriteLine("  skipped: no screen"); return; }
        Resources.Open(ContentFolder.path, Assembly.Load("Game"));
        Device.frameRate = 0;
        using var window = new Window("Skirmora");
        MeasureFight(window);
        MeasureCrowd(window);
        // Eight tanks, seven shots, a blast, a capsule and a shield.
        Measure(window, "Battle", static () => { });
        if (Resources.ListScenes().Exists(static path => path.EndsWith("/Map_02", StringComparison.Ordinal))) Measure(window, "Map_02", static () => LookAt(-48, -43));
    }

    private static void MeasureFight(Window window)
    {
        var fight = new App.Fight(window, []);
        fight.Gather();
        for (int i = 0; i < fightersArrive; i++) fight.Go(step);
        MeasureFrames(window, "a fight of eight", fight.Go);
        Scenes.Load("");
        Frame.Run(0);
    }

    private static void MeasureCrowd(Window window)
    {
        HudBench.Gather(warmUp);
        LookAt(0.5f, 0);
        MeasureFrames(window, "40 tanks in view", window.RunFrame);
        Scenes.Load("");
        Frame.Run(0);
    }

    private static void Measure(Window window, string scene, Action prepare)
    {
        Scenes.Load(scene);
        Frame.Run(0);
        prepare();
        MeasureFrames(window, scene, window.RunFrame);
    }

    private static void MeasureFrames(Window window, string name, Action<double> runFrame)
    {
        var times = new double[frames];
        long allocated = 0;
        var processor = TimeSpan.Zero;
        for (int i = -warmUp; i < frames; i++)
        {
            if (i % 20 == 0) Replay();
            if (i == 0) processor = Environment.CpuUsage.TotalTime;
            long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            runFrame(step);
            Gl.Finish();
            if (i < 0) continue;
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
        }
        processor = Environment.CpuUsage.TotalTime - processor;
        Array.Sort(times);
        Console.WriteLine($"  {name}: median {times[frames / 2]:F1} ms, best {times[0]:F1}, 99 % {times[frames * 99 / 100]:F1}; {processor.TotalMilliseconds / frames:F1} ms of all processors; {allocated / frames} bytes; {window.graphics.draws} draws, {window.graphics.triangles} triangles");
    }

    private static void LookAt(float x, float y)
    {
        var camera = new SceneObject("Eye").AddComponent<Camera>();
        camera.depth = 1;
        camera.transform.localEuler = new(-20, 0, 0);
        camera.transform.position = new Vector3(x, y, 0) - camera.transform.forward * 30.3f;
    }

    /// <summary>Keeps the blast going.</summary>
    private static void Replay()
    {
        var systems = new List<ParticleSystem>();
        Scenes.FindAll(systems);
        foreach (var system in systems) system.Play();
    }
}
