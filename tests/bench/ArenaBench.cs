/*
 * Times a load of the arena without a window, then, where there is a screen, loads it again in a
 * window and times frames drawn along a fixed camera path. Each run flies the same path, so
 * results can be compared.
 */
using System.Diagnostics;
using System.Numerics;
using App;
using Desktop;
using Engine;

namespace Bench;

/// <summary>Measures loading the first arena, and rendering it from the battle camera while that flies over the whole board.</summary>
internal static class ArenaBench
{
    private const int warmUp = 40;
    private const int frames = 200;
    private const double step = 1 / 60.0;

    public static void Run()
    {
        Play.OpenContent();
        long start = Stopwatch.GetTimestamp();
        Scenes.Load("Map_02");
        // The first frame belongs to the measured load.
        Frame.Run(step);
        Console.WriteLine($"  load: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:F0} ms");
        if (Environment.GetEnvironmentVariable("DISPLAY") is null && OperatingSystem.IsLinux())
            return;

        Frame.Reset();
        Device.frameRate = 0;
        using var window = new Window("Skirmora");
        Play.OpenContent();
        Scenes.Load("Map_02");
        window.RunFrame(step);
        Stage.RemoveMatchScreens();
        var eye = new SceneObject("Eye").AddComponent<Camera>();
        eye.transform.localRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, float.DegreesToRadians(-20));
        var times = new double[frames];
        long allocated = 0,
            draws = 0,
            triangles = 0;
        // Negative numbers are the warm-up: 40 frames fly the path but are not recorded.
        for (int i = -warmUp; i < frames; i++)
        {
            // The two swings take about 126 and 203 frames, so the path does not simply retrace
            // one ellipse.
            var over = new Vector3(70 * MathF.Sin(i * 0.05f), 55 * MathF.Cos(i * 0.031f), 0);
            // Steps back along the line of sight, which keeps the chosen point in the centre of
            // the view.
            eye.transform.position = over - eye.transform.forward * 30.3f;
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            start = Stopwatch.GetTimestamp();
            window.RunFrame(step);
            // Waits for the graphics card, so that the time includes the drawing and not just the
            // issuing of commands.
            Gl.Finish();
            if (i < 0)
                continue;
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            allocated = allocated + GC.GetAllocatedBytesForCurrentThread() - bytes;
            draws = draws + window.graphics.draws;
            triangles = triangles + window.graphics.triangles;
        }
        Array.Sort(times);
        // With 200 sorted times, the median is entry 100 and the 95 % value entry 190.
        Console.WriteLine(
            $"  frame: median {times[frames / 2]:F1} ms, best {times[0]:F1}, 95 % {times[frames * 95 / 100]:F1}; {allocated / frames} bytes; {draws / frames} draws, {triangles / frames} triangles"
        );
    }
}
