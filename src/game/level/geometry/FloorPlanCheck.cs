/*
 * Tests a floor plan for damage without repairing it and returns the faults as readable text.
 * FindFaults creates one instance and runs the corner, edge, sector and overlap checks in turn;
 * they share _geometry as input and append to _faults, so the list follows that order. A fault
 * does not stop the later checks, and one defect can show up under several messages. Floor areas
 * are compared in square grid units, overlaps in square world units.
 */
using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>Validates a finished floor plan and lists its faults with their world positions.</summary>
public sealed class FloorPlanCheck
{
    private readonly LevelGeometry _geometry;
    private readonly List<string> _faults = [];

    private FloorPlanCheck(LevelGeometry geometry) => _geometry = geometry;

    public static List<string> FindFaults(LevelGeometry geometry)
    {
        var check = new FloorPlanCheck(geometry);
        check.CheckVertices();
        check.CheckEdges();
        foreach (var sector in geometry.sectors)
            check.CheckSector(sector);
        check.CheckOverlaps();
        return check._faults;
    }

    private void CheckVertices()
    {
        for (int i = 0; i < _geometry.vertices.Count; i++)
        {
            var vertex = _geometry.vertices[i];
            if (vertex.inner.index != i)
                Report("two corners in one place", vertex.point);
            for (int k = 0; k < vertex.followingEdges; k++)
                if (vertex.GetFollowingEdge(k) is null)
                    Report("a corner knows an edge that is gone", vertex.point);
            for (int k = 0; k < vertex.leadingEdges; k++)
                if (vertex.GetLeadingEdge(k) is null)
                    Report("a corner knows an edge that is gone", vertex.point);
        }
        // An edge counts once at its start and once at its end, so both sums must equal the number
        // of edges. A lone triangle gives 3, 3 and 3.
        int links = _geometry.vertices.Sum(static vertex => vertex.followingEdges),
            backLinks = _geometry.vertices.Sum(static vertex => vertex.leadingEdges);
        if (links != _geometry.edges.Count || backLinks != links)
            _faults.Add("Corners and edges do not match");
    }

    private void CheckEdges()
    {
        // Compares by identity, because an edge's own hash code changes when its vertices are
        // renumbered.
        var owned = new HashSet<LevelEdge>(ReferenceEqualityComparer.Instance);
        foreach (var sector in _geometry.sectors)
        foreach (var edge in sector.inner.GetEdges())
            if (!owned.Add(edge))
                Report("two borders claim one edge", edge.vertex0!.point);
        for (int i = 0; i < _geometry.edges.Count; i++)
        {
            var edge = _geometry.edges[i];
            // An edge looks up its index by its id, which is built from its two vertex indices.
            // Two edges with the same id get the same index, so at least one of them differs from
            // its position in the list.
            if (edge.inner.index != i || edge.line.invalid)
                Report("an edge without length, or twice the same", edge.vertex0!.point);
            if (!owned.Contains(edge))
                Report("an edge without a sector", edge.vertex0!.point);
            // The tests below apply only to edges next to empty space.
            if (edge.reverse is not null)
                continue;
            if (edge.sector is { floorHeight: 0 })
                Report("the floor ends at empty space; it needs a raised rim", edge.vertex0!.point);
            foreach (var vertex in _geometry.vertices)
                if (vertex.point != edge.line.point0 && vertex.point != edge.line.point1 && edge.line.PointIsOnLine(vertex.point))
                    Report("a corner on the side of an edge", vertex.point);
        }
    }

    private void CheckSector(LevelSector sector)
    {
        // Without an outline there is nothing to measure, so the sector's other tests are skipped.
        if (_geometry.GetSector(sector.index) != sector || sector.shape is null)
        {
            _faults.Add("Sector " + sector.index + " is lost");
            return;
        }
        var outline = GetLoop(sector, sector.shape);
        double area = GetArea(outline);
        if (area <= 0)
            Report("an outline that runs the wrong way", outline[0]);
        // Holes run the other way round, so their area is negative and adding it subtracts them:
        // an outline of 100 with a hole of -4 leaves 96.
        foreach (var hole in sector.holes)
        {
            var points = GetLoop(sector, hole);
            area += GetArea(points);
            if (GetArea(points) >= 0)
                Report("a hole that runs the wrong way", points[0]);
        }
        // The tolerance is relative: a floor of 96 square grid units may differ by 0.0096.
        if (sector.sceneSector.OrNull()?.inner.floorMesh is not { } mesh)
            Report("a sector that was never baked", outline[0]);
        else if (Math.Abs(GetArea(mesh) - area) > 0.0001 * area)
            Report("a floor with gaps", outline[0]);
    }

    private List<IntVector2> GetLoop(LevelSector sector, LevelShape shape)
    {
        var points = new List<IntVector2>();
        for (int i = 0; i < shape.edges; i++)
        {
            // The remainder makes the last edge continue with the first one.
            LevelEdge? edge = shape[i],
                next = shape[(i + 1) % shape.edges];
            // A missing edge already fails the first comparison, so edge! is only reached with an
            // edge present.
            if (edge?.sector != sector || !ReferenceEquals(edge!.vertex1, next?.vertex0))
                Report("a border that is torn", edge?.vertex0?.point ?? default);
            // A missing edge still adds a point, so the list is as long as the loop.
            points.Add(edge?.vertex0?.point ?? default);
        }
        return points;
    }

    /// <summary>Sectors overlap if their areas add up to more than their union.</summary>
    private void CheckOverlaps()
    {
        var contours = new List<Path64>();
        foreach (var sector in _geometry.sectors)
            sector.AddShapeIntPointsToList(contours);
        // After the sign change outlines count positive and holes negative. Two sectors of 10 that
        // share 2 add up to 20 but cover 18, which leaves 2.
        double doubled =
            (-contours.Sum(Clipper.Area) - ClipperExtensions.GetCoveredArea(contours)) * IntVector2.worldScale * IntVector2.worldScale;
        if (doubled > 0.001)
            _faults.Add($"Sectors lie over each other on {doubled:0.###} square units");
    }

    private void Report(string fault, IntVector2 point)
    {
        Vector2 place = point * IntVector2.worldScale;
        _faults.Add($"At ({place.X}, {place.Y}): {fault}");
    }

    /// <summary>In square grid units, positive for a clockwise ring.</summary>
    private static double GetArea(List<IntVector2> points) => -Clipper.Area(new Path64(points.Select(static point => (Point64)point)));

    private static double GetArea(Mesh mesh)
    {
        double doubleArea = 0;
        for (int i = 0; i < mesh.triangles[0].Length; i += 3)
        {
            Vector3 a = mesh.vertices[mesh.triangles[0][i]],
                b = mesh.vertices[mesh.triangles[0][i + 1]],
                c = mesh.vertices[mesh.triangles[0][i + 2]];
            // The Z of the cross product is twice the signed area and negative for a clockwise
            // triangle: (0,0), (0,1), (1,0) gives -1, so 1 is added.
            doubleArea -= Vector3.Cross(b - a, c - a).Z;
        }
        // Two factors, because an area is converted from world units to grid units.
        return doubleArea / 2 * IntVector2.pointsPerWorldUnit * IntVector2.pointsPerWorldUnit;
    }
}
