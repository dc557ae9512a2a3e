namespace Game;

/// <summary>
/// Stands in for a performance-monitoring service: each snapshot becomes a line in a file of the profile. Nothing leaves the machine.
/// </summary>
public sealed class PerformanceFile(string folder) : IPerformanceService, IDisposable
{
    public bool snapshotRunning => _meter != null;

    private readonly EventFile _file = new(folder, "performance");
    private string _version = "";
    private string _snapshotName = "";
    private FrameMeter? _meter; // exists while a snapshot runs

    /// <summary>Also writes the snapshot that still runs.</summary>
    public void Dispose()
    {
        EndSnapshot();
        _file.Dispose();
    }

    public void Initialize(
        string buildVersion,
        bool usePersistentPath,
        PerformanceMonitorInitializer.Settings defaults,
        PerformanceServiceInitialized onInitialized,
        string endpoint
    )
    {
        _version = buildVersion;
        onInitialized("{}", isBaseline: true, segmentName: "");
    }

    /// <param name="duration">In seconds.</param>
    public void StartTimedSnapshot(string name, long duration)
    {
        EndSnapshot();
        _snapshotName = name;
        _meter = new SceneObject("Performance Snapshot").AddComponent<FrameMeter>();
        _meter.endTime = Time.unscaledTime + duration;
        _meter.onEndReached = EndSnapshot;
        Scenes.Keep(_meter.sceneObject);
    }

    public void EndSnapshot()
    {
        if (_meter.OrNull() is not { } meter)
            return;
        var values = new Dictionary<string, object>
        {
            ["Version"] = _version,
            ["Frames"] = meter.frames,
            ["MedianMS"] = meter.GetPercentile(0.5),
            ["P99MS"] = meter.GetPercentile(0.99),
            ["LongestMS"] = meter.longestMS,
            ["AllocatedBytes"] = meter.allocatedBytes,
        };
        _file.Add(_snapshotName, values);
        SceneObject.Destroy(meter.sceneObject);
        _meter = null;
    }
}
