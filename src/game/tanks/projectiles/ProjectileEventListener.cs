using System.Numerics;

namespace Game;

/// <summary>Whether a projectile catches up on network latency in small steps, which curved paths need.</summary>
public enum StepUpdatesType
{
    Off,
    Acceleration,
    On,
}

/// <summary>
/// A projectile node's callbacks; each node implements those it needs. Changes to position, velocity and rotation affect the
/// flight. Returning true ends the projectile.
/// </summary>
public interface IProjectileEventListener : ITankSpawnedItemEventListener
{
    StepUpdatesType stepUpdatesType => StepUpdatesType.Off;

    /// <summary>The kinds of hitboxes that trigger this node.</summary>
    DamageReceiverCollisionFlags damageReceiverCollisionFlags => DamageReceiverCollisionFlags.None;

    bool OnUpdated(float time, ref Vector3 position, ref Vector2 velocity, ref float rotation) => false;
    bool OnHitWall(Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation) => false;
    bool OnHitDamageReceiverCollision(
        DamageReceiverCollision collision,
        Vector2 point,
        Vector2 normal,
        ref Vector2 velocity,
        ref float rotation
    ) => false;
    bool OnHitTank(TankComponents.Tank tank, Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation) => false;
    bool OnDamaged(TankPlayer.TankPlayerReference player, int amount) => false;
    bool OnHitDoor(Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation) => false;
}

/// <summary>Handles all contacts alike: the chosen hitboxes and, if enabled, walls and doors.</summary>
public interface IProjectileContactListener : IProjectileEventListener
{
    bool reactsToWalls { get; }
    bool reactsToDoors { get; }

    bool OnContact(Vector2 point, Vector2 normal);

    bool ITankSpawnedItemEventListener.ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type switch
        {
            TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision => damageReceiverCollisionFlags != 0,
            TankSpawnedItemEventListenerType.OnHitWall => reactsToWalls,
            TankSpawnedItemEventListenerType.OnHitDoor => reactsToDoors,
            _ => false,
        };

    bool IProjectileEventListener.OnHitWall(Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation) =>
        OnContact(point, normal);
    bool IProjectileEventListener.OnHitDoor(Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation) =>
        OnContact(point, normal);
    bool IProjectileEventListener.OnHitDamageReceiverCollision(
        DamageReceiverCollision collision,
        Vector2 point,
        Vector2 normal,
        ref Vector2 velocity,
        ref float rotation
    ) => OnContact(point, normal);
}
