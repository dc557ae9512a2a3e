using Clipper2Lib;

namespace Game;

/// <summary>
/// Splits a new polygon and the sector borders under it where they intersect, so that they meet only in corners on the grid. Edges
/// that pass a corner within half a grid unit get that corner too. Edges that rounding has bent are tested again. Clipping then has
/// nothing left to round, which would tear sectors apart.
/// </summary>
internal sealed class CrossingSplitter
{
    /// <summary>A border or the polygon, including the corners inserted so far.</summary>
    private sealed class Chain(List<IntVector2> points)
    {
        public readonly List<IntVector2> points = points;
        public int corners = points.Count;
    }

    private readonly Chain _polygon;
    private readonly Dictionary<IntLine2D, Chain> _borders = [];

    public CrossingSplitter(List<IntVector2> closedPolygon, List<LevelSector> sectors)
    {
        _polygon = new([.. closedPolygon]);
        foreach (var sector in sectors)
        foreach (var edge in sector.inner.GetEdges())
        {
            var line = edge.line;
            if (!_borders.ContainsKey(new(line.point1, line.point0)))
                _borders.Add(line, new([line.point0, line.point1]));
        }

        List<Chain> chains = [.. _borders.Values, _polygon],
            fresh = [_polygon];
        while (fresh.Count > 0)
        {
            foreach (var chain in fresh)
            foreach (var other in chains)
                SplitAtEachOther(chain, other);
            fresh = chains.FindAll(static chain => chain.corners != chain.points.Count);
            foreach (var chain in fresh)
                chain.corners = chain.points.Count;
        }
    }

    /// <summary>The polygon without the repeated first point.</summary>
    public Path64 GetPolygon() => new(_polygon.points.Skip(1).Select(static point => (Point64)point));

    /// <summary>A sector's loop, including the corners inserted into its edges.</summary>
    public Path64 Refine(Path64 contour)
    {
        var refined = new Path64(contour.Count);
        for (int i = 0; i < contour.Count; i++)
        {
            IntVector2 start = new(contour[i]),
                end = new(contour[(i + 1) % contour.Count]);
            IEnumerable<IntVector2> points =
                _borders.TryGetValue(new(start, end), out var border) ? border.points
                : _borders.TryGetValue(new(end, start), out border) ? Enumerable.Reverse(border.points)
                : [start, end];
            refined.AddRange(points.SkipLast(1).Select(static point => (Point64)point));
        }
        return refined;
    }

    private static void SplitAtEachOther(Chain chain, Chain other)
    {
        for (int i = 1; i < chain.points.Count; i++)
        for (int j = 1; j < other.points.Count; j++)
        {
            IntVector2 a = chain.points[i - 1],
                b = chain.points[i],
                c = other.points[j - 1],
                d = other.points[j];
            if (Math.Max(a.x, b.x) < Math.Min(c.x, d.x) || Math.Max(c.x, d.x) < Math.Min(a.x, b.x))
                continue;
            if (Math.Max(a.y, b.y) < Math.Min(c.y, d.y) || Math.Max(c.y, d.y) < Math.Min(a.y, b.y))
                continue;
            if (Passes(a, b, c))
                chain.points.Insert(i, c);
            else if (Passes(a, b, d))
                chain.points.Insert(i, d);
            else if (Passes(c, d, a))
                other.points.Insert(j, a);
            else if (Passes(c, d, b))
                other.points.Insert(j, b);
            else if (new IntLine2D(a, b).CheckIntersection(new(c, d), out var crossing))
            {
                chain.points.Insert(i, crossing);
                other.points.Insert(ReferenceEquals(chain, other) && j >= i ? j + 1 : j, crossing);
            }
            else
                continue;
            j = 0; // test the shortened edge again
        }
    }

    /// <summary>Whether a segment passes through the grid cell of a point that is not one of its ends.</summary>
    private static bool Passes(IntVector2 start, IntVector2 end, IntVector2 point)
    {
        if (point == start || point == end || !new IntLine2D(start, end).Contains(point))
            return false;
        IntVector2 along = end - start,
            way = point - start;
        return 2 * Math.Abs((long)along.x * way.y - (long)along.y * way.x) <= Math.Abs(along.x) + Math.Abs(along.y);
    }
}
