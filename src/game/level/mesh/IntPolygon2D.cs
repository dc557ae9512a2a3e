using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>
/// A polygon of grid points, and functions on lists of such points. A closed list repeats its first point at the end; an open ring does
/// not. Outlines run clockwise and holes counter-clockwise, with y up. What has no caller is for a level editor.
/// </summary>
public sealed class IntPolygon2D(List<Point64> points)
{
    public List<IntVector2> points = ConvertIntPointsToGridPoints(points);

    /// <summary>Null until a caller adds some.</summary>
    public List<List<IntVector2>>? holes;

    public static List<IntVector2> ConvertIntPointsToGridPoints(List<Point64> points)
    {
        var converted = new List<IntVector2>(points.Count);
        foreach (var point in points)
            converted.Add(new IntVector2((float)point.X, point.Y));
        return converted;
    }

    /// <summary>Whether a closed list is a simple polygon: no repeated points and no intersecting edges.</summary>
    public static bool IsValid(IReadOnlyList<IntVector2> points)
    {
        if (points.Count < 3 || points[0] != points[^1])
            return false;
        for (int i = 1; i < points.Count; i++)
        {
            var edge = new IntLine2D(points[i - 1], points[i]);
            for (int j = 1; j < i; j++)
                if (points[i] == points[j] || edge.CheckIntersection(new(points[j - 1], points[j])))
                    return false;
        }
        return true;
    }

    /// <summary>Makes a closed list run clockwise.</summary>
    public static void CorrectWindingOrder(List<IntVector2> points)
    {
        int doubleArea = 0;
        for (int i = 1; i < points.Count; i++)
            doubleArea += (points[i].x - points[i - 1].x) * (points[i].y + points[i - 1].y);
        if (doubleArea < 0)
            points.Reverse();
    }

    /// <summary>Whether both lists hold the same points, in any order.</summary>
    public static bool Compare(IReadOnlyList<IntVector2> points0, IReadOnlyList<IntVector2> points1)
    {
        if (points0.Count != points1.Count)
            return false;
        foreach (var point in points0)
            if (!points1.Contains(point))
                return false;
        return true;
    }

    /// <summary>Whether a closed list contains the point. Excludes its corners.</summary>
    public static bool ContainsPoint(IReadOnlyList<IntVector2> points, IntVector2 point)
    {
        bool inside = false;
        for (int i = 1; i < points.Count; i++)
        {
            if (points[i] == point)
                return false;
            inside ^= IsLeftOf(new(points[i - 1], points[i]), (Vector2)point);
        }
        return inside;
    }

    /// <summary>Whether a closed list contains a segment, judged by its ends only. Edges in between are ignored.</summary>
    public static bool ContainsLine(IReadOnlyList<IntVector2> points, IntLine2D line)
    {
        Vector2 point0 = (Vector2)line.point0,
            point1 = (Vector2)line.point1;
        int index0 = -1,
            index1 = -1;
        bool inside0 = false,
            inside1 = false,
            middleInside = false;
        for (int i = 1; i < points.Count; i++)
        {
            if (points[i] == line.point0)
                index0 = i;
            if (points[i] == line.point1)
                index1 = i;
            var edge = new IntLine2D(points[i - 1], points[i]);
            inside0 ^= IsLeftOf(edge, point0);
            inside1 ^= IsLeftOf(edge, point1);
            middleInside ^= IsLeftOf(edge, (point0 + point1) / 2);
        }
        if (index0 < 0 || index1 < 0)
            return (index0 >= 0 || inside0) && (index1 >= 0 || inside1);

        int steps = Math.Abs(index0 - index1);
        return steps != 1 && middleInside && points.Count != steps + 2;
    }

    /// <summary>Whether a point of the second closed list lies in the first, or all of them are corners of the first.</summary>
    public static bool ContainsPolygon(IReadOnlyList<IntVector2> points0, IReadOnlyList<IntVector2> points1)
    {
        int shared = 0;
        for (int i = 1; i < points1.Count; i++)
        {
            bool isCorner = false,
                inside = false;
            for (int j = 1; j < points0.Count && !isCorner; j++)
            {
                isCorner = points0[j] == points1[i];
                if (!isCorner && new IntLine2D(points0[j - 1], points0[j]).XIntersect(points1[i].y, out int x) && x <= points1[i].x)
                    inside = !inside;
            }
            if (isCorner)
                shared++;
            else if (inside)
                return true;
        }
        return shared == points1.Count - 1 && points1.Count < points0.Count;
    }

    /// <summary>Whether the path turns left at the point.</summary>
    public static bool PointIsObtuse(IntVector2 point, IntVector2 previousPoint, IntVector2 nextPoint) =>
        Turn(previousPoint, point, nextPoint) > 0;

