/*
 * Scatters wall segments and tank circles over a square, then times ray casts, circle casts and
 * overlap tests among them. Colliders and queries are made before the first measurement, so the
 * timed code does nothing but query. One seeded generator supplies places and directions in turn,
 * so changing the order or number of these calls changes the whole layout and makes results hard
 * to compare.
 */
using System.Numerics;
using Engine;
using Game;

namespace Bench;

/// <summary>Physics queries among 2,000 walls and 100 tanks.</summary>
internal static class PhysicsBench
{
    private const int wallCount = 2000;
    private const int tankCount = 100;
    private const int queryCount = 1000;

    private static readonly RandomGenerator _random = new(1);
    /// <summary>
    /// Reused by the casts, so no result array is allocated while time is measured. Each query may
    /// overwrite the hits of the one before, as nobody reads them.
    /// </summary>
    private static readonly Hit[] _hits = new Hit[10];
    private static readonly Collider[] _found = new Collider[20];
    private static readonly (Vector2 origin, Vector2 direction)[] _queries = new (Vector2, Vector2)[queryCount];

    public static void Run()
    {
        for (int i = 0; i < wallCount; i++)
            Make<EdgeCollider>(Layers.wall).path = [default, GetDirection() * 1.5f];
        for (int i = 0; i < tankCount; i++)
            Make<CircleCollider>(Layers.localTank).radius = 0.85f;
        for (int i = 0; i < queryCount; i++)
            _queries[i] = (GetPlace(), GetDirection());

        Print("rays of 0.5", static (origin, direction) => Physics.RayCast(origin, direction, 0.5f, -1, _hits));
        Print("rays of 10", static (origin, direction) => Physics.RayCast(origin, direction, 10, -1, _hits));
        Print("circle casts of 0.5", static (origin, direction) => Physics.CircleCast(origin, 0.85f, direction, 0.5f, -1, _hits));
        Print("circle casts of 10", static (origin, direction) => Physics.CircleCast(origin, 0.85f, direction, 10, -1, _hits));
        Print("overlaps with radius 2", static (origin, _) => Physics.OverlapCircle(origin, 2, -1, _found));
    }

    private static void Print(string name, Func<Vector2, Vector2, int> query) =>
        Measurement.Print(
            $"{queryCount} {name}",
            () =>
            {
                // One measured action is the whole batch of 1,000 queries, not a single one.
                foreach (var (origin, direction) in _queries)
                    query(origin, direction);
            }
        );

    private static T Make<T>(int layer)
        where T : Collider
    {
        var made = new SceneObject(typeof(T).Name) { layer = layer };
        made.transform.localPosition = new(GetPlace(), 0);
        return made.AddComponent<T>();
    }

    /// <summary>
    /// The square is 100 by 100, so 2,000 walls leave one for about 5 square units.
    /// </summary>
    private static Vector2 GetPlace() => new(_random.Range(-50f, 50f), _random.Range(-50f, 50f));

    private static Vector2 GetDirection()
    {
        // The angle is drawn evenly from a full turn, so the result has length 1: angle 0 gives
        // (1, 0), a quarter turn (0, 1).
        var (sine, cosine) = MathF.SinCos(_random.Range(0, MathF.Tau));
        return new(cosine, sine);
    }
}
