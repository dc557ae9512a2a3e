/*
 * Pins down the integer geometry under the floor plans with small shapes whose results can be
 * worked out by hand: lines, polygons, triangulation, outline normals and mesh subdivision.
 * Orientation ties the cases together, as outlines run clockwise with Y upwards, holes run the
 * other way, and the inside of a line is on its right. The polygon checks share _square, which is
 * closed and counter-clockwise, so a test that changes points has to copy it first. Clockwise and
 * CounterClockwise return open rings for the triangulation tests, and GetArea adds up what comes
 * out.
 */
using System.Numerics;
using Game;

namespace Tests.Level;

public sealed class GridGeometryTests
{
    private static readonly List<IntVector2> _square = [new(0, 0), new(10, 0), new(10, 10), new(0, 10), new(0, 0)]; // counter-clockwise

    /// <summary>
    /// The segment runs upwards, so its inside is at positive x. From a point on the segment
    /// itself, a ray towards the inside hits and one towards the outside does not.
    /// </summary>
    [TestCase(0, 5, 1, 0, true)]
    [TestCase(0, 5, -1, 0, false)]
    [TestCase(-3, 5, 1, 0, true)]
    [TestCase(-3, 5, -1, 0, false)]
    public void ARayFromASegmentHitsItToOneSideOnly(int x, int y, float directionX, float directionY, bool hits) =>
        Assert.That(new IntLine2D(new(0, 0), new(0, 10)).Raycast(new(x, y), new(directionX, directionY), out _), Is.EqualTo(hits));

    [Test]
    public void WorldPositionsConvertToGridPoints()
    {
        // A Vector3 is a world position: it is scaled by 32 and loses its Z, which comes back as
        // 0.
        Assert.That(new IntVector2(new Vector3(1, 2, 5)), Is.EqualTo(new IntVector2(32, 64)));
        Assert.That((Vector3)new IntVector2(32, 64), Is.EqualTo(new Vector3(1, 2, 0)));
        // A Vector2 is taken as grid units already and just rounded, with halves going to the even
        // number: 1.5 and 2.5 both give 2.
        Assert.That(new IntVector2(new Vector2(1.5f, 2.5f)), Is.EqualTo(new IntVector2(2, 2)));
    }

    [Test]
    public void ARectangleKeepsItsSidesInOrder()
    {
        // The arguments are two x values and then two y values, in any order. Setting xMin to 9
        // replaces the 1, and as 9 lies beyond the other side at 5, the two swap.
        var rect = new IntRect(5, 1, 7, 3) { xMin = 9 };
        Assert.That((rect.xMin, rect.xMax, rect.yMin, rect.yMax), Is.EqualTo((5, 9, 3, 7)));
    }

    /// <summary>
    /// The steep pair meets at about x = 3000.5, between two grid points, and far enough out for
    /// the products of coordinates to grow large.
    /// </summary>
    [TestCase(0, 0, 4, 4, 0, 4, 4, 0, true, TestName = "SegmentsCross")]
    [TestCase(0, 0, 4, 0, 2, 0, 2, 4, true, TestName = "ASegmentThatEndsOnAnotherCrossesIt")]
    [TestCase(0, 0, 4, 0, 4, 0, 4, 4, false, TestName = "SegmentsThatShareAnEndDoNotCross")]
    [TestCase(0, 0, 4, 0, 2, 0, 6, 0, false, TestName = "SegmentsOnOneLineDoNotCross")]
    [TestCase(3000, -3000, 3001, 3000, 2990, 1, 3010, 1, true, TestName = "SteepSegmentsCross")]
    public void Crossing(int x0, int y0, int x1, int y1, int x2, int y2, int x3, int y3, bool crosses) =>
        Assert.That(new IntLine2D(new(x0, y0), new(x1, y1)).CheckIntersection(new(new(x2, y2), new(x3, y3))), Is.EqualTo(crosses));

