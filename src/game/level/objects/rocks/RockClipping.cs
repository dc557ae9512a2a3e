/*
 * Works out on an integer grid which polygons of a surface remain around the cracks, and which
 * mesh vertices line a crack's cut. A caller first passes its shapes through Cut and has
 * AddVerticesForPolyNode number the points of the resulting polygons. Only then can it ask for
 * triangles or for a crack's vertices, since both look points up in that dictionary. Integer
 * points compare exactly, so polygons that share a corner also share its vertex.
 */
using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>Cuts the outlines of cracks out of a rock's surface, in integers of 1/1000 world unit.</summary>
internal static class RockClipping
{
    private const float vector2ToIntVector2Ratio = 1000;
    private const float intVector2ToVector2Ratio = 0.001f;

    // Conversions. Those with a ratio take the number of integers in a unit.

    public static Point64 Vector2ToIntPoint(Vector2 place) => Vector2ToIntPoint(place, vector2ToIntVector2Ratio);

    public static Point64 Vector2ToIntPoint(Vector2 place, float ratio) => (Point64)Vector2ToIntVector2(place, ratio);

    public static IntVector2 Vector2ToIntVector2(Vector2 place) => Vector2ToIntVector2(place, vector2ToIntVector2Ratio);

    public static IntVector2 Vector2ToIntVector2(Vector2 place, float ratio) => new(place * ratio);

    public static Vector2 IntPointToVector2(Point64 point) => new(point.X * intVector2ToVector2Ratio, point.Y * intVector2ToVector2Ratio);

    public static Vector2 IntPointToVector2(Point64 point, float ratio) => new(point.X / ratio, point.Y / ratio);

    public static Vector2 IntVector2ToVector2(IntVector2 point) => IntPointToVector2((Point64)point);

    public static Vector2 IntVector2ToVector2(IntVector2 point, float ratio) => IntPointToVector2((Point64)point, ratio);

    public static Path64 ToShape(IEnumerable<Vector2> outline) => new(outline.Select(static place => Vector2ToIntPoint(place)));

    /// <summary>What is left of a shape, as polygons without regard to their holes.</summary>
    public static List<Path64> Cut(Clipper64 clipper, Path64 shape, List<Path64> cracks, bool reverse)
    {
        // A crack can split a shape into several polygons. The tree holds outer borders as direct
        // children and holes beneath them, so reading only the direct children leaves the holes
        // out.
        var rest = new PolyTree64();
        // Clear drops the paths of the last run but not the options, so a shared clipper needs its
        // options set again here.
        clipper.Clear();
        clipper.PreserveCollinear = false;
        clipper.ReverseSolution = reverse;
        clipper.AddSubject(shape);
        clipper.AddClip(new Paths64(cracks));
        clipper.Execute(ClipType.Difference, FillRule.EvenOdd, rest);
        return [.. Enumerable.Range(0, rest.Count).Select(i => rest[i].Polygon!)];
    }

    /// <summary>Numbers the points that are not yet known.</summary>
    public static void AddVerticesForPolyNode(Path64 polygon, Dictionary<Point64, int> numbers)
    {
        // The count before insertion becomes the number, so numbers run from 0 without gaps and
        // can index a vertex array. A point met again in a neighbouring polygon keeps its first
        // number.
        foreach (var point in polygon)
            numbers.TryAdd(point, numbers.Count);
    }

    public static void AddTrianglesForPolyNode(Path64 polygon, List<int> triangles, Dictionary<Point64, int> numbers, bool invertY)
    {
        // Mirroring y turns the polygon's direction round and with it the winding of the
        // triangles. The corner numbers stay valid, because the order of the points does not
        // change.
        var points = polygon.ConvertAll(point => IntPointToVector2(point) * new Vector2(1, invertY ? -1 : 1));
        foreach (int corner in Triangulator.Triangulate(points) ?? [])
            triangles.Add(numbers[polygon[corner]]);
    }

    /// <summary>The numbers of the vertices along a crack's cut, beginning at the right end of its opening.</summary>
    public static List<int> GetVertexIndicesForCrack(
        Path64 crackShape,
        List<Path64> subjectShapes,
        Clipper64 clipper,
        Dictionary<Point64, int> numbers
    )
    {
        var outline = GetCut(crackShape, subjectShapes, clipper);
        int start = 0;
        for (int i = 0; i < crackShape.Count; i++)
            if (outline.IndexOf(crackShape[i]) is >= 0 and var found)
            {
                // Counts back from the found corner to where the opening begins. If corner 0 was
                // cut off and corner 1 is point 4 of 7, start is 4 - 1 + 7 = 10, which the modulo
                // below turns into 3, the point just before corner 1. The added count allows for
                // found being smaller than i.
                start = found - i + outline.Count;
                break;
            }
        var indices = new List<int>();
        // Points without a number are skipped: a border point inside the opening belongs to the
        // cut's outline, but was removed from the surface and has no vertex.
        for (int i = 0; i < outline.Count; i++)
            if (numbers.TryGetValue(outline[(start + i) % outline.Count], out int number))
                indices.Add(number);
        return indices;
    }

    /// <summary>The part of the crack that lies on the surface, with a point wherever it crosses a border between two shapes.</summary>
    private static Path64 GetCut(Path64 crackShape, List<Path64> subjectShapes, Clipper64 clipper)
    {
        var pieces = new Paths64();
        clipper.Clear();
        clipper.PreserveCollinear = true;
        // The count back from a found corner only works if the result runs the same way as the
        // crack, from the right end over the tip to the left.
        clipper.ReverseSolution = true;
        clipper.AddSubject(crackShape);
        clipper.AddClip(new Paths64(subjectShapes));
        clipper.Execute(ClipType.Intersection, FillRule.EvenOdd, pieces);
        if (pieces.Count < 2)
            return pieces.Count > 0 ? pieces[0] : [];

        // Several pieces are joined by a difference with nothing to subtract. That drops points on
        // straight edges, so the crossings are put back from the pieces afterwards; without them
        // the crack's mesh would skip vertices that the surface has there.
        var merged = new Paths64();
        clipper.Clear();
        clipper.PreserveCollinear = false;
        clipper.AddSubject(pieces);
        clipper.Execute(ClipType.Difference, FillRule.EvenOdd, merged);
        if (merged.Count == 0)
            return [];
        AddPointsOnEdges(merged[0], pieces);
        return merged[0];
    }

    private static void AddPointsOnEdges(Path64 outline, Paths64 pieces)
    {
        var previous = outline[^1];
        // Starting from the last point covers the closing edge too. After an insertion i stays
        // put, so the shortened edge up to the new point is tested again before the walk moves on.
        for (int i = 0; i < outline.Count; )
        {
            var edge = new IntLine2D(new(previous), new(outline[i]));
            if (TryFindPointOn(edge, pieces, out var found))
                outline.Insert(i, found);
            else
                previous = outline[i++];
        }
    }

    private static bool TryFindPointOn(IntLine2D edge, Paths64 pieces, out Point64 found)
    {
        foreach (var piece in pieces)
        foreach (var point in piece)
        {
            // The ends of the edge are excluded, or the same point would be found and inserted
            // without end.
            var place = new IntVector2(point);
            found = point;
            if (place != edge.point0 && place != edge.point1 && edge.PointIsOnLine(place))
                return true;
        }
        found = default;
        return false;
    }
}
