using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Limits a loop without a window to a frame rate.</summary>
public sealed partial class FramePacer
{
    private readonly ManualResetEvent _never = new(false);
    private long _last = Stopwatch.GetTimestamp();
    private double _behind;

    public FramePacer()
    {
        // Otherwise Windows wakes a waiting thread only every 15.6 ms, and frames would take 31 and 47 ms in turn.
        if (OperatingSystem.IsWindows())
            SetTimerResolution(milliseconds: 1);
    }

    /// <summary>Waits for the next frame and returns the seconds since the last one.</summary>
    public double WaitForFrame(int framesPerSecond)
    {
        double interval = 1.0 / framesPerSecond;
        // A late frame runs at once, but missed frames are not made up for.
        while (Stopwatch.GetElapsedTime(_last).TotalSeconds + _behind is var passed && passed < interval)
            _never.WaitOne(Math.Max(1, (int)((interval - passed) * 1000)));
        double seconds = Stopwatch.GetElapsedTime(_last).TotalSeconds;
        _last = Stopwatch.GetTimestamp();
        _behind = Math.Min(_behind + seconds - interval, interval);
        return seconds;
    }

    [LibraryImport("winmm", EntryPoint = "timeBeginPeriod")]
    private static partial uint SetTimerResolution(uint milliseconds);
}
