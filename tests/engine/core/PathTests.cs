/*
 * Checks paths of straight lines and of arcs, from their text in a sheet to the positions found on
 * them. ReadLines and ReadArcs wrap the given fields in a one-object scene, and Load takes the
 * path component from it, so most tests work on a path that has been through the real reader. The
 * search on single arcs is tested directly with the quarter circle from GetQuarter. Lengths and
 * positions are compared with a tolerance where arcs or rounding are involved.
 */
using System.Numerics;

namespace Tests.Core;

public sealed class PathTests : EngineTest
{
    private static T Load<T>(Content content)
        where T : Component => content.MakeScene("Yard")![0].GetComponent<T>()!;

    /// <summary>
    /// Of the three braces, the outer two stand for one literal brace of the sheet and the inner
    /// one holds the fields. The place is put behind the object name, where its transform fields
    /// belong.
    /// </summary>
    private static LinearPath ReadLines(string fields, string place = "") =>
        Load<LinearPathBehaviour>(
            TestSheets.ReadCorrect($"scene Yard\n  Outline  {place}\n    + LinearPathBehaviour  path={{{fields}}}")
        ).path;

    private static ArcSplinePath ReadArcs(string fields) =>
        Load<ArcSplinePathBehaviour>(
            TestSheets.ReadCorrect($"scene Yard\n  Outline\n    + ArcSplinePathBehaviour  path={{{fields}}}")
        ).path;

    private static void AssertNear(Vector3 actual, Vector3 expected) =>
        Assert.That(Vector3.Distance(actual, expected), Is.LessThan(0.001f), $"{actual} instead of {expected}");

    /// <summary>
    /// The lines measure 5 and 6, doubled by the scale to 22; the closing line of the loop is not
    /// counted. The arc path runs 4 straight along x and then turns back in a half circle of radius
    /// 2, which is 2π long.
    /// </summary>
    [TestCase("LinearPathBehaviour", "points=[(0, 0), (3, 4), (3, 10)] loop=true pointSize=0.5 constraints=Z", 22)]
    [TestCase(
        "ArcSplinePathBehaviour",
        "points=[{rotation=(0, 90, 0)}, {position=(4, 0) rotation=(0, 90, 0)}, {position=(4, 4) rotation=(0, 270, 0)}] constraints=Z",
        2 * (4 + 2 * MathF.PI)
    )]
    public void APathInASheetHasItsLengthAndIsTheSameWhenWrittenAndReadAgain(string component, string path, float length)
    {
        var content = TestSheets.ReadCorrect($"scene Yard\n  Outline  scale=(2, 2, 2)\n    + {component}  path={{{path}}}");
        var text = Write(content);
        // The first writing brings the text into its standard form, so the comparison is between
        // two written texts and not with the input.
        Assert.That(Write(TestSheets.ReadCorrect(text)), Is.EqualTo(text));
        if (component == nameof(LinearPathBehaviour))
            Assert.That(Load<LinearPathBehaviour>(content).path.distance, Is.EqualTo(length), "scaled, without the closing line");
        else
            Assert.That(Load<ArcSplinePathBehaviour>(content).path.distance, Is.EqualTo(length / 2).Within(0.001f), "local");

        static string Write(Content content)
        {
            var writer = new ItemWriter(content);
            writer.WriteScene("Yard", content.MakeScene("Yard")!);
            return writer.ToString();
        }
    }

    [Test]
    public void ACopyOfAnOutlineStandsWhereTheCopyStands()
    {
        var original = Load<LinearPathBehaviour>(
            TestSheets.ReadCorrect("scene Yard\n  Outline\n    + LinearPathBehaviour  path={points=[(0, 0), (3, 4)]}")
        );
        var copy = SceneObject.Copy(original);
        // The copy is moved after copying, so its points must follow its own transform while those
        // of the original stay.
        copy.transform.position = new(10, 0, 0);
        Assert.That((copy.path[1]!.position, original.path[1]!.position), Is.EqualTo((new Vector3(13, 4, 0), new Vector3(3, 4, 0))));
    }

    /// <summary>
    /// The path is 5 + 6 = 11 long. Distance 2.5 is half of the first line, 8 is 3 up the second,
    /// and values outside the path give its start or end. Time is the share of the length and is
    /// limited in the same way.
    /// </summary>
    [TestCase(-1, 0, 0), TestCase(2.5f, 1.5f, 2), TestCase(8, 3, 7), TestCase(99, 3, 10)]
    public void PositionsByDistanceStayOnThePath(float distance, float x, float y)
    {
        var path = ReadLines("points=[(0, 0), (3, 4), (3, 10)] loop=true");
        AssertNear(path.PositionAtDistance(distance), new(x, y, 0));
        AssertNear(path.PositionAtTime(distance / path.distance), new(x, y, 0));
    }