    /// <summary>
    /// Merges holes into the outline with bridges (pairs of opposite edges), which gives a single ring. Merged holes are removed
    /// from the list.
    /// </summary>
    public static void AddHolesToPoints(List<IntVector2> points, List<List<IntVector2>> holes)
    {
        while (holes.Count > 0 && FindBridge(points, holes) is { } bridge)
        {
            var hole = holes[bridge.hole];
            bool shared = hole[bridge.vertex] == points[bridge.point];
            var way = new List<IntVector2>(hole.Count + 2);
            if (!shared)
                way.Add(points[bridge.point]);
            for (int i = 0; i < hole.Count; i++)
                way.Add(hole[(bridge.vertex + i) % hole.Count]);
            if (!shared)
                way.Add(hole[bridge.vertex]);
            points.InsertRange(bridge.point, way);
            holes.RemoveAt(bridge.hole);
        }
    }

    private readonly record struct Bridge(long length, int hole, int vertex, int point) : IComparable<Bridge>
    {
        public int CompareTo(Bridge other) =>
            (length, hole, vertex, point).CompareTo((other.length, other.hole, other.vertex, other.point));
    }

    /// <summary>
    /// The shortest unobstructed bridge from a convex corner of a hole to the outline. If a hole touches the outline, any corner
    /// will do.
    /// </summary>
    private static Bridge? FindBridge(List<IntVector2> points, List<List<IntVector2>> holes)
    {
        for (Bridge? blocked = null; ; )
        {
            Bridge? best = null;
            for (int h = 0; h < holes.Count; h++)
            for (int v = 0; v < holes[h].Count; v++)
            {
                bool convex = PointIsObtuse(holes[h][v], GetPrevious(holes[h], v), GetNext(holes[h], v));
                for (int p = 0; p < points.Count; p++)
                {
                    if (!convex && holes[h][v] != points[p])
                        continue;
                    var bridge = new Bridge(GetSqrDistance(holes[h][v], points[p]), h, v, p);
                    if ((best is null || bridge.CompareTo(best.Value) < 0) && (blocked is null || bridge.CompareTo(blocked.Value) > 0))
                        best = bridge;
                }
            }
            if (best is null || IsFree(best.Value, points, holes))
                return best;
            blocked = best;
        }
    }

    private static bool IsFree(Bridge bridge, List<IntVector2> points, List<List<IntVector2>> holes)
    {
        IntVector2 start = holes[bridge.hole][bridge.vertex],
            end = points[bridge.point];
        // An outline that touches itself visits a point twice, but only one of these corners faces the hole.
        var towardsHole = start != end ? start : GetNext(holes[bridge.hole], bridge.vertex);
        if (!OpensTowards(GetPrevious(points, bridge.point), end, GetNext(points, bridge.point), towardsHole))
            return false;
        if (start == end)
            return true;
        if (Blocks(points, start, end))
            return false;
        foreach (var hole in holes)
            if (Blocks(hole, start, end))
                return false;
        return true;
    }

    /// <summary>Whether the point lies on the inner side of a clockwise corner.</summary>
    private static bool OpensTowards(IntVector2 previous, IntVector2 corner, IntVector2 next, IntVector2 point)
    {
        bool insideFirst = Turn(previous, corner, point) < 0,
            insideSecond = Turn(corner, next, point) < 0;
        return Turn(previous, corner, next) < 0 ? insideFirst && insideSecond : insideFirst || insideSecond || previous == next;
    }

    /// <summary>Whether a ring intersects the segment or has a corner on it.</summary>
    private static bool Blocks(List<IntVector2> ring, IntVector2 start, IntVector2 end)
    {
        var previous = ring[^1];
        long previousSide = Turn(start, end, previous);
        foreach (var point in ring)
        {
            long side = Turn(start, end, point);
            if (side == 0 && point != start && point != end && new IntLine2D(start, end).Contains(point))
                return true;
            if (
                Math.Sign(side) * Math.Sign(previousSide) < 0
                && Math.Sign(Turn(previous, point, start)) * Math.Sign(Turn(previous, point, end)) < 0
            )
                return true;
            previous = point;
            previousSide = side;
        }
        return false;
    }

    /// <summary>
    /// Nearest hit of a ray with an open ring, and the end index of the edge that was hit. Without raycastAll, returns the first
    /// hit found.
    /// </summary>
    public static bool RaycastShape(
        IntVector2 origin,
        Vector2 direction,
        List<IntVector2> shape,
        out IntVector2 nearestPoint,
        out int index,
        bool raycastAll = true
    )
    {
        nearestPoint = default;
        index = -1;
        long nearest = -1;
        for (int i = 0; i < shape.Count; i++)
        {
            var edge = new IntLine2D(GetPrevious(shape, i), shape[i]);
            if (edge.point0 == origin || edge.point1 == origin || !edge.Raycast(origin, direction, out var point))
                continue;
            long distance = GetSqrDistance(origin, point);
            if (nearest >= 0 && distance >= nearest)
                continue;
            nearestPoint = point;
            index = i;
            nearest = distance;
            if (!raycastAll)
                return true;
        }
        return nearest > 0;
    }

