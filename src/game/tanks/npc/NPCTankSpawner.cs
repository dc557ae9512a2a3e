using Game.TankComponents;

namespace Game;

/// <summary>Keeps an area guarded: where a computer tank is lost, another one comes after a while.</summary>
public sealed class NPCTankSpawner : Component
{
    private const int framesBeforeStart = 5;

    public NPCTankArea tankArea = null!;
    public NPCTank tankTemplate = null!;

    /// <summary>Each tank is one of these by chance.</summary>
    public Settings.NPCTank[] tankSettings = [];
    public int targetTankCount;
    public float respawnDelay;

    protected override void OnStart() => StartRoutine(SpawnTanks());

    private Steps SpawnTanks()
    {
        for (int i = 0; i < framesBeforeStart; i++)
            yield return Wait.Frame;
        if (!NetworkTransportManager.isServer)
            yield break;
        for (int i = 0; i < targetTankCount; i++)
            SpawnNPCTank();
    }

    public void SpawnNPCTank()
    {
        if (tankSettings.Length == 0)
        {
            Log.Error("No Tanks To Choose From For Spawner: " + sceneObject.name);
            return;
        }
        var place = tankArea.GetRandomIdlePoint();
        if (NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(tankTemplate, connection: null, new(place, 0)) is not { } tank)
        {
            Log.Error("No Computer Tank Can Be Made For Spawner: " + sceneObject.name);
            StartRoutine(DelayedSpawnTank()); // the match may have had too many objects at this moment
            return;
        }
        tank.Spawn(tankSettings[Random.Range(0, tankSettings.Length)], tankArea);
        tank.onDestroyed += OnTankDestroyed;
    }

    private void OnTankDestroyed(Tank tank)
    {
        tank.onDestroyed -= OnTankDestroyed;
        StartRoutine(DelayedSpawnTank());
    }

    private Steps DelayedSpawnTank()
    {
        yield return Wait.Seconds(respawnDelay);
        SpawnNPCTank();
    }
}
