using System.Numerics;

namespace Game.Depracated;

public enum TankMovementState
{
    Grounded,
    Airborn,
}

/// <summary>
/// The former mover, with steps and falls between floors. Nothing calls it; it exists for templates that still carry it, and only
/// collects the movement of conveyor belts there.
/// </summary>
public sealed class TankMovement : Component, IFloorMovementReceiver
{
    /// <summary>Pits, walls, blocks, resources, barriers, explosives and low blocks.</summary>
    private static readonly int _collisionMask = TankMovementCollision.collisionMask & ~Layers.Mask(Layers.gate);
    private static readonly int _floorMask = Layers.Mask(Layers.floor);
    private static readonly Collider[] _floors = new Collider[10];

    public float gravity;
    public float radius;

    /// <summary>The way is free for a tank that is smaller by this.</summary>
    public float radiusPadding;

    /// <summary>Size of the area below the tank in which it looks for a floor.</summary>
    public float floorRadius;
    public float stepUpHeight;
    public float stepDownHeight;
    public TankComponents.Stats stats = null!;
    public Vector2 velocity;
    public float fallVelocity;
    public TankMovementState state;

    private Vector2 _floorMovement;

    public void UpdateMovement(Vector2 moveInput, float time) { }

    public void AddFloorMovement(Vector2 movement) => _floorMovement += movement;

    /// <summary>The combined velocity of the conveyor belts since the last call.</summary>
    public Vector2 ConsumeFloorMovement()
    {
        var movement = _floorMovement;
        _floorMovement = default;
        return movement;
    }

    public void UpdateFallVelocity() => fallVelocity = state == TankMovementState.Airborn ? fallVelocity - gravity * Time.deltaTime : 0;

    public void UpdateVerticalPosition()
    {
        if (state == TankMovementState.Airborn)
            transform.position += new Vector3(0, 0, fallVelocity * Time.deltaTime);
        UpdateFloor();
    }

    public void UpdateFloor()
    {
        var position = transform.position;
        int count = Physics.OverlapCircle(position.AsVector2(), floorRadius, _floorMask, _floors);
        if (count == 0)
            return;
        float floor = float.MaxValue;
        foreach (var found in _floors.AsSpan(0, count))
            floor = Math.Min(floor, found.transform.position.Z);
        float reach = state == TankMovementState.Airborn ? position.Z : position.Z + stepDownHeight;
        state = reach < floor ? TankMovementState.Airborn : TankMovementState.Grounded;
        if (state == TankMovementState.Grounded)
            transform.position = position with { Z = floor };
    }

    public void Move(Vector2 move) => new SlidingCircle(radius, radius - radiusPadding, _collisionMask, stepUpHeight).Move(transform, move);
}
