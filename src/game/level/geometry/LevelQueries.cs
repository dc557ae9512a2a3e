/*
 * Answers which sector, corner, edge or hole lies at or near a world position. Physics first finds
 * floor colliders, GetSectorFromCollider maps them to sectors through the index on the baked
 * component, and the sectors' loops then do the exact geometry. Queries by point or radius share
 * one static buffer, so its content holds only until the next such query, and they must not run in
 * parallel. GetHole searches the loops themselves, since a hole has no floor to hit.
 */
using System.Numerics;

namespace Game;

/// <summary>
/// Finds parts of the floor plan by world position, using the colliders of the baked floors. Returns null if nothing is found.
/// </summary>
public static class LevelQueries
{
    private static readonly int _floorLayers = Layers.Mask(Layers.floor);

    /// <summary>Limits how many floors a query with a radius can find.</summary>
    private static readonly Collider[] _searchColliders = new Collider[10];

    public static LevelSector? GetSector(this LevelGeometry geometry, Vector2 point) =>
        Physics.OverlapPoint(point, _floorLayers, _searchColliders) > 0 ? geometry.GetSectorFromCollider(_searchColliders[0]) : null;

    /// <summary>
    /// The first floor that Physics reports wins, which need not be the nearest.
    /// </summary>
    public static LevelSector? GetSector(this LevelGeometry geometry, Vector2 point, float radius) =>
        Physics.OverlapCircle(point, radius, _floorLayers, _searchColliders) > 0
            ? geometry.GetSectorFromCollider(_searchColliders[0])
            : null;

    public static LevelSector? GetSectorFromCollider(this LevelGeometry geometry, Collider? collider) =>
        collider != null && collider.GetComponent<SceneLevelSectorComponent>() is { } component
            ? geometry.GetSector(component.sector.index)
            : null;

    public static LevelVertex? GetNearestVertex(this LevelGeometry geometry, Vector2 point) =>
        geometry.GetSector(point)?.GetNearestVertex(point);

    /// <summary>
    /// The radius selects floors, not corners, so the result may lie farther away than the radius.
    /// Without a floor, MinBy gets an empty sequence and returns null.
    /// </summary>
    public static LevelVertex? GetNearestVertex(this LevelGeometry geometry, Vector2 point, float radius) =>
        geometry
            .GetSectorsNear(point, radius)
            .Select(sector => sector.GetNearestVertex(point))
            .OfType<LevelVertex>()
            .MinBy(vertex => Vector2.DistanceSquared(point, vertex.point * IntVector2.worldScale));

    public static LevelEdge? GetNearestEdge(this LevelGeometry geometry, Vector2 point, float radius, out Vector2 nearestPoint)
    {
        LevelEdge? nearest = null;
        nearestPoint = default;
        foreach (var sector in geometry.GetSectorsNear(point, radius))
            if (
                sector.GetNearestEdge(point, out var onEdge) is { } edge
                && (nearest is null || Vector2.DistanceSquared(point, onEdge) < Vector2.DistanceSquared(point, nearestPoint))
            )
            {
                nearest = edge;
                nearestPoint = onEdge;
            }
        return nearest;
    }

    /// <summary>The innermost hole at a point without floor, and its sector.</summary>
    public static LevelShape? GetHole(this LevelGeometry geometry, Vector2 point, out LevelSector? sector)
    {
        LevelShape? found = null;
        sector = null;
        if (geometry.GetSector(point) is not null)
            return null;
        var gridPoint = new IntVector2(point * IntVector2.pointsPerWorldUnit);
        // A hole replaces the one found so far if it has a corner in it. If A surrounds B and both
        // contain the point, B replaces A, but A cannot replace B, so the order of sectors does
        // not matter.
        foreach (var candidate in geometry.sectors)
        foreach (var hole in candidate.holes)
            if (hole.ContainsPoint(gridPoint) && (found is null || found.ContainsShape(hole)))
            {
                found = hole;
                sector = candidate;
            }
        return found;
    }

    public static List<LevelSector> GetOverlappingSectors(this LevelGeometry geometry, Vector2 min, Vector2 max)
    {
        // Has room for one floor per sector, as the shared buffer would cut off large areas after
        // ten.
        var colliders = new Collider[Math.Max(1, geometry.sectors.Count)];
        int count = Physics.OverlapBox((min + max) / 2, max - min, 0, _floorLayers, colliders);
        return colliders.Take(count).Select(geometry.GetSectorFromCollider).OfType<LevelSector>().ToList();
    }

    /// <summary>The sectors whose floor touches the points' bounding box, extended by one grid unit.</summary>
    public static List<LevelSector> GetOverlappingSectors(this LevelGeometry geometry, List<IntVector2> points)
    {
        Vector2 min = new(float.MaxValue),
            max = new(float.MinValue),
            margin = new(IntVector2.worldScale);
        foreach (var point in points)
        {
            min = Vector2.Min(min, point * IntVector2.worldScale);
            max = Vector2.Max(max, point * IntVector2.worldScale);
        }
        // With the margin, points at x = 2 and x = 5 search from 1 to 6, and a single point still
        // gives a box with an area.
        return geometry.GetOverlappingSectors(min - margin, max + margin);
    }

    private static List<LevelSector> GetSectorsNear(this LevelGeometry geometry, Vector2 point, float radius)
    {
        int count = Physics.OverlapCircle(point, radius, _floorLayers, _searchColliders);
        // ToList runs the lazy query at once, before another search overwrites the buffer.
        return _searchColliders.Take(count).Select(geometry.GetSectorFromCollider).OfType<LevelSector>().ToList();
    }
}
