using System.Numerics;

namespace Game;

/// <summary>Moves a tank's circle through the level. It stops at obstacles and slides along them.</summary>
/// <param name="radius">Distance that it keeps from a surface along which it slides.</param>
/// <param name="castRadius">Size for which the way must be free.</param>
/// <param name="highestStep">Walls of the floor plan that end less than this above the tank do not stop it; null if all do.</param>
/// <param name="time">When the authority processes the step; null if the obstacles are those that show.</param>
internal readonly record struct SlidingCircle(float radius, float castRadius, int mask, float? highestStep = null, NetworkTime? time = null)
{
    private const int longestSlide = 2; // collision tests per move
    private const float grazing = 0.05f; // as the cosine between move and surface

    private static readonly Hit[] _hits = new Hit[10];

    /// <summary>Moves the full distance, slides along an obstacle, or stays.</summary>
    public void Move(Transform transform, Vector2 move)
    {
        if (move.IsNearlyZero())
            return;
        var start = transform.position;
        float distance = move.Length();
        Vector2 wanted = move / distance,
            direction = wanted;
        for (int i = 0; i < longestSlide; i++)
        {
            if (!FindObstacle(start, direction, distance, out var obstacle))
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
    private bool FindObstacle(Vector3 start, Vector2 direction, float distance, out Hit obstacle)
    {
        Hit changing = default;
        bool isChanging =
            time != null
            && ChangingObstacles.CircleCast(start.AsVector2(), castRadius, direction, distance, mask, time.Value, out changing)
            && Vector2.Dot(changing.normal, direction) <= -grazing;
        int count = Physics.CircleCast(start.AsVector2(), castRadius, direction, distance, mask, _hits);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            if (isChanging && changing.distance <= hit.distance)
                break;
            if (
                Vector2.Dot(hit.normal, direction) > -grazing
                || StepsOver(hit.collider, start.Z)
                || (time != null && !ChangingObstacles.Stands(hit.collider, time.Value))
            )
                continue;
            obstacle = hit;
            return true;
        }
        obstacle = changing;
        return isChanging;
    }

    private bool StepsOver(Collider wall, float height) =>
        wall.sceneObject.layer == Layers.wall && height <= wall.transform.position.Z + highestStep;
}
