using System.Numerics;

namespace Game;

/// <summary>Moves a player's tank, stops it at obstacles and lets it slide along them.</summary>
public sealed class TankMovementCollision : Component, IFloorMovementReceiver
{
    /// <summary>Pits, walls, blocks, resources, barriers, explosives, low blocks and gates. Tanks drive through each other.</summary>
    public static readonly int collisionMask = Layers.Mask(
        Layers.pit,
        Layers.wall,
        Layers.block,
        Layers.staticResource,
        Layers.barrier,
        Layers.explosive,
        Layers.lowBlock,
        Layers.gate
    );

    public float radius = 0.85f;

    /// <summary>Combined velocity of the conveyor belts under the tank since the last <see cref="Clear"/>.</summary>
    public Vector2 floorMovementThisFrame { get; private set; }

    public void AddFloorMovement(Vector2 movement) => floorMovementThisFrame += movement;

    /// <summary>The velocity of the floor at this very place, before a step.</summary>
    /// <param name="time">When the authority processes the step.</param>
    public Vector2 FindFloorMovement(Collider collider, NetworkTime time)
    {
        Clear();
        ConveyorBelt.AddFloorMovement(this, collider, time);
        return floorMovementThisFrame;
    }

    public void Clear() => floorMovementThisFrame = Vector2.Zero;

    /// <param name="time">When the authority processes the step; null if the obstacles are those that show.</param>
    public void Move(Vector2 move, NetworkTime? time = null) => PerformMove(move, time);

    /// <summary>Nothing calls it, because prediction repeats whole steps.</summary>
    public void ReplayMove(Vector2 move) => PerformMove(move, time: null);

    private void PerformMove(Vector2 move, NetworkTime? time) =>
        new SlidingCircle(radius, radius, collisionMask, time: time).Move(transform, move);
}
