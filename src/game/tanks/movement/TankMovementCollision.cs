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

    private const int longestSlide = 2; // collision tests per move
    private const float grazing = 0.05f; // as the cosine between move and surface

    public float radius = 0.85f;

    /// <summary>Combined velocity of the conveyor belts under the tank since the last <see cref="Clear"/>.</summary>
    public Vector2 floorMovementThisFrame { get; private set; }

    private static readonly Hit[] _hits = new Hit[10];

    public void AddFloorMovement(Vector2 movement) => floorMovementThisFrame += movement;

    public void Clear() => floorMovementThisFrame = Vector2.Zero;

    public void Move(Vector2 move) => PerformMove(move);

    public void ReplayMove(Vector2 move) => PerformMove(move);

    /// <summary>Moves the full distance, slides along an obstacle, or stays.</summary>
    private void PerformMove(Vector2 move)
    {
        if (move.IsNearlyZero())
            return;
        var start = transform.position.AsVector2();
        float distance = move.Length();
        Vector2 wanted = move / distance,
            direction = wanted;
        for (int i = 0; i < longestSlide; i++)
        {
            if (!FindObstacle(start, direction, distance, out var obstacle))
            {
                transform.position = new(start + direction * distance, transform.position.Z);
                return;
            }
            distance -= MathF.Abs(Vector2.Dot(start - obstacle.point, obstacle.normal) - radius);
            var along = obstacle.normal.Perpendicular();
            float share = Vector2.Dot(along, direction);
            // Driving straight at a wall does not slide.
            if (distance <= 0 || MathF.Abs(share) < grazing)
                return;
            direction = share > 0 ? along : -along;
            if (Vector2.Dot(wanted, direction) < -grazing)
                return;
        }
    }

    /// <summary>Ignores surfaces that the tank only grazes or moves away from.</summary>
    private bool FindObstacle(Vector2 start, Vector2 direction, float distance, out Hit obstacle)
    {
        int count = Physics.CircleCast(start, radius, direction, distance, collisionMask, _hits);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            if (Vector2.Dot(hit.normal, direction) > -grazing)
                continue;
            obstacle = hit;
            return true;
        }
        obstacle = default;
        return false;
    }
}
