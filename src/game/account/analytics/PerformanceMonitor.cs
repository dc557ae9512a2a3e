namespace Game;

/// <summary>
/// Decides when a snapshot of the game's performance is taken: when the local player's tank is damaged, because that happens in
/// fights, or else after a longer time.
/// </summary>
public sealed class PerformanceMonitor : Component
{
    // In seconds.
    [Authored]
    private float _minSnapshotInterval = 180;

    [Authored]
    private float _maxSnapshotInterval = 300;

    [Authored]
    private float _snapshotStartDelay = 60;

    [Authored]
    private int _snapshotDuration = 45;

    /// <summary>In each run of the game. One more is taken.</summary>
    [Authored]
    private int _maxSessionSnapshots = 5;

    private static int _takenSnapshots;

    private readonly LocalPlayerFollower _follower = new();
    private double _nextSnapshotTime;
    private double _nextForcedSnapshotTime;

    protected override void OnCreate() => Subscribe();

    protected override void OnRemove() => Unsubscribe();

    private void Subscribe()
    {
        _follower.onTankAdded = OnTankAdded;
        _follower.onTankRemoved = OnTankRemoved;
        _follower.Begin();
        _nextSnapshotTime = Time.unscaledTime + _snapshotStartDelay;
        _nextForcedSnapshotTime = _nextSnapshotTime;
    }

    private void Unsubscribe()
    {
        _follower.End();
        if (PerformanceMonitorInitializer.service is { snapshotRunning: true } service)
            service.EndSnapshot();
    }

    protected override void OnUpdate()
    {
        if (Time.unscaledTime > _nextForcedSnapshotTime)
            TakeSnapshot("Forced");
    }

    private void OnTankAdded(PlayerTank tank) => tank.onDamaged += OnTankDamaged;

    private void OnTankRemoved(PlayerTank tank) => tank.onDamaged -= OnTankDamaged;

    private void OnTankDamaged() => TakeSnapshot("Damaged");

    private void TakeSnapshot(string name)
    {
        double now = Time.unscaledTime;
        if (now < _nextSnapshotTime)
            return;
        _nextSnapshotTime = now + _minSnapshotInterval;
        _nextForcedSnapshotTime = now + _maxSnapshotInterval;
        if (PerformanceMonitorInitializer.service is not { } service || _takenSnapshots > _maxSessionSnapshots)
            return;
        _takenSnapshots++;
        service.StartTimedSnapshot(name, _snapshotDuration);
    }
}