    [Test]
    public void PointsKeepTheirDistanceAndThePlane()
    {
        var path = new LinearPath();
        path.Initialize();
        // Three equal coordinates of 2 / √3 make a distance of 2 from the first point, which is
        // also the smallest distance kept below.
        AssertNear(path[1]!.position, new(2 / MathF.Sqrt(3)));
        path.constraints = PathConstraints.Z;
        // The constraint removes z = 3, and the remaining 0.5 is too close to the first point, so
        // it is pushed out to 2 in the same direction.
        path[1]!.SetPosition(new(0, 0.5f, 3));
        AssertNear(path[1]!.position, new(0, 2, 0));
        path[1]!.SetPosition(path[0]!.position);
        AssertNear(path[1]!.position, new(0, 2, 0)); // on the side where it stood
        // The new end goes to (0, 6, 0), 4 past the last point. Index -5 is taken as 0, which
        // moves the others up by one, and a point inserted without a position lands halfway
        // between its neighbours.
        path.AddPointAtEnd();
        path.InsertPoint(-5, new(-9, 0, 0));
        path.InsertPoint(3);
        Assert.That(
            Enumerable.Range(0, path.points).Select(i => (path[i]!.index, path[i]!.position)),
            Is.EqualTo(
                new[]
                {
                    (0, new Vector3(-9, 0, 0)),
                    (1, Vector3.Zero),
                    (2, new Vector3(0, 2, 0)),
                    (3, new Vector3(0, 4, 0)), // midway
                    (4, new Vector3(0, 6, 0)),
                }
            )
        );
    }

    [Test]
    public void APathKeepsTwoPoints()
    {
        var path = ReadLines("points=[(0, 0), (4, 0), (8, 0), (12, 0)]");
        // Repeated indexes and those outside the path are ignored. Points 3 and 1 go, and the one
        // at x = 8 gets the new index 1.
        path.RemovePoints([3, 1, 9, 1, -1]);
        Assert.That((path.points, path[1]!.localPosition.X, path[1]!.index), Is.EqualTo((2, 8f, 1)));
        // Removing both would leave less than a line, so nothing goes.
        path.RemovePoints([0, 1]);
        Assert.That(path.points, Is.EqualTo(2));
    }

    /// <summary>
    /// A new point stays at least 2 away from both ends: x = 1 is moved to 2 and 9.5 to 8, while 5
    /// may stay.
    /// </summary>
    [TestCase(1, 5, 2), TestCase(9.5f, 0, 8), TestCase(5, 3, 5)]
    public void ANewPointKeepsItsDistanceFromTheEndsOfItsLine(float x, float y, float nearestX)
    {
        var path = ReadLines("points=[(0, 0), (10, 0)]");
        AssertNear(path[1]!.GetNearestPosition(new Vector3(x, y, 0)), new(nearestX, 0, 0));
        var ray = new Ray(new(x, y, -10), Vector3.UnitZ);
        AssertNear(path.NearestPosition(ray, out int index), new(nearestX, 0, 0));
        Assert.That(index, Is.EqualTo(x == 1 ? 0 : 1), "the lower one of two equally near");
        // The ray selects a point when it passes near enough: 9.5 is close to the end at 10, the
        // other rays hit none.
        Assert.That(path.GetSelectedPoint(ray), Is.EqualTo(x == 9.5f ? 1 : -1));
        // A place too near the end is pushed back to x = 8; otherwise the result is where the ray
        // meets the plane of the path.
        AssertNear(path.NearestPointToEnd(ray), x == 9.5f ? new(8, 0, 0) : new(x, y, 0));
    }

    // The tangents point along z, as those of points without a rotation.
    [TestCase("(4, 0, 0)", 2 * MathF.PI, 1, 0, 1, 3, 0, 1, TestName = "two half circles")]
    [TestCase("(0, 0, 4)", 4, 0, 0, 1, 0, 0, 3, TestName = "straight")]
    [TestCase("(2, 0, 2)", MathF.PI, 0.292893f, 0, 0.707107f, 1.707107f, 0, 1.292893f, TestName = "two quarters")]
    public void ArcsLeadSmoothlyFromPointToPoint(string end, float length, float x0, float y0, float z0, float x1, float y1, float z1)
    {
        // The empty braces are a point with default values, at the origin. For the two quarters
        // the radius is 1 and the length 2 * π / 2; time 0.25 is 45 degrees into the first, at x =
        // 1 - cos 45° = 0.292893 and z = sin 45° = 0.707107.
        var path = ReadArcs($"points=[{{}}, {{position={end}}}]");
        Assert.That(path.distance, Is.EqualTo(length).Within(0.001f));
        AssertNear(path.PositionAtTime(0.25f), new(x0, y0, z0));
        AssertNear(path.PositionAtTime(0.75f), new(x1, y1, z1));
        AssertNear(path.PositionAtTime(1), path[1]!.position);
    }

