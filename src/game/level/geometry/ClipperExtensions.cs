using Clipper2Lib;

namespace Game;

/// <summary>Helpers for the Clipper polygon library.</summary>
internal static class ClipperExtensions
{
    // Clipper can be off by one unit and finds false intersections where edges meet at nearly the same angle. So it calculates in
    // finer units than the grid, and its result must be one of the original corners, as nothing else intersects.
    private const long finerUnits = 1024;

    /// <summary>
    /// Returns the result's polygons, each with its holes. Polygons inside holes are returned as well. Restores collinear points
    /// that Clipper has removed but that are corners of neighbours.
    /// </summary>
    public static List<PolyPath64> GetPolygons(
        this Clipper64 clipper,
        ClipType clipType,
        List<Path64> subjects,
        List<Path64> clips,
        List<Path64> neighbors
    )
    {
        clipper.Clear();
        clipper.AddSubject(new Paths64(subjects.Select(Enlarge)));
        clipper.AddClip(new Paths64(clips.Select(Enlarge)));
        var tree = new PolyTree64();
        var polygons = new List<PolyPath64>();
        var corners = subjects.Concat(clips).SelectMany(static contour => contour).ToHashSet();
        if (clipper.Execute(clipType, FillRule.EvenOdd, tree))
            AddPolygons(tree, corners, neighbors, polygons);
        return polygons;
    }

    /// <summary>Area of the union of all contours, in square grid units.</summary>
    public static double GetCoveredArea(IEnumerable<Path64> contours) =>
        Math.Abs(Clipper.Area(Clipper.Union(new Paths64(contours.Select(Enlarge)), FillRule.NonZero))) / (finerUnits * finerUnits);

    /// <summary>The outline, then the holes.</summary>
    public static IEnumerable<Path64> GetContours(this PolyPath64 polygon)
    {
        yield return polygon.Polygon!;
        for (int i = 0; i < polygon.Count; i++)
            yield return polygon[i].Polygon!;
    }

    private static void AddPolygons(PolyPath64 parent, HashSet<Point64> corners, List<Path64> neighbors, List<PolyPath64> polygons)
    {
        for (int i = 0; i < parent.Count; i++)
        {
            var contours = parent[i]
                .GetContours()
                .Select(contour => Reduce(contour, corners))
                .Where(static contour => contour.Count > 2)
                .ToList();
            foreach (var contour in contours)
                AddColinearPointsToList(contour, neighbors);
            var loops = GetSimpleLoops(contours);
            var outlines = loops.FindAll(IsOutline).ConvertAll(static loop => (PolyPath64)new PolyTree64().AddChild(loop));
            foreach (var hole in loops)
                if (!IsOutline(hole))
                    outlines.Find(outline => outlines.Count == 1 || Surrounds(outline.Polygon!, hole))?.AddChild(hole);
            polygons.AddRange(outlines);
            for (int hole = 0; hole < parent[i].Count; hole++)
                AddPolygons(parent[i][hole], corners, neighbors, polygons);
        }
    }

    /// <summary>
    /// Splits contours that touch themselves or each other into simple loops. Each loop follows the next edge to the right, where
    /// its interior lies. Edges that run back and forth are dropped.
    /// </summary>
    private static List<Path64> GetSimpleLoops(List<Path64> contours)
    {
        var ways = new Dictionary<Point64, List<Point64>>();
        foreach (var contour in contours)
            for (int i = 0; i < contour.Count; i++)
            {
                Point64 from = contour[i],
                    to = contour[(i + 1) % contour.Count];
                if (ways.TryGetValue(to, out var back) && back.Remove(from))
                    continue;
                if (!ways.TryGetValue(from, out var on))
                    ways[from] = on = [];
                on.Add(to);
            }

        var loops = new List<Path64>();
        foreach (var start in ways.Keys)
            while (ways[start].Count > 0)
            {
                var loop = new Path64 { start };
                for (Point64 previous = start, current = TakeFirst(ways[start]); current != start; )
                {
                    loop.Add(current);
                    (previous, current) = (current, TakeRightmost(ways[current], previous, current));
                }
                AddParts(loop, loops);
            }
        return loops;
    }

    private static Point64 TakeFirst(List<Point64> ways)
    {
        var first = ways[0];
        ways.RemoveAt(0);
        return first;
    }

    private static Point64 TakeRightmost(List<Point64> ways, Point64 previous, Point64 current)
    {
        double back = Math.Atan2(previous.Y - current.Y, previous.X - current.X);
        var next = ways.MinBy(way => (Math.Atan2(way.Y - current.Y, way.X - current.X) - back + 2 * Math.Tau) % Math.Tau);
        ways.Remove(next);
        return next;
    }

    /// <summary>Where a loop visits a corner twice, splits off the part in between as a loop of its own.</summary>
    private static void AddParts(Path64 way, List<Path64> loops)
    {
        var loop = new Path64();
        foreach (var point in way)
        {
            int visited = loop.IndexOf(point);
            if (visited >= 0)
            {
                loops.Add(new(loop.Skip(visited)));
                loop.RemoveRange(visited, loop.Count - visited);
            }
            loop.Add(point);
        }
        loops.Add(loop);
    }

    /// <summary>Inserts the corners of other contours that lie on this contour's edges, so that neighbours share all corners.</summary>
    private static void AddColinearPointsToList(Path64 contour, List<Path64> others)
    {
        var previous = new IntVector2(contour[^1]);
        for (int i = 0; i < contour.Count; )
        {
            if (AddColinearPointOnLine(new(previous, new(contour[i])), others, out var found))
                contour.Insert(i, (Point64)found);
            else
                previous = new(contour[i++]);
        }
    }

    private static bool AddColinearPointOnLine(IntLine2D line, List<Path64> contours, out IntVector2 found)
    {
        foreach (var contour in contours)
        foreach (var point in contour)
        {
            found = new(point);
            if (found != line.point0 && found != line.point1 && line.PointIsOnLine(found))
                return true;
        }
        found = default;
        return false;
    }

    /// <summary>Outlines run clockwise, holes counter-clockwise.</summary>
    private static bool IsOutline(Path64 loop) => Clipper.Area(loop) < 0;

    /// <summary>Tests the midpoint of the hole's first edge, as a corner may lie on the outline.</summary>
    private static bool Surrounds(Path64 outline, Path64 hole) =>
        Clipper.PointInPolygon(hole[0] + hole[1], new(outline.Select(static point => point + point))) == PointInPolygonResult.IsInside;

    private static Path64 Enlarge(Path64 contour) =>
        new(contour.Select(static point => new Point64(point.X * finerUnits, point.Y * finerUnits)));

    private static Path64 Reduce(Path64 contour, HashSet<Point64> corners)
    {
        var points = contour.Select(static point => new Point64(point.X / (double)finerUnits, point.Y / (double)finerUnits));
        return Clipper.StripDuplicates(new(points.Where(corners.Contains)), isClosedPath: true);
    }
}
