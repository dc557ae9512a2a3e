namespace Utilities;

/// <summary>Counts frames over intervals of real time.</summary>
public sealed class FramerateMeasurer(float updateInterval)
{
    /// <summary>Milliseconds a frame in the last interval.</summary>
    public float msec { get; set; }

    /// <summary>Frames of the last interval by its planned length.</summary>
    public float fps { get; set; }

    private double _lastUpdateTime = Time.realtime;
    private int _frames;

    /// <summary>Once a frame. True when there are new figures.</summary>
    public bool Update() => Update(Time.realtime);

    internal bool Update(double now)
    {
        _frames++;
        double elapsed = now - _lastUpdateTime;
        if (elapsed <= updateInterval)
            return false;
        msec = (float)(elapsed / _frames * 1000);
        fps = _frames / updateInterval;
        _lastUpdateTime = now;
        _frames = 0;
        return true;
    }
}
