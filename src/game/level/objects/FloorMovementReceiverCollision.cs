using System.Numerics;

namespace Game;

/// <summary>Something that conveyor belts can move.</summary>
public interface IFloorMovementReceiver
{
    /// <param name="movement">Velocity of the floor.</param>
    void AddFloorMovement(Vector2 movement);
}

/// <summary>Placed beside a collider, so that a conveyor belt finds the receiver.</summary>
public abstract class FloorMovementReceiverCollision : Component
{
    public abstract void AddFloorMovement(Vector2 movement);
}

/// <summary>Forwards the floor's velocity to the component that owns the collider.</summary>
public abstract class FloorMovementReceiverCollision<T> : FloorMovementReceiverCollision
    where T : Component, IFloorMovementReceiver
{
    public T movementReceiver = null!;

    public override void AddFloorMovement(Vector2 movement) => movementReceiver.AddFloorMovement(movement);
}
