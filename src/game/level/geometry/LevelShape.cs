/*
 * Holds a loop as a list of edge ids, which the indexer resolves through the level geometry on
 * each access. The methods walk these edges to test points and polygons, to find neighbours
 * through each edge's reverse, and to find the nearest corner or edge. Tests for containment work
 * in grid units, while the nearest searches take and compare world positions. The neighbour
 * searches skip an edge that cannot be resolved, but the geometric ones need every edge and would
 * throw.
 */
using System.Numerics;

namespace Game;

/// <summary>A closed loop of edges: the outline of a sector, or one of its holes.</summary>
public sealed class LevelShape : LevelGeometry.LevelShapeInternal
{
    public int edges => _edgeIds.Count;

    public LevelEdge? this[int i]
    {
        get
        {
            if (i < 0 || i >= _edgeIds.Count)
            {
                Log.Info("Bad Index");
                return null;
            }
            var edge = _levelGeometry.GetEdge(_edgeIds[i]);
            if (edge is null)
                Log.Info(_edgeIds[i].ToString());
            return edge;
        }
    }

    /// <summary>Points on the border count as inside.</summary>
    public bool ContainsPoint(IntVector2 point)
    {
        // Counts crossings to the left of the point; an odd number means inside. In a square from
        // 0 to 4, the point (2, 2) has only the edge at x = 0 on its left, while (6, 2) has two
        // and is outside. The border is tested first because this count would treat left and right
        // borders differently.
        bool inside = false;
        for (int i = 0; i < edges; i++)
        {
            var line = this[i]!.line;
            if (line.PointIsOnLine(point))
                return true;
            inside ^= IsLeftOf(line, point);
        }
        return inside;
    }

    public bool ContainsEdge(LevelEdge edge) => _edgeIds.Contains(edge.inner.id);

    /// <summary>
    /// Unlike the overload for loops, this needs all points to be in or on the loop. An empty array
    /// gives true.
    /// </summary>
    public bool ContainsShape(IntVector2[] shape) => Array.TrueForAll(shape, ContainsPoint);

    /// <summary>Whether any corner of the other loop lies in or on this one.</summary>
    public bool ContainsShape(LevelShape shape)
    {
        for (int i = 0; i < shape.edges; i++)
            if (ContainsPoint(shape[i]!.vertex0!.point))
                return true;
        return false;
    }

    /// <summary>Whether a closed clockwise polygon overlaps the loop. Touching from outside does not count.</summary>
    public bool OverlapsShape(IntVector2[] points)
    {
        if (points.Length == 0)
            return false;
        bool allInside = true;
        for (int i = 0; i < points.Length; i++)
        {
            // The first side runs from the last point to the first, which closes the polygon.
            var side = new IntLine2D(points[i > 0 ? i - 1 : points.Length - 1], points[i]);
            bool inside = false,
                onBoundary = false;
            for (int j = 0; j < edges; j++)
            {
                var line = this[j]!.line;
                if (line.Overlaps(side) || line.CheckIntersection(side))
                    return true;
                // Stays true while each corner of the loop is on or right of each side, the inner
                // side of a clockwise polygon. This catches a loop that lies wholly within a
                // convex polygon, where no edges cross and no polygon corner is in the loop.
                allInside = allInside && side.PointIsInside(line.point0);
                onBoundary = onBoundary || line.PointIsOnLine(side.point0);
                inside ^= IsLeftOf(line, side.point0);
            }
            // The polygon's corner is strictly inside the loop. A corner on the border proves
            // nothing, as the polygon may only touch from outside.
            if (inside && !onBoundary)
                return true;
        }
        return allInside;
    }

    public bool BordersSector(LevelSector sector)
    {
        for (int i = 0; i < edges; i++)
            if (this[i]?.reverse?.sector is { } other && ReferenceEquals(other, sector))
                return true;
        return false;
    }

    public void AddBorderingEdgesToList(List<LevelEdge> borderingEdges, LevelSector sector)
    {
        // Adds this loop's own edge, not the neighbour's reverse one. The list is not cleared, so
        // results of several loops can be collected.
        for (int i = 0; i < edges; i++)
            if (this[i] is { reverse.sector: { } other } edge && ReferenceEquals(other, sector))
                borderingEdges.Add(edge);
    }

    /// <summary>Adds each neighbour once, in the order of the loop's edges.</summary>
    public void AddNeighboringSectorsToList(List<LevelSector> neighbors)
    {
        for (int i = 0; i < edges; i++)
            if (this[i]?.reverse?.sector is { } sector && !neighbors.Contains(sector))
                neighbors.Add(sector);
    }

    /// <summary>Counts the edges that each neighbour shares with the loop.</summary>
    public void AddNeighboringSectorsToDictionary(Dictionary<LevelSector, int> sharedEdges)
    {
        for (int i = 0; i < edges; i++)
            if (this[i]?.reverse?.sector is { } sector)
                sharedEdges[sector] = sharedEdges.GetValueOrDefault(sector) + 1;
    }

    /// <summary>The corner nearest to a world position.</summary>
    public LevelVertex? GetNearestVertex(Vector2 point)
    {
        LevelVertex? nearest = null;
        float best = float.MaxValue;
        for (int i = 0; i < edges; i++)
        {
            // The first vertex of each edge is enough, since in a closed loop each corner starts
            // an edge.
            var vertex = this[i]!.vertex0!;
            float distance = Vector2.DistanceSquared(point, vertex.point * IntVector2.worldScale);
            if (distance < best)
            {
                nearest = vertex;
                best = distance;
            }
        }
        return nearest;
    }

    /// <summary>The edge nearest to a world position, and the nearest point on it.</summary>
    public LevelEdge? GetNearestEdge(Vector2 point, out Vector2 nearestPoint)
    {
        LevelEdge? nearest = null;
        nearestPoint = default;
        var gridPoint = new IntVector2(point * IntVector2.pointsPerWorldUnit);
        float best = float.MaxValue;
        for (int i = 0; i < edges; i++)
        {
            // GetClosestPoint works in grid units, so its result is scaled back to world units.
            // The distance is then measured from the original point, not from its grid position.
            var onEdge = this[i]!.line.GetClosestPoint(gridPoint) * IntVector2.worldScale;
            float distance = Vector2.DistanceSquared(point, onEdge);
            if (distance < best)
            {
                nearest = this[i];
                nearestPoint = onEdge;
                best = distance;
            }
        }
        return nearest;
    }

    /// <summary>
    /// The cast selects the float overload of XIntersect, as the int one rounds x: a crossing at
    /// 2.6 would become 3 and no longer be left of a point at 3. Horizontal edges never count.
    /// </summary>
    private static bool IsLeftOf(IntLine2D line, IntVector2 point) => line.XIntersect((float)point.y, out float x) && x < point.x;
}
