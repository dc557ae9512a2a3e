using Clipper2Lib;

namespace Game;

/// <summary>What the floor plan asks of the polygon clipping library.</summary>
internal static class ClipperExtensions
{
    // The library is wrong by one unit where edges leave a corner at nearly the same angle, so it gets finer units than the grid.
    private const long finerUnits = 1024;

    /// <summary>
    /// The polygons of a result, each with its holes. One that stands in another's hole counts like any other.
    /// The library leaves out corners on straight lines; addCorners puts those back that neighbours have.
    /// </summary>
    public static List<PolyPath64> GetPolygons(this Clipper64 clipper, ClipType clipType, List<Path64> subjects, List<Path64>? clips, Action<Path64> addCorners)
    {
        clipper.Clear();
        clipper.AddSubject(new Paths64(subjects.Select(Enlarge)));
        if (clips is not null) clipper.AddClip(new Paths64(clips.Select(Enlarge)));
        var tree = new PolyTree64();
        var polygons = new List<PolyPath64>();
        if (clipper.Execute(clipType, FillRule.EvenOdd, tree)) AddPolygons(tree, addCorners, polygons);
        return polygons;
    }

    /// <summary>The ground that the contours cover together, in square grid units.</summary>
    public static double GetCoveredArea(IEnumerable<Path64> contours) =>
        Math.Abs(Clipper.Area(Clipper.Union(new Paths64(contours.Select(Enlarge)), FillRule.NonZero))) / (finerUnits * finerUnits);

    /// <summary>The outline, then the holes.</summary>
    public static IEnumerable<Path64> GetContours(this PolyPath64 polygon)
    {
        yield return polygon.Polygon!;
        for (int i = 0; i < polygon.Count; i++) yield return polygon[i].Polygon!;
    }

    private static void AddPolygons(PolyPath64 parent, Action<Path64> addCorners, List<PolyPath64> polygons)
    {
        for (int i = 0; i < parent.Count; i++)
        {
            var loops = new List<Path64>();
            foreach (var contour in parent[i].GetContours()) AddSimpleLoops(Reduce(contour), addCorners, loops);
            var outlines = loops.FindAll(IsOutline).ConvertAll(static loop => (PolyPath64)new PolyTree64().AddChild(loop));
            foreach (var hole in loops)
                if (!IsOutline(hole)) outlines.Find(outline => outlines.Count == 1 || Surrounds(outline.Polygon!, hole))?.AddChild(hole);
            polygons.AddRange(outlines);
            for (int hole = 0; hole < parent[i].Count; hole++) AddPolygons(parent[i][hole], addCorners, polygons);
        }
    }

    /// <summary>A contour that visits a corner twice falls apart there.</summary>
    private static void AddSimpleLoops(Path64 contour, Action<Path64> addCorners, List<Path64> loops)
    {
        if (contour.Count > 2) addCorners(contour);
        var loop = new Path64();
        foreach (var point in contour)
        {
            int visited = loop.IndexOf(point);
            if (visited >= 0)
            {
                if (loop.Count - visited > 2) loops.Add(new(loop.Skip(visited)));
                loop.RemoveRange(visited, loop.Count - visited);
            }
            loop.Add(point);
        }
        if (loop.Count > 2) loops.Add(loop);
    }

    /// <summary>Outlines run clockwise, holes the other way.</summary>
    private static bool IsOutline(Path64 loop) => Clipper.Area(loop) < 0;

    /// <summary>Asks for the middle of the hole's first edge, which never lies on the outline as its corners may.</summary>
    private static bool Surrounds(Path64 outline, Path64 hole) =>
        Clipper.PointInPolygon(hole[0] + hole[1], new(outline.Select(static point => point + point))) == PointInPolygonResult.IsInside;

    private static Path64 Enlarge(Path64 contour) => new(contour.Select(static point => new Point64(point.X * finerUnits, point.Y * finerUnits)));

    private static Path64 Reduce(Path64 contour) =>
        Clipper.StripDuplicates(new(contour.Select(static point => new Point64(point.X / (double)finerUnits, point.Y / (double)finerUnits))), isClosedPath: true);
}
