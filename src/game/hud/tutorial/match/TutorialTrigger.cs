/*
 * Runs a subclass's Trigger once, when the local player's tank is inside the collider and meets
 * the minimums. Collider events only update the set of tanks; OnUpdate tests that set until
 * ShouldTrigger accepts one. The follower supplies the local controller, whose player's kills are
 * counted meanwhile.
 */
namespace Game;

/// <summary>Does something once, when the local player's tank is inside and has got far enough.</summary>
public abstract class TutorialTrigger : Component
{
    /// <summary>0 or less asks for nothing.</summary>
    public int minPlayerLevel = -1;

    /// <summary>How many tanks of others the player must have destroyed; 0 or less asks for nothing.</summary>
    public int minPlayerKills = -1;

    private readonly LocalPlayerFollower _follower = new();
    private TankCollectionTrigger _tankTrigger = null!;
    private int _controllerKills;
    private bool _triggered;

    protected TankPlayerController? localController => _follower.controller;

    protected override void OnCreate()
    {
        _tankTrigger = new();
        _follower.onControllerAdded = OnControllerAdded;
        _follower.onControllerRemoved = OnControllerRemoved;
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    protected override void OnColliderEnter(Collider other) => _tankTrigger.OnColliderEnter(other);

    protected override void OnColliderExit(Collider other) => _tankTrigger.OnColliderExit(other);

    /// <summary>
    /// Testing on each update lets a tank that is already inside qualify later: with minPlayerLevel
    /// 2, one that enters at level 1 triggers on reaching 2.
    /// </summary>
    protected override void OnUpdate()
    {
        if (localController == null || _triggered)
            return;
        _tankTrigger.PurgeEmptyTanks();
        foreach (var tank in _tankTrigger.tanks)
            if (ShouldTrigger(tank))
            {
                // Set before the call, so that an exception in Trigger cannot make it run again.
                _triggered = true;
                Trigger();
                return;
            }
    }

    /// <summary>
    /// Relies on OnUpdate having checked that localController is not null.
    /// </summary>
    protected virtual bool ShouldTrigger(PlayerTank tank) =>
        (minPlayerLevel <= 0 || tank.level >= minPlayerLevel)
        && (minPlayerKills <= 0 || _controllerKills >= minPlayerKills)
        && tank.player == localController!.player;

    protected abstract void Trigger();

    private void OnControllerAdded(TankPlayerController added)
    {
        // Kills count per controller, so a new one starts from zero.
        _controllerKills = 0;
        added.player.onDestroyedPlayerTank += OnDestroyedPlayerTank;
    }

    private void OnControllerRemoved(TankPlayerController removed) => removed.player.onDestroyedPlayerTank -= OnDestroyedPlayerTank;

    private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo destroyed) => _controllerKills++;
}
