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
    private static readonly Hit[] _hits = new Hit[10];

    public float radius = 0.85f;

    /// <summary>Combined velocity of the conveyor belts under the tank since the last <see cref="Clear"/>.</summary>
    public Vector2 floorMovementThisFrame { get; private set; }

    public void AddFloorMovement(Vector2 movement) => floorMovementThisFrame += movement;

    /// <summary>The velocity of the floor at this very place, before a step.</summary>
    /// <param name="time">When the authority processes the step.</param>
    public Vector2 FindFloorMovement(Collider collider, double time)
    {
        Clear();
        ConveyorBelt.AddFloorMovement(this, collider, time);
        return floorMovementThisFrame;
    }

    public void Clear() => floorMovementThisFrame = Vector2.Zero;

    /// <param name="time">When the authority processes the step; null if the obstacles are those that show.</param>
    public void Move(Vector2 move, double? time = null) => PerformMove(move, time);

    /// <summary>Nothing calls it, because prediction repeats whole steps.</summary>
    public void ReplayMove(Vector2 move) => PerformMove(move, time: null);

    /// <summary>Moves the full distance, slides along an obstacle, or stays.</summary>
    private void PerformMove(Vector2 move, double? time)
    {
        if (move.IsNearlyZero())
            return;
        var start = transform.position;
        float distance = move.Length();
        Vector2 wanted = move / distance,
            direction = wanted;
        for (int i = 0; i < longestSlide; i++)
        {
            if (!FindObstacle(start.AsVector2(), direction, distance, time, out var obstacle))
            {
                transform.position = start + new Vector3(direction * distance, 0);
                return;
            }
            distance -= MathF.Abs(Vector2.Dot(start.AsVector2() - obstacle.point, obstacle.normal) - radius);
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
    private bool FindObstacle(Vector2 start, Vector2 direction, float distance, double? time, out Hit obstacle)
    {
        Hit changing = default;
        bool isChanging =
            time != null
            && ChangingObstacles.CircleCast(start, radius, direction, distance, collisionMask, time.Value, out changing)
            && Vector2.Dot(changing.normal, direction) <= -grazing;
        int count = Physics.CircleCast(start, radius, direction, distance, collisionMask, _hits);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            if (isChanging && changing.distance <= hit.distance)
                break;
            if (Vector2.Dot(hit.normal, direction) > -grazing || (time != null && !ChangingObstacles.Stands(hit.collider, time.Value)))
                continue;
            obstacle = hit;
            return true;
        }
        obstacle = changing;
        return isChanging;
    }
}
