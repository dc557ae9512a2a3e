/*
 * Lets a mine do damage on contact and ends it by contact or age. The mine passes its events to
 * its nodes, combines their results and ends only after all of them have run. Both ending nodes
 * return true on the authority alone, so a client's own contact or clock does not end the mine.
 */
namespace Game.MineNodes;

/// <summary>Damages what touches the mine. Bonuses of its tank do not count.</summary>
public sealed class DamageTank : MineNode, IMineEventListener
{
    public TankSpawnedItemCurve damageAmount = new();

    private protected override float GetMaxTime(TankSpawnedItemCurveType type) => TankSpawnedItemCurveMaxTime(damageAmount, type);

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type == TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision;

    public bool OnHitDamageReceiverCollision(DamageReceiverCollision collision)
    {
        // The curve is read at the mine's current age, hold time and shot number, then rounded
        // down: 12.9 does 12 damage. Other clients skip this.
        if (tankSpawnedItem.localAuthority || tankSpawnedItem.localOwner)
            collision.Damage(tankSpawnedItem.player, (int)MathF.Floor(EvaluateTankSpawnedItemCurve(damageAmount)), predicted: true);
        return false;
    }
}

/// <summary>Ends the mine when something touches it.</summary>
public sealed class DestroyOnContact : MineNode, IMineEventListener
{
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type == TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision;

    public bool OnHitDamageReceiverCollision(DamageReceiverCollision collision) => tankSpawnedItem.localAuthority;
}

/// <summary>Ends the mine at a certain age.</summary>
public sealed class DestroyAfterTime : MineNode, IMineEventListener
{
    public TankTurretFireCurve destroyTime = new();

    private protected override TankTurretFireCurve actionTime => destroyTime;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnUpdated;

    /// <summary>
    /// The time passed in is the new age; the mine stores it only after its nodes have run.
    /// </summary>
    public bool OnUpdated(float time, ref float rotation) => tankSpawnedItem.localAuthority && IsTimeToAct(time);
}
