using System.Numerics;

namespace Game;

/// <summary>
/// Obstacles that break, open or come back around now. The authority processes an input later than its owner predicts it, so both ask
/// what stands in a tank's way at the time of the input, whatever shows by now.
/// </summary>
internal static class ChangingObstacles
{
    private readonly record struct Change(Collider obstacle, bool stands, NetworkTime time);

    /// <summary>
    /// Seconds until a client with 150 ms round trip predicts with a change that came without notice. Until then a broken obstacle still
    /// stops the clients' tanks. Otherwise the authority would let them through earlier, and they would leap on their owners' screens.
    /// </summary>
    public const float noticeTime = 0.31f;

    /// <summary>Seconds after which no open input is older than a change.</summary>
    private const double remembered = 1;

    private static readonly List<Change> _changes = [];

    /// <summary>Replaces an earlier change of the same obstacle.</summary>
    /// <param name="time">From then on it stands, or is gone. May be in the future.</param>
    public static void Add(Collider obstacle, bool stands, NetworkTime time)
    {
        Forget(obstacle);
        for (int i = _changes.Count - 1; i >= 0; i--)
            if (_changes[i].time < NetworkTime.now - remembered)
                _changes.RemoveAt(i);
        _changes.Add(new(obstacle, stands, time));
    }

    /// <summary>The obstacle is as it shows.</summary>
    public static void Forget(Collider obstacle)
    {
        for (int i = _changes.Count - 1; i >= 0; i--)
            if (ReferenceEquals(_changes[i].obstacle, obstacle))
                _changes.RemoveAt(i);
    }

    /// <summary>Whether an obstacle that shows was or will be there at this time.</summary>
    public static bool Stands(Collider obstacle, NetworkTime time)
    {
        foreach (var change in _changes)
            if (ReferenceEquals(change.obstacle, obstacle))
                return change.stands == time >= change.time;
        return true;
    }

    /// <summary>Finds the nearest obstacle that stands at this time, but may not show.</summary>
    public static bool CircleCast(
        Vector2 origin,
        float radius,
        Vector2 direction,
        float distance,
        int mask,
        NetworkTime time,
        out Hit nearest
    )
    {
        nearest = default;
        bool found = false;
        foreach (var change in _changes)
            if (
                change.stands == time >= change.time
                && (mask & Layers.Mask(change.obstacle.sceneObject.layer)) != 0
                && Physics.CircleCast(change.obstacle, origin, radius, direction, distance, out var hit)
                && (!found || hit.distance < nearest.distance)
            )
            {
                nearest = hit;
                found = true;
            }
        return found;
    }
}