    [Test]
    public void LinesIncludeOnlyTheirLowerEndAndHaveAnInside()
    {
        var up = new IntLine2D(new(0, 0), new(0, 10));
        // Counting just the lower end means that a scan through the corner between two rising
        // edges meets one of them, not both.
        Assert.That((up.XIntersect(0f, out _), up.XIntersect(10f, out _)), Is.EqualTo((true, false)));
        // The last point lies on the line's extension beyond its end, and this counts as inside.
        Assert.That(
            (up.PointIsInside(new(5, 5)), up.PointIsInside(new(-5, 5)), up.PointIsInside(new(0, 20))),
            Is.EqualTo((true, false, true))
        );
        Assert.That(new IntLine2D(new(0, 0), new(4, 4)).Parallel(new(new(0, 0), new(4, -4))), Is.True);
        // The two run in opposite directions and share the stretch from (2, 2) to (4, 4).
        Assert.That(new IntLine2D(new(0, 0), new(4, 4)).Overlaps(new(new(6, 6), new(2, 2))), Is.True);
    }

    [Test]
    public void OnlyASimpleClosedPolygonIsValid()
    {
        Assert.That(IntPolygon2D.IsValid(_square), Is.True);
        // The range drops the repeated first point, which is what closes the polygon.
        Assert.That(IntPolygon2D.IsValid(_square[..4]), Is.False, "open");
        Assert.That(IntPolygon2D.IsValid([new(0, 0), new(10, 0), new(10, 10), new(10, 0), new(0, 0)]), Is.False, "a corner twice");
        // Two of its sides cross at (5, 5), although no corner occurs twice.
        Assert.That(IntPolygon2D.IsValid([new(0, 0), new(10, 10), new(10, 0), new(0, 10), new(0, 0)]), Is.False, "a bow tie");
    }

    /// <summary>
    /// With one side included and the other not, a point on the border between two adjoining
    /// polygons belongs to one of them.
    /// </summary>
    [TestCase(5, 5, true), TestCase(10, 5, false), TestCase(0, 5, true), TestCase(10, 10, false)]
    public void APolygonContainsItsLeftEdgeButNotItsRightOne(int x, int y, bool inside) =>
        Assert.That(IntPolygon2D.ContainsPoint(_square, new(x, y)), Is.EqualTo(inside));

    // The square's corners are (0, 0) and (10, 10).
    [TestCase(2, 2, 8, 3, true, TestName = "ASegmentInsideIsContained")]
    [TestCase(2, 2, 12, 3, false, TestName = "ASegmentThatLeavesIsNot")]
    [TestCase(0, 0, 5, 5, true, TestName = "ASegmentFromACornerInwardsIs")]
    [TestCase(0, 0, 10, 10, true, TestName = "ADiagonalIs")]
    [TestCase(0, 0, 10, 0, false, TestName = "AnEdgeIsNot")]
    [TestCase(0, 10, 0, 0, false, TestName = "TheClosingEdgeIsNot")]
    public void ContainedSegments(int x0, int y0, int x1, int y1, bool inside) =>
        Assert.That(IntPolygon2D.ContainsLine(_square, new(new(x0, y0), new(x1, y1))), Is.EqualTo(inside));

    [Test]
    public void APolygonContainsWhatLiesInIt()
    {
        List<IntVector2> inner = [new(2, 2), new(4, 2), new(4, 4), new(2, 2)],
            half = [new(0, 0), new(10, 0), new(10, 10), new(0, 0)];
        Assert.That(IntPolygon2D.ContainsPolygon(_square, inner), Is.True);
        Assert.That(IntPolygon2D.ContainsPolygon(inner, _square), Is.False);
        // Its long side runs through the square's interior, which sets it apart from the square
        // itself, whose sides are all on the border.
        Assert.That(IntPolygon2D.ContainsPolygon(_square, half), Is.True, "all its corners are shared");
        Assert.That(IntPolygon2D.ContainsPolygon(_square, _square), Is.False);
    }

