/*
 * Creates a number of NPC tanks on the server a few frames after the start, then keeps a respawn
 * cycle going for each. SpawnNPCTank subscribes to a tank's destruction, whose handler starts a
 * delayed call of SpawnNPCTank. A failed creation enters the same delay, so its place is tried
 * again.
 */
using Game.TankComponents;

namespace Game;

/// <summary>Keeps an area populated with NPC tanks, and replaces destroyed ones after a delay.</summary>
public sealed class NPCTankSpawner : Component
{
    private const int framesBeforeStart = 5;

    public NPCTankArea tankArea = null!;
    public NPCTank tankTemplate = null!;

    /// <summary>One of these is chosen at random for each tank.</summary>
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
        // Ends the cycle without a retry, as there would be no settings to pick at random.
        if (tankSettings.Length == 0)
        {
            Log.Error("No Tanks To Choose From For Spawner: " + sceneObject.name);
            return;
        }
        var place = tankArea.GetRandomIdlePoint();
        if (NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(tankTemplate, connection: null, new(place, 0)) is not { } tank)
        {
            Log.Error("No Computer Tank Can Be Made For Spawner: " + sceneObject.name);
            StartRoutine(DelayedSpawnTank()); // the match may have reached its object limit
            return;
        }
        // The upper bound is exclusive, so three settings give an index from 0 to 2.
        tank.Spawn(tankSettings[Random.Range(0, tankSettings.Length)], tankArea);
        tank.onDestroyed += OnTankDestroyed;
    }

    private void OnTankDestroyed(Tank tank)
    {
        // If the same tank object is used again, a leftover handler would start two respawns for
        // one destruction.
        tank.onDestroyed -= OnTankDestroyed;
        StartRoutine(DelayedSpawnTank());
    }

    private Steps DelayedSpawnTank()
    {
        yield return Wait.Seconds(respawnDelay);
        SpawnNPCTank();
    }
}
