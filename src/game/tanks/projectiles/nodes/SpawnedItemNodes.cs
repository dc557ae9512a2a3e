using System.Numerics;

namespace Game.ProjectileNodes;

/// <summary>Spawns further projectiles or mines. The subclasses define when.</summary>
public abstract class CreateTankSpawnedItemsNode : CreateTankSpawnedItemsNode<Projectile, IProjectileEventListener>;

public sealed class CreateTankSpawnedItemsAfterTime : CreateTankSpawnedItemsNode, IProjectileEventListener
{
    public TankTurretFireCurve creationTime = new();

    private protected override TankTurretFireCurve actionTime => creationTime;

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnUpdated;

    public bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation)
    {
        var place = tankSpawnedItem.transform.position;
        if (IsTimeToAct(time))
            CreateItems(place.AsVector2(), tankSpawnedItem.direction, tankSpawnedItem.velocity);
        return false;
    }
}

/// <summary>Direction after a contact: reflected off the surface, or along its normal.</summary>
public enum CreateProjectileOnContactNormalType
{
    Reflected,
    Surface,
}

public sealed class CreateTankSpawnedItemsOnContact : CreateTankSpawnedItemsNode, IProjectileContactListener
{
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;
    public bool createProjectilesOnHitWall;
    public bool createProjectilesOnHitDoor = true;

    /// <summary>Direction of the spawned items.</summary>
    public CreateProjectileOnContactNormalType projectileNormalType;

    /// <summary>Direction of the velocity that they inherit.</summary>
    public CreateProjectileOnContactNormalType velocityInheritanceNormalType;

    public DamageReceiverCollisionFlags damageReceiverCollisionFlags => collisionFlags;
    public bool reactsToWalls => createProjectilesOnHitWall;
    public bool reactsToDoors => createProjectilesOnHitDoor;

    public bool OnContact(Vector2 point, Vector2 normal)
    {
        OnHit(point, normal);
        return false;
    }

    /// <summary>Uses the velocity from before the update, as other nodes may have changed it since.</summary>
    private void OnHit(Vector2 point, Vector2 normal)
    {
        var reflected = Vector2.Reflect(Maths.Normalize(tankSpawnedItem.velocity), normal);
        Vector2 Choose(CreateProjectileOnContactNormalType type) =>
            type == CreateProjectileOnContactNormalType.Surface ? normal : reflected;
        CreateItems(point, Choose(projectileNormalType), Choose(velocityInheritanceNormalType) * tankSpawnedItem.velocity.Length());
    }

    /// <summary>Keeps the items out of the surface.</summary>
    private protected override float GetProjectilePadding() => 0.05f;
}