    [Test]
    public void OutlinesAreTurnedClockwise()
    {
        // A copy, because CorrectWindingOrder reverses in place and _square is shared.
        List<IntVector2> points = [.. _square];
        IntPolygon2D.CorrectWindingOrder(points);
        // Called through Enumerable because the list's own Reverse would turn _square itself and
        // return nothing.
        Assert.That(points, Is.EqualTo(Enumerable.Reverse(_square)));
        // A second call must change nothing, so callers need not know which way a list runs.
        IntPolygon2D.CorrectWindingOrder(points);
        Assert.That(points, Is.EqualTo(Enumerable.Reverse(_square)));
    }

    [Test]
    public void TriangulatingAPolygonWithHolesKeepsItsArea()
    {
        // The outline's corner nearest to the small hole is hidden behind the bridge to the large one.
        var outline = Clockwise(0, 0, 12, 12);
        List<List<IntVector2>> holes = [CounterClockwise(3, 2, 9, 7), CounterClockwise(1, 4, 2, 5)];
        IntPolygon2D.AddHolesToPoints(outline, holes);
        // Joining a hole adds its 4 corners and repeats the two ends of the bridge, hence 6
        // points. The holes list is emptied as they are used up.
        Assert.That((holes.Count, outline.Count), Is.EqualTo((0, 4 + 6 + 6)));
        // The outline covers 144, the large hole 30 and the small one 1, which leaves 113.
        Assert.That(GetArea(outline, Triangulator.Triangulate(outline)!), Is.EqualTo(12 * 12 - 6 * 5 - 1));
    }

    [Test]
    public void HolesAreJoinedToCornersThatTheySee()
    {
        // The left hole sees nothing of the outline to its right, until the other one is a part of it.
        var outline = Clockwise(0, 0, 12, 12);
        List<List<IntVector2>> holes = [CounterClockwise(1, 4, 2, 5), CounterClockwise(3, 2, 9, 7)];
        var joined = IntPolygon2D.GetPointList(outline, holes);
        Assert.That((holes.Count, joined.Count), Is.EqualTo((0, 4 + 6 + 6)));
        Assert.That(GetArea(joined, Triangulator.Triangulate(joined)!), Is.EqualTo(12 * 12 - 6 * 5 - 1));
    }

    [Test]
    public void AConvexPolygonIsAFan()
    {
        var hexagon = new List<IntVector2> { new(0, 2), new(2, 4), new(4, 4), new(6, 2), new(4, 0), new(2, 0) };
        // The method is told just the number of corners, so the caller must know that the polygon
        // is convex. Six corners give 4 triangles, or 12 indices.
        int[] triangles = Triangulator.GetConvexTriangles(hexagon.Count);
        // The 6 by 4 rectangle around it loses four corner triangles of area 2, so 24 - 8 = 16.
        Assert.That((triangles.Length, GetArea(hexagon, triangles)), Is.EqualTo((12, 16)));
    }

    [Test]
    public void OnlyClockwisePolygonsAreTriangulated()
    {
        var triangles = Triangulator.Triangulate(Clockwise(0, 0, 10, 10))!;
        Assert.That((triangles.Length, GetArea(Clockwise(0, 0, 10, 10), triangles)), Is.EqualTo((6, 100)));
        // The wrong direction gives an empty array, not null.
        Assert.That(Triangulator.Triangulate(CounterClockwise(0, 0, 10, 10)), Is.Empty);
    }

    [Test]
    public void AStripRepeatsItsTextureAWholeNumberOfTimes()
    {
        Vector2[] ring = [new(0, 0), new(10, 0), new(10, 10), new(0, 10)];
        // The ring is 40 long, and 39 is the nearest multiple of 3: the texture fits 13 times and
        // is stretched slightly, so that no seam shows where the strip closes.
        Assert.That(Triangulator.CreateMeshStrip(ring, ring, 1, 3).uv[8].X, Is.EqualTo(39).Within(0.0001));
    }

