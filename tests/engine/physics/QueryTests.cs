using System.Numerics;
using Game;

namespace Tests.OfEngine;

public sealed class QueryTests : EngineTest
{
    private const int wall = Layers.wall;
    private const int tank = Layers.localTank;
    private const int walls = 1 << wall;
    private static readonly Vector2[] _hollow = [new(0, 0), new(2, 0), new(2, 2), new(1, 0.5f), new(0, 2)];

    private readonly RandomGenerator _random = new(3);
    private readonly Hit[] _hits = new Hit[20];

    [Test]
    public void RaysHitTheNearestSurface()
    {
        var colliders = Scatter(300);
        int met = 0;
        for (int i = 0; i < 2000; i++)
        {
            var origin = GetPoint(25);
            var direction = GetDirection();
            var length = _random.Range(0f, 30f);
            double nearest = colliders.Min(collider => ReferencePhysics.CastRay(collider, origin, direction));
            int count = Physics.RayCast(origin, direction, length, walls, _hits);
            if (Math.Abs(nearest - length) < 0.001)
                continue; // a borderline case: both results are right
            Assert.That(count > 0, Is.EqualTo(nearest < length), $"ray {i} from {origin} along {direction}");
            if (count == 0)
                continue;
            met++;
            Assert.That(_hits[0].distance, Is.EqualTo(nearest).Within(0.0005), $"ray {i} from {origin} along {direction}");
        }
        Assert.That(met, Is.GreaterThan(500));
    }

    [Test]
    public void CircleCastsStopAtTheFirstContact()
    {
        Scatter(300);
        const float radius = 0.6f,
            close = 0.002f;
        var found = new Collider[1];
        int met = 0;
        for (int i = 0; i < 2000; i++)
        {
            var origin = GetPoint(25);
            var direction = GetDirection();
            float free = 10;
            if (Physics.CircleCast(origin, radius, direction, free, walls, _hits) > 0)
            {
                var hit = _hits[0];
                met++;
                free = hit.distance;
                Assert.That(Touches(free + close), $"circle {i} stopped for nothing");
                if (free == 0)
                    continue;
                Assert.That(
                    Vector2.Distance(hit.point + hit.normal * radius, origin + direction * free),
                    Is.LessThan(close),
                    $"circle {i} does not stand on its hit"
                );
            }
            for (float way = 0; way < free - close; way += 0.05f)
                Assert.That(Touches(way), Is.False, $"circle {i} went through something");

            bool Touches(float way) => Physics.OverlapCircle(origin + direction * way, radius, walls, found) > 0;
        }
        Assert.That(met, Is.GreaterThan(500));
    }

    [Test]
    public void OverlapQueriesFindExactlyWhatReachesInside()
    {
        var colliders = Scatter(300);
        var found = new Collider[colliders.Count];
        for (int i = 0; i < 500; i++)
        {
            var center = GetPoint(20);
            var size = new Vector2(_random.Range(0f, 8f), _random.Range(0f, 8f));
            var angle = _random.Range(0f, 360f);
            Check(
                Physics.OverlapBox(center, size, angle, walls, found),
                (collider, more) => ReferencePhysics.ReachesIntoBox(collider, center, size + new Vector2(more), angle),
                $"box {i}"
            );
            Check(
                Physics.OverlapCircle(center, size.X, walls, found),
                (collider, more) => ReferencePhysics.GetDistance(collider, center) <= size.X + more,
                $"circle {i}"
            );
            Check(
                Physics.OverlapPoint(center, walls, found),
                (collider, more) => ReferencePhysics.GetDistance(collider, center) <= more,
                $"point {i}"
            );
        }

        void Check(int count, Func<Collider, float, bool> reachesInside, string what)
        {
            // Colliders that only just touch may be found or not.
            var doubtful = colliders.Where(collider => reachesInside(collider, 0.001f) && !reachesInside(collider, -0.001f)).ToList();
            Assert.That(
                found[..count].Except(doubtful),
                Is.EqualTo(colliders.Where(collider => reachesInside(collider, 0)).Except(doubtful)),
                what
            );
        }
    }

    [Test]
    public void QueriesSeeEarlierChangesOfTheSameFrame()
    {
        var collider = Make<CircleCollider>(default, wall);
        Assert.That(Find(default), Is.True);

        collider.transform.position = new(500, 0, 0);
        Assert.That((Find(default), Find(new(500, 0))), Is.EqualTo((false, true)));
        collider.radius = 3;
        Assert.That(Find(new(502.9f, 0)), Is.True);
        collider.sceneObject.layer = tank;
        Assert.That((Find(new(500, 0)), Find(new(500, 0), Layers.Mask(tank))), Is.EqualTo((false, true)));
        collider.isTrigger = true;
        Assert.That((Find(new(500, 0), -1), Find(new(500, 0), -1, triggers: true)), Is.EqualTo((false, true)));

        collider.enabled = false;
        collider.transform.position = new(7, 0, 0);
        Assert.That(Find(new(7, 0), -1, triggers: true), Is.False);
        Assert.That(collider.bounds, Is.EqualTo((new Vector2(4, -3), new Vector2(10, 3))), "bounds hold while it is inactive");
        collider.enabled = true;
        Assert.That(Find(new(7, 0), -1, triggers: true), Is.True);
        SceneObject.Destroy(collider.sceneObject);
        Assert.That(Find(new(7, 0), -1, triggers: true), Is.False, "gone at once");

        static bool Find(Vector2 at, int mask = walls, bool triggers = false) =>
            Physics.OverlapPoint(at, mask, new Collider[1], triggers) > 0;
    }

