namespace Game;

/// <summary>A place in the arena that players without a tank can look at, and near which they may appear.</summary>
public sealed class SpawnPoint : NetworkWorldAlwaysVisibleBehaviour, ISpectateTarget
{
    private static readonly List<SpawnPoint> _spawnPoints = [];
    private static readonly List<SpawnPoint> _activeSpawnPoints = [];

    private int _index = -1; // among the active ones; -1 while it is not in use

    public bool IsValidSpawnPointForPlayer(TankPlayer player) => true;

    internal static new void OnNetworkWorldCreated()
    {
        Scenes.FindAll(_spawnPoints);
        PopulateActiveSpawnPoints();
    }

    internal static new void OnNetworkWorldDestroyed()
    {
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
            spawnPoint._index = _activeSpawnPoints.Count;
            _activeSpawnPoints.Add(spawnPoint);
        }
    }

    /// <summary>Any but the current one, unless it is the only one. None when no spawn point is in use.</summary>
    public static SpawnPoint? GetRandomSpawnPoint(SpawnPoint? current)
    {
        var count = _activeSpawnPoints.Count;
        if (count == 0)
            return null;
        if (current == null || current._index < 0)
            return _activeSpawnPoints[Random.Range(0, count)];
        if (count == 1)
            return current;
        var index = Random.Range(0, count - 1);
        return _activeSpawnPoints[index < current._index ? index : index + 1];
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) { }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) { }
}
