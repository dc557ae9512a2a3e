/*
 * Makes a mine create explosions or further items at a given age, on contact or, for explosions
 * only, when it ends. The mine calls the nodes through its listener events, and they pass the work
 * to the shared creation methods of their base classes. No node here ends the mine, so a template
 * that should vanish afterwards also needs a node that returns true.
 */
using System.Numerics;

namespace Game.MineNodes;

/// <summary>Creates an explosion at the mine. The subclasses define when.</summary>
public abstract class CreateExplosionNode : CreateExplosionNode<Mine, IMineEventListener>;

public sealed class CreateExplosionAfterTime : CreateExplosionNode, IMineEventListener
{
    public TankTurretFireCurve explosionTime = new();

    /// <summary>
    /// The base class takes maxTime from this curve's highest key, and the hold time and shot
    /// maxima from its last change.
    /// </summary>
    private protected override TankTurretFireCurve actionTime => explosionTime;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnUpdated;

    public bool OnUpdated(float time, ref float rotation)
    {
        // Runs before the mine stores its new age, so the step from old to new age can be tested.
        // With an explosion time of 2, a step from 1.99 to 2.01 reaches it.
        if (IsTimeToAct(time))
            CreateExplosion();
        return false;
    }
}

public sealed class CreateExplosionOnContact : CreateExplosionNode, IMineEventListener
{
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type == TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision;

    public bool OnHitDamageReceiverCollision(DamageReceiverCollision collision)
    {
        // Without a node that ends the mine, each further accepted contact creates another
        // explosion.
        CreateExplosion();
        return false;
    }
}

public sealed class CreateExplosionOnDestroy : CreateExplosionNode, IMineEventListener
{
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnDestroyed;

    public void OnDestroyed() => CreateExplosion();
}

/// <summary>Creates projectiles or mines at the mine. The subclasses define when.</summary>
public abstract class CreateTankSpawnedItemsNode : CreateTankSpawnedItemsNode<Mine, IMineEventListener>
{
    private protected void CreateItems() =>
        CreateItems(tankSpawnedItem.transform.position.AsVector2(), tankSpawnedItem.direction, initialVelocity: default);
}

public sealed class CreateTankSpawnedItemsAfterTime : CreateTankSpawnedItemsNode, IMineEventListener
{
    public TankTurretFireCurve creationTime = new();

    private protected override TankTurretFireCurve actionTime => creationTime;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnUpdated;

    public bool OnUpdated(float time, ref float rotation)
    {
        // The mine calls its other nodes even after one has returned true, so items due in the
        // frame in which it ends are still created, whatever the node order.
        if (IsTimeToAct(time))
            CreateItems();
        return false;
    }
}

public sealed class CreateTankSpawnedItemsOnContact : CreateTankSpawnedItemsNode, IMineEventListener
{
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type == TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision;

    public bool OnHitDamageReceiverCollision(DamageReceiverCollision collision)
    {
        CreateItems();
        return false;
    }
}
