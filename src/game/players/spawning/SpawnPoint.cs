namespace Game;

/// <summary>
/// A position in the arena that players without a tank can spectate, and near which they can spawn. It is active while its
/// sector of the zone is open.
/// </summary>
public sealed class SpawnPoint : NetworkWorldAlwaysVisibleBehaviour, ISpectateTarget
{
    private static readonly List<SpawnPoint> _spawnPoints = [];
    private static readonly List<SpawnPoint> _activeSpawnPoints = [];

    /// <summary>False while its sector of the zone is closed or about to close.</summary>
    public bool isInUse => _index >= 0;

    private int _index = -1; // index in the list of active spawn points; -1 while inactive

    public bool IsValidSpawnPointForPlayer(TankPlayer player) => true;

    internal static new void OnNetworkWorldCreated()
    {
        Scenes.FindAll(_spawnPoints);
        Redzone.onSpawnPointsChanged += PopulateActiveSpawnPoints;
        PopulateActiveSpawnPoints();
    }

    internal static new void OnNetworkWorldDestroyed()
    {
        Redzone.onSpawnPointsChanged -= PopulateActiveSpawnPoints;
        _spawnPoints.Clear();
        _activeSpawnPoints.Clear();
    }

    private static void PopulateActiveSpawnPoints()
    {
        foreach (var spawnPoint in _activeSpawnPoints)
            spawnPoint._index = -1;
        _activeSpawnPoints.Clear();
        foreach (var spawnPoint in _spawnPoints)
        {
            if (!Redzone.ContainsSpawnPoint(spawnPoint))
                continue;
            spawnPoint._index = _activeSpawnPoints.Count;
            _activeSpawnPoints.Add(spawnPoint);
        }
    }

    /// <summary>Returns a random spawn point other than the current one, unless it is the only one. Null when none is active.</summary>
    public static SpawnPoint? GetRandomSpawnPoint(SpawnPoint? current)
    {
        var count = _activeSpawnPoints.Count;
        if (count == 0)
            return null;
        if (current == null || !current.isInUse)
            return _activeSpawnPoints[Random.Range(0, count)];
        if (count == 1)
            return current;
        var index = Random.Range(0, count - 1);
        return _activeSpawnPoints[index < current._index ? index : index + 1];
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) { }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) { }
}
