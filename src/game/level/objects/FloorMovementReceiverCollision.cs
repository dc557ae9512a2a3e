using System.Numerics;

namespace Game;

/// <summary>Something that a moving floor carries along.</summary>
public interface IFloorMovementReceiver
{
    /// <param name="movement">Velocity of the floor.</param>
    void AddFloorMovement(Vector2 movement);
}

/// <summary>Stands on the object of a collider, where a belt finds it.</summary>
public abstract class FloorMovementReceiverCollision : Component
{
    public abstract void AddFloorMovement(Vector2 movement);
}

/// <summary>Hands the movement on to what the collider belongs to.</summary>
public abstract class FloorMovementReceiverCollision<T> : FloorMovementReceiverCollision
    where T : Component, IFloorMovementReceiver
{
    public T movementReceiver = null!;

    public override void AddFloorMovement(Vector2 movement) => movementReceiver.AddFloorMovement(movement);
}
