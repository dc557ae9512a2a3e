using System.Diagnostics;

namespace Rig;

/// <summary>Limits a loop to a frame rate.</summary>
internal sealed class FramePacer(int framesPerSecond)
{
    private readonly ManualResetEvent _never = new(false);
    private long _last = Stopwatch.GetTimestamp();
    private double _behind;

    /// <summary>Waits for the next frame and returns the seconds since the last one.</summary>
    public double WaitForFrame()
    {
        // A late frame runs at once, but missed frames are not made up for.
        while (Stopwatch.GetElapsedTime(_last).TotalSeconds + _behind is var passed && passed < 1.0 / framesPerSecond)
            _never.WaitOne(Math.Max(1, (int)((1.0 / framesPerSecond - passed) * 1000)));
        double seconds = Stopwatch.GetElapsedTime(_last).TotalSeconds;
        _last = Stopwatch.GetTimestamp();
        _behind = Math.Min(_behind + seconds - 1.0 / framesPerSecond, 1.0 / framesPerSecond);
        return seconds;
    }
}
