using System.Diagnostics;

namespace Engine;

/// <summary>Limits a loop without a window to a frame rate.</summary>
public sealed class FramePacer
{
    private readonly ManualResetEvent _never = new(false);
    private long _last = Stopwatch.GetTimestamp();
    private double _behind;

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
}
