/*
 * Holds three ways for a projectile to end, by age, contact or damage taken, each by returning
 * true from a callback. On a contact the sweep combines its listeners' answers without stopping at
 * the first true, so damage and effect nodes still run, whatever their order.
 */
using System.Numerics;

namespace Game.ProjectileNodes;

/// <summary>Ends the projectile at a certain age.</summary>
public sealed class DestroyAfterTime : ProjectileNode, IProjectileEventListener
{
    public TankTurretFireCurve destroyTime = new();

    private protected override TankTurretFireCurve actionTime => destroyTime;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnUpdated;

    public bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation) => IsTimeToAct(time);
}

/// <summary>Ends the projectile on contact.</summary>
public sealed class DestroyOnContact : ProjectileNode, IProjectileContactListener
{
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;
    /// <summary>
    /// If false, a wall still stops the sweep, but this node isn't told, and the projectile lives
    /// on unless another node ends it.
    /// </summary>
    public bool destroyOnHitWall;
    public bool destroyOnHitDoor = true;

    public DamageReceiverCollisionFlags damageReceiverCollisionFlags => collisionFlags;
    public bool reactsToWalls => destroyOnHitWall;
    public bool reactsToDoors => destroyOnHitDoor;

    /// <summary>
    /// The sweep has already filtered by the flags and switches above, so nothing is left to check.
    /// </summary>
    public bool OnContact(Vector2 point, Vector2 normal) => true;
}

/// <summary>Ends the projectile when it takes damage.</summary>
public sealed class DestroyOnDamaged : ProjectileNode, IProjectileEventListener
{
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnDamaged;

    public bool OnDamaged(TankPlayer.TankPlayerReference player, int amount) => true;
}