    public static bool RaycastShape(IntVector2 origin, Vector2 direction, List<IntVector2> shape) =>
        RaycastShape(origin, direction, shape, out _, out _, raycastAll: false);

    public static bool RaycastShapes(IntVector2 origin, Vector2 direction, List<List<IntVector2>> shapes)
    {
        foreach (var shape in shapes)
            if (RaycastShape(origin, direction, shape))
                return true;
        return false;
    }

    /// <summary>Whether the open ring blocks the line between two points.</summary>
    public static bool RaycastShape(IntVector2 origin, IntVector2 destination, List<IntVector2> shape)
    {
        long length = GetSqrDistance(origin, destination);
        for (int i = 0; i < shape.Count; i++)
        {
            var edge = new IntLine2D(GetPrevious(shape, i), shape[i]);
            if (edge.point0 == origin || edge.point1 == origin || !edge.Raycast(origin, (Vector2)(destination - origin), out var point))
                continue;
            if (GetSqrDistance(origin, point) < length && point != destination)
                return true;
        }
        return false;
    }

    /// <summary>Index of an outline corner that is visible from the origin, looking to the right; -1 if there is none.</summary>
    public static int FindVisiblePointIndex(IntVector2 origin, List<IntVector2> points, List<List<IntVector2>> holes)
    {
        if (!RaycastShape(origin, Vector2.UnitX, points, out var hit, out int after))
            return -1;
        int before = after > 0 ? after - 1 : points.Count - 1;
        if (points[after] == hit)
            return after;
        if (points[before] == hit)
            return before;

        int lower = points[after].y < points[before].y ? after : before;
        if (IsVisible(lower))
            return lower;
        var view = new IntTriangle2D(origin, points[lower], hit);
        for (int i = 0; i < points.Count; i++)
            if (i != lower && view.ContainsPoint(points[i]) && IsVisible(i))
                return i;
        return -1;

        bool IsVisible(int index) =>
            !RaycastShapes(origin, (Vector2)(points[index] - origin), holes) && !RaycastShape(origin, points[index], points);
    }

    /// <summary>
    /// Merges holes into the outline between corners that see each other. Holes without such a corner remain in the list.
    /// </summary>
    public static List<IntVector2> GetPointList(List<IntVector2> points, List<List<IntVector2>> holes)
    {
        for (int postponed = 0; postponed < holes.Count; )
        {
            var hole = holes[0];
            holes.RemoveAt(0);
            if (!FindJoin(points, hole, holes, out int vertex, out int point))
            {
                holes.Add(hole);
                postponed++;
                continue;
            }
            var way = new List<IntVector2>(hole.Count + 2) { points[point] };
            for (int i = 0; i <= hole.Count; i++)
                if (hole[(vertex + i) % hole.Count] != points[point])
                    way.Add(hole[(vertex + i) % hole.Count]);
            points.InsertRange(point, way);
            postponed = 0;
        }
        return points;
    }

    private static bool FindJoin(
        List<IntVector2> points,
        List<IntVector2> hole,
        List<List<IntVector2>> otherHoles,
        out int vertex,
        out int point
    )
    {
        for (vertex = 0; vertex < hole.Count; vertex++)
            if ((point = points.IndexOf(hole[vertex])) >= 0)
                return true;
        List<List<IntVector2>> holes = [hole, .. otherHoles];
        for (vertex = 0; vertex < hole.Count; vertex++)
            if (!RaycastShapes(hole[vertex], Vector2.UnitX, holes) && (point = FindVisiblePointIndex(hole[vertex], points, holes)) >= 0)
                return true;
        point = -1;
        return false;
    }

    private static bool IsLeftOf(IntLine2D edge, Vector2 point) => edge.XIntersect(point.Y, out float x) && x <= point.X;

    private static IntVector2 GetPrevious(List<IntVector2> ring, int index) => ring[index > 0 ? index - 1 : ring.Count - 1];

    private static IntVector2 GetNext(List<IntVector2> ring, int index) => ring[index + 1 < ring.Count ? index + 1 : 0];

    /// <summary>Positive for a left turn, negative for a right turn, 0 straight on.</summary>
    private static long Turn(IntVector2 from, IntVector2 over, IntVector2 to) =>
        (long)(over.x - from.x) * (to.y - over.y) - (long)(over.y - from.y) * (to.x - over.x);

    private static long GetSqrDistance(IntVector2 from, IntVector2 to)
    {
        long x = to.x - from.x,
            y = to.y - from.y;
        return x * x + y * y;
    }
}