    [Test]
    public void ANearlyStraightArcStaysOnItsLine()
    {
        // 36.87 degrees is the rounded direction of (3, 0, 4), so the tangents miss the chord by a
        // trace. An arc through them has a huge radius, whose rounding errors must not move the
        // points off the line.
        var path = ReadArcs("points=[{rotation=(0, 36.87, 0)}, {position=(3, 0, 4) rotation=(0, 36.87, 0)}]");
        for (float time = 0; time <= 1; time += 0.125f)
        {
            AssertNear(path.PositionAtTime(time), new Vector3(3, 0, 4) * time);
            AssertNear(path[1]!.GetInfoAtTime(time).tangent, new(0.6f, 0, 0.8f));
        }
    }

    /// <summary>
    /// The place (0, 5, 2) drops onto the far end of the quarter, after its full length of π. The
    /// place (2, 0, -1) lies before the start, so the search fails with distance 0.
    /// </summary>
    [TestCase(0, 5, 2, MathF.PI), TestCase(2, 0, -1, null)]
    public void TheDistanceAlongAnArcIsMeasuredInItsPlane(float x, float y, float z, float? expected)
    {
        bool isBeside = !ArcSplineSearch.NearestDistanceAlongSegment(GetQuarter(0), new(x, y, z), reverse: false, out float distance);
        Assert.That((isBeside, distance), Is.EqualTo((expected is null, expected ?? 0)).Within(0.001f));
        // The plane of the arc need not pass through the origin.
        ArcSplineSearch.NearestDistanceAlongSegment(GetQuarter(7), new(x, y, z), reverse: false, out float raised);
        Assert.That(raised, Is.EqualTo(distance).Within(0.001f));
    }

    /// <summary>
    /// For a place outside the angle of the arc the nearer end wins: from (-2, -1) the squared
    /// distances are 17 to (2, 0) and 13 to (0, 2). The place (3, 3) lies on the diagonal and gives
    /// the middle of the arc, √2 in both directions.
    /// </summary>
    [TestCase(-2, -1, 0, 2), TestCase(-1, -2, 2, 0), TestCase(3, 3, 1.414214f, 1.414214f)]
    public void ARayOrAPlaceBesideAnArcGivesItsNearerEnd(float x, float z, float nearestX, float nearestZ)
    {
        var place = new Vector3(x, 9, z);
        var ray = new Ray(place, -Vector3.UnitY);
        Vector3 nearest = ArcSplineSearch.NearestPointOnSegment(GetQuarter(0), ray, reverse: false, Vector3.Zero, out _);
        AssertNear(nearest, new(nearestX, 0, nearestZ));
        AssertNear(ArcSplineSearch.NearestPointOnSegment(GetQuarter(0), place, reverse: false), nearest);
    }

    [Test]
    public void ANewPointTakesTheDirectionOfThePathWhereItIsInserted()
    {
        var path = ReadArcs("points=[{}, {position=(20, 0, 20) rotation=(0, 90, 0)}]");
        // The position is taken before the insertion, while time 0.25 still refers to the single
        // quarter from z to x.
        path.InsertPoint(1, path.PositionAtTime(0.25f));
        float angle = MathF.PI / 8; // a quarter of a quarter circle
        AssertNear(path[1]!.tangent, new(MathF.Sin(angle), 0, MathF.Cos(angle)));
        path.AddPointAtEnd();
        // After the insertion the new end has index 3 and continues in the direction of the last
        // point.
        AssertNear(path[3]!.tangent, Vector3.UnitX);
    }

    /// <summary>
    /// The values must agree with each other: both axes are as long as the radius, and arcLength is
    /// radius * angle = 2 * π / 2. The arc runs from (2, height, 0) to (0, height, 2).
    /// </summary>
    private static ArcSplinePathPointSegment GetQuarter(float height) =>
        new()
        {
            center = new(0, height, 0),
            axis0 = new(2, 0, 0),
            axis1 = new(0, 0, 2),
            radius = 2,
            angle = MathF.PI / 2,
            arcLength = MathF.PI,
        };
}
