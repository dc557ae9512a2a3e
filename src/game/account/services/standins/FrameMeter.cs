namespace Game;

/// <summary>Measures the length of each frame, from its creation until its end time. Counts lengths instead of storing them.</summary>
public sealed class FrameMeter : Component
{
    /// <summary>In unscaled time.</summary>
    [NonSerialized]
    public double endTime = double.PositiveInfinity;

    [NonSerialized]
    public Action? onEndReached;

    public int frames { get; private set; }
    public double longestMS { get; private set; }

    /// <summary>Of all threads, as of the last garbage collector's allocation context: exact to some kilobytes.</summary>
    public long allocatedBytes => GC.GetTotalAllocatedBytes() - _allocatedBefore;

    private const int countsPerMS = 10;
    private const int longestCountedMS = 1000;

    private readonly int[] _counts = new int[longestCountedMS * countsPerMS + 1]; // the last one is of all longer frames
    private readonly long _allocatedBefore = GC.GetTotalAllocatedBytes();
    private double _lastFrame = Time.realtime;

    protected override void OnUpdate()
    {
        double now = Time.realtime;
        Add((now - _lastFrame) * 1000);
        _lastFrame = now;
        if (Time.unscaledTime >= endTime)
            onEndReached?.Invoke();
    }

    internal void Add(double milliseconds)
    {
        frames++;
        longestMS = Math.Max(longestMS, milliseconds);
        _counts[(int)Math.Min(milliseconds * countsPerMS, _counts.Length - 1)]++;
    }

    /// <summary>The length in milliseconds that this share of the frames does not exceed, to 0.1 ms; 0 without frames.</summary>
    public double GetPercentile(double share)
    {
        int left = (int)Math.Ceiling(frames * share);
        for (int i = 0; i < _counts.Length && left > 0; i++)
        {
            left -= _counts[i];
            if (left <= 0)
                return Math.Min((i + 1.0) / countsPerMS, longestMS);
        }
        return 0;
    }
}
