using System.Numerics;

namespace Game;

/// <summary>How a projectile makes up for the time that word of it was on its way. What bends its path wants small steps.</summary>
public enum StepUpdatesType
{
    Off,
    Acceleration,
    On,
}

/// <summary>
/// Part of what a projectile does; it implements only what it reacts to. Position, velocity and rotation are working copies:
/// whoever changes them changes the flight. An answer of true ends the projectile.
/// </summary>
public interface IProjectileEventListener : ITankSpawnedItemEventListener
{
    StepUpdatesType stepUpdatesType => StepUpdatesType.Off;

    /// <summary>Whom it reacts to.</summary>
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

/// <summary>Does the same whatever the projectile touches: the chosen receivers and, where switched on, walls and doors.</summary>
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
