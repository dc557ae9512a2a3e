namespace Game;

/// <summary>Starts the performance-monitoring service, once in each run of the game.</summary>
public static class PerformanceMonitorInitializer
{
    /// <summary>The program chooses it at its start; null without one.</summary>
    public static IPerformanceService? service { get; set; }

    private static readonly PerformanceServiceInitialized _onInitialized = OnInitialized;

    /// <summary>The service's default values; there are none.</summary>
    public sealed record Settings;

    public static void Initialize() =>
        service?.Initialize(
            BuildSettings.settings?.serverCompatabilityVersion ?? "",
            usePersistentPath: true,
            new(),
            _onInitialized,
            IPerformanceService.productionEndpoint
        );

    private static void OnInitialized(string settingsJson, bool isBaseline, string segmentName) { }
}

public delegate void PerformanceServiceInitialized(string settingsJson, bool isBaseline, string segmentName);

/// <summary>The platform that collects how well the game runs, in short snapshots.</summary>
public interface IPerformanceService
{
    const string productionEndpoint = "production";

    bool snapshotRunning { get; }

    void Initialize(
        string buildVersion,
        bool usePersistentPath,
        PerformanceMonitorInitializer.Settings defaults,
        PerformanceServiceInitialized onInitialized,
        string endpoint
    );

    /// <summary>The snapshot ends by itself after its duration.</summary>
    void StartTimedSnapshot(string name, long duration);

    void EndSnapshot();
}
