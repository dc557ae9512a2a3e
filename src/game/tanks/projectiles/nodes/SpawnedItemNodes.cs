using System.Numerics;

namespace Game.ProjectileNodes;

/// <summary>Releases further shots or mines. Those below say when.</summary>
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
            CreateItems(new(place.X, place.Y), tankSpawnedItem.direction, tankSpawnedItem.velocity);
        return false;
    }
}

/// <summary>Which way things leave a surface: as a ball would bounce off, or straight away from it.</summary>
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

    /// <summary>Of the new things, and of the speed that they take along.</summary>
    public CreateProjectileOnContactNormalType projectileNormalType;
    public CreateProjectileOnContactNormalType velocityInheritanceNormalType;

    public DamageReceiverCollisionFlags damageReceiverCollisionFlags => collisionFlags;
    public bool reactsToWalls => createProjectilesOnHitWall;
    public bool reactsToDoors => createProjectilesOnHitDoor;

    public bool OnContact(Vector2 point, Vector2 normal)
    {
        OnHit(point, normal);
        return false;
    }

    /// <summary>The velocity is that at the beginning of the update, whatever other nodes have made of it since.</summary>
    private void OnHit(Vector2 point, Vector2 normal)
    {
        var reflected = Vector2.Reflect(Maths.Normalize(tankSpawnedItem.velocity), normal);
        Vector2 Choose(CreateProjectileOnContactNormalType type) =>
            type == CreateProjectileOnContactNormalType.Surface ? normal : reflected;
        CreateItems(point, Choose(projectileNormalType), Choose(velocityInheritanceNormalType) * tankSpawnedItem.velocity.Length());
    }

    /// <summary>Not inside of the surface.</summary>
    private protected override float GetProjectilePadding() => 0.05f;
}
