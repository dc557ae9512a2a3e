namespace Game;

/// <summary>
/// Functions on polygons of grid points. A closed list repeats its first point at the end; an open ring does not. Outlines run
/// clockwise and holes counter-clockwise, with y up.
/// </summary>
public static class IntPolygon2D
{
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

    /// <summary>Whether a closed list contains the point. Excludes its corners.</summary>
    public static bool ContainsPoint(IReadOnlyList<IntVector2> points, IntVector2 point)
    {
        bool inside = false;
        for (int i = 1; i < points.Count; i++)
        {
            if (points[i] == point)
                return false;
            bool isRightOfEdge = new IntLine2D(points[i - 1], points[i]).XIntersect(point.y, out float x) && x <= point.x;
            inside ^= isRightOfEdge;
        }
        return inside;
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
