using System.Diagnostics;
using Desktop;
using Engine;

namespace Bench;

/// <summary>The art guide's battle in a real window: eight tanks, seven shots, a blast, a capsule, a shield. Needs a screen, if only a virtual one.</summary>
internal static class DrawBench
{
    private const int warmUp = 40, frames = 200;
    private const double step = 1 / 60.0;

    public static void Run()
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") is null && OperatingSystem.IsLinux()) { Console.WriteLine("  skipped: no screen"); return; }
        Resources.Open(ContentFolder.path);
        Device.frameRate = 0;
        using var window = new Window("Skirmora");
        Scenes.Load("Battle");
        var systems = new List<ParticleSystem>();
        var times = new double[frames];
        long allocated = 0;
        var processor = TimeSpan.Zero;
        for (int i = -warmUp; i < frames; i++)
        {
            if (i % 20 == 0) Replay(systems);
            if (i == 0) processor = Environment.CpuUsage.TotalTime;
            long bytes = GC.GetAllocatedBytesForCurrentThread(), start = Stopwatch.GetTimestamp();
            window.RunFrame(step);
            Gl.Finish();
            if (i < 0) continue;
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            allocated += GC.GetAllocatedBytesForCurrentThread() - bytes;
        }
        processor = Environment.CpuUsage.TotalTime - processor;
        Array.Sort(times);
        Console.WriteLine($"  frame: median {times[frames / 2]:F1} ms, best {times[0]:F1}, 10 % {times[frames / 10]:F1}, 95 % {times[frames * 95 / 100]:F1}; {processor.TotalMilliseconds / frames:F1} ms of all processors; {allocated / frames} bytes; {window.graphics.draws} draws, {window.graphics.triangles} triangles");
    }

    /// <summary>Keeps the blast going.</summary>
    private static void Replay(List<ParticleSystem> systems)
    {
        systems.Clear();
        Scenes.FindAll(systems);
        foreach (var system in systems) system.Play();
    }
}
