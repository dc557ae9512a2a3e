using Clipper2Lib;

namespace Game;

/// <summary>What the floor plan asks of the polygon clipping library.</summary>
internal static class ClipperExtensions
{
    // Where edges leave a corner at nearly the same angle, the library is wrong by a unit, and finds crossings beside the corner.
    // So it gets finer units than the grid, and what it finds must be a corner of what was given to it: nothing else crosses.
    private const long finerUnits = 1024;

    /// <summary>
    /// The polygons of a result, each with its holes. One that stands in another's hole counts like any other.
    /// The library leaves out corners on straight lines; those that stand among the corners of neighbours come back.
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

    /// <summary>The ground that the contours cover together, in square grid units.</summary>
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
    /// On the grid contours may touch themselves and each other, and a piece may hang on a single corner. This goes round each
    /// piece anew, always along the next edge to the right, where its ground lies; edges that run there and back fall away.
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

    /// <summary>A loop that comes by a corner twice has a hole hanging there.</summary>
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

    /// <summary>Makes corners of all corners of other contours that lie on the contour's edges, so that neighbours meet corner to corner.</summary>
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

    /// <summary>Outlines run clockwise, holes the other way.</summary>
    private static bool IsOutline(Path64 loop) => Clipper.Area(loop) < 0;

    /// <summary>Asks for the middle of the hole's first edge, which never lies on the outline as its corners may.</summary>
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
