using System.Numerics;

namespace Game.ProjectileNodes;

/// <summary>Creates an explosion at the projectile. The subclasses define when.</summary>
public abstract class CreateExplosionNode : CreateExplosionNode<Projectile, IProjectileEventListener>;

public sealed class CreateExplosionAfterTime : CreateExplosionNode, IProjectileEventListener
{
    public TankTurretFireCurve explosionTime = new();

    private protected override TankTurretFireCurve actionTime => explosionTime;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnUpdated;

    public bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation)
    {
        if (IsTimeToAct(time))
            CreateExplosion(position);
        return false;
    }
}

public sealed class CreateExplosionOnContact : CreateExplosionNode, IProjectileContactListener
{
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;
    public bool createExplosionOnHitWall;
    public bool createExplosionOnHitDoor = true;

    public DamageReceiverCollisionFlags damageReceiverCollisionFlags => collisionFlags;
    public bool reactsToWalls => createExplosionOnHitWall;
    public bool reactsToDoors => createExplosionOnHitDoor;

    public bool OnContact(Vector2 point, Vector2 normal)
    {
        CreateExplosion();
        return false;
    }
}

public sealed class CreateExplosionOnDamaged : CreateExplosionNode, IProjectileEventListener
{
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnDamaged;

    public bool OnDamaged(TankPlayer.TankPlayerReference player, int amount)
    {
        CreateExplosion();
        return false;
    }
}

public sealed class CreateExplosionOnDestroy : CreateExplosionNode, IProjectileEventListener
{
    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnDestroyed;

    public void OnDestroyed() => CreateExplosion();
}