    [Test]
    public void ARayReachesItsFullLength()
    {
        var far = Make<CircleCollider>(new(150, 400), wall);
        Assert.That(Physics.RayCast(default, new(150, 400), 500, walls, _hits), Is.EqualTo(1));
        Assert.That(_hits[0].collider, Is.SameAs(far));
    }

    [Test]
    public void AFullResultBufferKeepsTheFirstResults()
    {
        CircleCollider[] row = [.. new[] { 3, 1, 4, 2 }.Select(x => Make<CircleCollider>(new(x, 0), wall))];
        Assert.That(Physics.RayCast(default, Vector2.UnitX, 9, walls, _hits.AsSpan(0, 2)), Is.EqualTo(2));
        Assert.That(_hits[..2].Select(hit => hit.collider), Is.EqualTo((Collider[])[row[1], row[3]]), "the nearest");

        var found = new Collider[2];
        Assert.That(Physics.OverlapCircle(default, 9, walls, found), Is.EqualTo(2));
        Assert.That(found, Is.EqualTo((Collider[])[row[0], row[1]]), "the oldest");
        Assert.That(Physics.OverlapCircle(default, 9, walls, []), Is.Zero);
    }

    [Test]
    public void ACastThatStartsInContactHasDistanceZeroAndAnOutwardNormal()
    {
        Make<EdgeCollider>(default, wall).path = [new(-2, 0), new(2, 0)];
        Make<BoxCollider>(new(10, 0), wall).size = new(4, 4);
        Assert.That(Push(new(0, 0.3f)), Is.EqualTo((0f, Vector2.UnitY)), "above the edge");
        Assert.That(Push(new(0, -0.3f)), Is.EqualTo((0f, -Vector2.UnitY)), "below it");
        Assert.That(Push(new(11.5f, 0)), Is.EqualTo((0f, Vector2.UnitX)), "inside the box");

        (float, Vector2) Push(Vector2 from)
        {
            Assert.That(Physics.CircleCast(from, 0.5f, new(0.6f, 0.8f), 1, walls, _hits), Is.EqualTo(1));
            return (_hits[0].distance, _hits[0].normal);
        }
    }

    [
        TestCase(float.NaN, 1),
        TestCase(1, float.NaN),
        TestCase(float.PositiveInfinity, 1),
        TestCase(1e30f, 1),
        TestCase(0, float.PositiveInfinity),
        TestCase(0, -1)
    ]
    public void NaNAndInfinityDoNoHarm(float at, float length)
    {
        var odd = Make<BoxCollider>(new(at, 1), wall);
        odd.size = new(length, 1);
        Make<CircleCollider>(new(5, 5), wall);
        var found = new Collider[9];
        Physics.CircleCast(new(at, 0), length, new(length, at), length, walls, _hits);
        Physics.RayCast(new(at, 0), default, length, walls, _hits);
        Physics.OverlapCircle(new(0, at), length, walls, found);
        Physics.OverlapBox(new(0, at), new(length, at), at, walls, found);
        Assert.That(Physics.RayCast(new(5, 0), Vector2.UnitY, 9, walls, _hits), Is.GreaterThan(0));
        Assert.That(_hits.Take(1).Concat(_hits).Any(hit => hit.collider is CircleCollider), "others are still found");
    }

    [Test]
    public void DistancesAreMeasuredBetweenSurfaces()
    {
        var circle = Make<CircleCollider>(default, tank);
        var box = Make<BoxCollider>(new(3, 0), wall);
        Assert.That(Measure(circle, box), Is.EqualTo(2).Within(1e-5));
        circle.enabled = false;
        circle.transform.position = new(2.4f, 0, 0);
        Assert.That(Measure(box, circle), Is.EqualTo(-0.4f).Within(1e-5), "also of inactive ones, negative when they overlap");
        Assert.That(Measure(box, Make<BoxCollider>(new(3, 5), wall)), Is.EqualTo(4).Within(1e-5));
        Assert.That(Physics.Distance(box, Make<PolygonCollider>(default, wall), out _), Is.False, "nothing to measure to");

        static float Measure(Collider a, Collider b)
        {
            Assert.That(Physics.Distance(a, b, out float distance));
            return distance;
        }
    }

    private List<Collider> Scatter(int count)
    {
        var colliders = new List<Collider>();
        for (int i = 0; i < count; i++)
        {
            var at = GetPoint(20);
            if (i % 3 == 0)
            {
                var edge = Make<EdgeCollider>(at, wall);
                edge.path = [default, GetPoint(3)];
                colliders.Add(edge);
            }
            else if (i % 3 == 1)
            {
                var circle = Make<CircleCollider>(at, wall);
                circle.radius = _random.Range(0.2f, 1.2f);
                colliders.Add(circle);
            }
            else
            {
                var polygon = Make<PolygonCollider>(at, wall);
                polygon.path = _hollow;
                colliders.Add(polygon);
            }
        }
        return colliders;
    }

    private static T Make<T>(Vector2 at, int layer)
        where T : Collider
    {
        var made = new SceneObject(typeof(T).Name) { layer = layer };
        made.transform.position = new(at, 0);
        return made.AddComponent<T>();
    }

    private Vector2 GetPoint(float farthest) => new(_random.Range(-farthest, farthest), _random.Range(-farthest, farthest));

    private Vector2 GetDirection()
    {
        var (sine, cosine) = MathF.SinCos(_random.Range(0, MathF.Tau));
        return new(cosine, sine);
    }
}
