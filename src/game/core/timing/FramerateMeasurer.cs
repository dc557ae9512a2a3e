namespace Utilities;

/// <summary>Measures the frame rate over intervals of real time.</summary>
public sealed class FramerateMeasurer(float updateInterval)
{
    /// <summary>Average milliseconds per frame in the last interval.</summary>
    public float msec { get; set; }

    /// <summary>Frames per second in the last interval.</summary>
    public float fps { get; set; }

    private double _lastUpdateTime = Time.realtime;
    private int _frames;

    /// <summary>Call once per frame. Returns true when there are new values.</summary>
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
