/*
 * Checks the geometric queries on lines, rectangles, spheres and planes with figures simple enough
 * to verify by eye. Most of the cases sit on borders: ends of segments, parallel lines, points
 * exactly on a line and rays that start behind their target. The rule that links the segment tests
 * is that a segment contains its lower end but not its upper one, so that two segments meeting at
 * a height are not both counted there.
 */
using System.Numerics;

namespace Tests.Core;

public sealed class GeometryTests
{
    private static Line2D Segment(float x0, float y0, float x1, float y1) => new(new Vector2(x0, y0), new Vector2(x1, y1));

    [TestCase(5, 3, 5, 0), TestCase(-4, 2, 0, 0), TestCase(14, 1, 10, 0)]
    public void TheClosestPointStaysOnTheSegment(float x, float y, float closestX, float closestY)
    {
        // Points beside the segment drop straight down onto it, and those past an end get that
        // end. The 3D version below must also discard the height of 7.
        Assert.That(Segment(0, 0, 10, 0).GetClosestPoint(new Vector2(x, y)), Is.EqualTo(new Vector2(closestX, closestY)));
        Assert.That(
            Line.GetClosestPoint(Vector3.Zero, new Vector3(10, 0, 0), new Vector3(x, y, 7)),
            Is.EqualTo(new Vector3(closestX, closestY, 0))
        );
    }

    /// <summary>
    /// Seen along the upward line, x = 1 is to the right and inside. A point on the line counts as
    /// inside, even at y = 20, beyond the end of the segment.
    /// </summary>
    [Test]
    public void TheInsideOfALineIsOnItsRight() =>
        Assert.That(
            new[] { new Vector2(1, 5), new Vector2(-1, 5), new Vector2(0, 10), new Vector2(0, 20) }.Select(
                Segment(0, 0, 0, 10).PointIsInside
            ),
            Is.EqualTo([true, false, true, true])
        );

    [TestCase(0, 0, 10, 10, 0, 10, 10, 0, 5f, 5f)]
    [TestCase(3, 0, 3, 10, 0, 5, 10, 5, 3f, 5f, TestName = "upright and level")]
    [TestCase(0, 0, 10, 10, 10, 10, 20, 0, null, null, TestName = "a shared end")]
    [TestCase(0, 0, 4, 0, 5, -1, 5, 1, null, null, TestName = "past the end")]
    [TestCase(0, 0, 10, 0, 5, 0, 15, 0, null, null, TestName = "on each other")]
    [TestCase(2, 0, 2, 9, 4, 0, 4, 9, null, null, TestName = "both upright")]
    public void SegmentsCross(float x0, float y0, float x1, float y1, float x2, float y2, float x3, float y3, float? x, float? y)
    {
        bool crosses = Segment(x0, y0, x1, y1).CheckIntersection(Segment(x2, y2, x3, y3), out Vector2 point);
        // A miss must also reset the point to zero. The shared end is a miss because (10, 10) is
        // the upper end of both segments.
        Assert.That((crosses, point), Is.EqualTo((x != null, new Vector2(x ?? 0, y ?? 0))));
    }

    [Test]
    public void HorizontalLinesCrossASlopeAtEveryHeight()
    {
        // The slope rises 0.7 per unit, so a level line at some height meets it at x = height /
        // 0.7. The small steps try some 700 heights, whose rounding differs, in both orders of the
        // two lines.
        Line2D slope = Segment(0, 0, 10, 7);
        for (float height = 0.01f; height < 7; height += 0.01f)
        {
            Line2D level = Segment(-5, height, 15, height);
            Assert.That((slope.CheckIntersection(level), level.CheckIntersection(slope)), Is.EqualTo((true, true)), $"at {height}");
            Assert.That(slope.Raycast(new Vector2(-5, height), Vector2.UnitX, out Vector2 point), Is.True, $"at {height}");
            Assert.That(point.X, Is.EqualTo(height / 0.7f).Within(1e-4f));
            Assert.That(slope.Raycast(new Vector2(-5, height), -Vector2.UnitX, out _), Is.False, $"behind it at {height}");
        }
    }

    [TestCase(0, 0f), TestCase(4, 4f), TestCase(10, null), TestCase(-1, null)]
    public void ASegmentIncludesOnlyItsLowerEnd(float height, float? expected)
    {
        // The segment is given from top to bottom, so the lower end is found by height and not by
        // order. At 10 there is no result and x is 0.
        Assert.That((Segment(10, 10, 0, 0).XIntersect(height, out float x), x), Is.EqualTo((expected != null, expected ?? 0)));
        // Almost vertical.
        Assert.That(
            (Segment(1000, 0, 1000.0001f, 10).XIntersect(height, out x), x),
            Is.EqualTo((expected != null, expected != null ? 1000 : 0))
        );
    }

    [Test]
    public void ARayFromInsideHitsTheEdgeOfARectangle()
    {
        var rect = new Rect(0, 0, 10, 10);
        Assert.That((rect.Raycast(new Vector2(5, 5), Vector2.UnitY, out Vector2 point), point), Is.EqualTo((true, new Vector2(5, 10))));
        // This ray starts above the rectangle and points away from it.
        Assert.That(rect.Raycast(new Vector2(5, 15), Vector2.UnitY, out _), Is.False);
    }

    [Test]
    public void SphereRaycastsTestTheWholeLine()
    {
        var sphere = new Sphere(new Vector3(0, 0, 5), 1);
        // The ray starts at z = 9, past the sphere, and leads away, yet it hits: what counts is
        // the distance of its line from the centre, 0.9 against a radius of 1.
        Assert.That(sphere.Raycast(new Ray(new Vector3(0.9f, 0, 9), Vector3.UnitZ), 1));
        Assert.That(sphere.Raycast(new Ray(new Vector3(1.1f, 0, 9), Vector3.UnitZ), 1), Is.False);
    }

    /// <summary>
    /// A distance of 2 along +Z puts the plane at z = 2, not at -2, so the point keeps x and y and
    /// gets z = 2.
    /// </summary>
    [Test]
    public void APlanesDistanceIsMeasuredAlongItsNormal() =>
        Assert.That(new Plane(Vector3.UnitZ, 2).NearestPointOnPlane(new Vector3(3, 4, 9)), Is.EqualTo(new Vector3(3, 4, 2)));
}