    [Test]
    public void CornerNormalsOffsetBothEdgesByOne()
    {
        Vector2[] ring = [new(0, 0), new(5, 0), new(10, 0), new(10, 10), new(0, 10)];
        // At the square corner the vector is longer than one, as it moves both edges out by one.
        // At (5, 0), where the outline runs straight on, it is a plain unit normal.
        Assert.That(Polygon.GetPolygonNormals(ring)[..2], Is.EqualTo(new Vector2[] { new(-1, -1), new(0, -1) }));
        // The mean of the five points would be (5, 4), so the extra point on the lower side must
        // carry no weight.
        Assert.That(Polygon.FindCentroid(ring), Is.EqualTo(new Vector2(5, 5)));
    }

    [Test]
    public void TrianglesFindTheirCommonSide()
    {
        var triangle = new IntTriangle2D(new(0, 0), new(10, 0), new(0, 10));
        Assert.That(triangle.IsAdjacent(new IntTriangle2D(new(0, 10), new(10, 0), new(10, 10)), out var other), Is.True);
        // The point returned is this triangle's own corner opposite the common side, not the
        // neighbour's.
        Assert.That(other, Is.EqualTo(new IntVector2(0, 0)));
        Assert.That(triangle.IsAdjacent(new IntTriangle2D(new(0, 0), new(-5, 0), new(0, -5)), out _), Is.False, "a corner only");
        // The triangle shares two sides with the ring. The closing one is reported, with the index
        // of the point where it ends.
        Assert.That(triangle.IsAdjacent(_square[..4], out int index, out other), Is.True);
        Assert.That((index, other), Is.EqualTo((0, new IntVector2(10, 0))), "from the last point of the ring to the first");

        var real = new Triangle2D(new(0, 0), new(1, 0), new(0, 1));
        // The second corner is off by the smallest step a float can make there, and must still
        // count as the same point.
        Assert.That(real.IsAdjacent(new Triangle2D(new(0, 0), new(0, 1.0000001f), new(-1, 0)), out var corner), Is.True);
        Assert.That(corner, Is.EqualTo(new Vector2(1, 0)));
    }

    [Test]
    public void SubdividingATriangleKeepsItsSlope()
    {
        // The corners lie in the plane z = 2 * (x - 0.5) + (y - 0.5). Cuts at x = 1 and y = 1 must
        // therefore add (1, 0.5, 1) and (1, 1, 1.5).
        List<Vector3> vertices = [new(0.5f, 0.5f, 0), new(1.5f, 0.5f, 2), new(0.5f, 1.5f, 1)];
        List<int> triangles = [0, 1, 2];
        MeshSubdivision.SubdivideMesh(vertices, triangles, spacing: 1, mergeTolerance: 0.01f);
        Assert.That(vertices, Does.Contain(new Vector3(1, 0.5f, 1)).And.Contain(new Vector3(1, 1, 1.5f)));
        Assert.That(
            vertices,
            Has.All.Matches<Vector3>(vertex => MathF.Abs(vertex.Z - 2 * (vertex.X - 0.5f) - (vertex.Y - 0.5f)) < 0.0001f)
        );
    }

    private static List<IntVector2> Clockwise(int xMin, int yMin, int xMax, int yMax) =>
        [new(xMin, yMin), new(xMin, yMax), new(xMax, yMax), new(xMax, yMin)];

    private static List<IntVector2> CounterClockwise(int xMin, int yMin, int xMax, int yMax) =>
        [new(xMin, yMin), new(xMax, yMin), new(xMax, yMax), new(xMin, yMax)];

    /// <summary>
    /// The minus sign makes clockwise triangles positive. One that is turned the wrong way lowers
    /// the sum, so a matching area also speaks for the direction.
    /// </summary>
    private static float GetArea(List<IntVector2> points, int[] triangles) =>
        triangles.Chunk(3).Sum(corners => -IntTriangle2D.CalculateSignedArea(points[corners[0]], points[corners[1]], points[corners[2]]));
}
