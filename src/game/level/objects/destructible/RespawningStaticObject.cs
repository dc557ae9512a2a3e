namespace Game;

/// <summary>A destructible object that comes back after a while, or when a switch says so.</summary>
public abstract class RespawningStaticObject : DestructibleStaticObject
{
    /// <summary>Seconds from its destruction until it comes back; at 0 or less it waits for a switch.</summary>
    public float respawnDelay;
    public bool activeOnStart = true;
    public MaterialSwap? materialSwap;

    protected override bool destroyedOnStart => !activeOnStart;

    private Routine? _delayedBeginResetRoutine;

    /// <summary>Called by switches.</summary>
    [TriggerableStaticObjectMethod("Spawn", 1)]
    public virtual float Spawn(TankPlayer.TankPlayerReference player)
    {
        BeginReset();
        return 0;
    }

    public override void BeginReset()
    {
        if (!localAuthority)
            return;
        base.BeginReset();
        RoutineHelper.EndRoutineOnInstance(_delayedBeginResetRoutine);
        _delayedBeginResetRoutine = null;
    }

    protected override void OnDamaged(TankPlayer.TankPlayerReference player)
    {
        base.OnDamaged(player);
        materialSwap.OrNull()?.Swap();
    }

    protected override void OnObjectDestroyed(TankPlayer.TankPlayerReference player)
    {
        base.OnObjectDestroyed(player);
        materialSwap.OrNull()?.ResetToDefaultMaterial();
        if (localAuthority && respawnDelay > 0)
            _delayedBeginResetRoutine = RoutineHelper.StartRoutineOnInstance(DelayedBeginReset());
    }

    private Steps DelayedBeginReset()
    {
        yield return Wait.Seconds(respawnDelay);
        _delayedBeginResetRoutine = null;
        BeginReset();
    }
}
