using System.Numerics;

namespace Game;

/// <summary>A floor area of one height, with an outline and holes.</summary>
public sealed class LevelSector : LevelGeometry.LevelSectorInternal
{
    public LevelShape? shape => _shape;
    public IReadOnlyList<LevelShape> holes => _holes;
    public SceneLevelSector? sceneSector => _sceneSector;
    public int index => _index;

    /// <summary>World position of the baked object.</summary>
    public Vector3 center => _sceneSector!.transform.position;

    /// <summary>In grid units. Setting it rebuilds the walls on both sides of the border.</summary>
    public int floorHeight
    {
        get => _floorHeight;
        set
        {
            if (value == _floorHeight)
                return;
            RegisterUndo("Set Sector Floor");
            _floorHeight = value;
            inner.RefreshSceneSector(refreshNeighbors: true, force: true);
        }
    }

    /// <summary>Includes points on the outline, but not on the border of a hole.</summary>
    public bool ContainsPoint(IntVector2 point) =>
        _shape is not null && _shape.ContainsPoint(point) && !_holes.Exists(hole => hole.ContainsPoint(point));

    public LevelShape? GetShapeForEdge(LevelEdge edge) => shapes.FirstOrDefault(shape => shape.ContainsEdge(edge));

    public bool BordersSector(LevelSector sector) => shapes.Any(shape => shape.BordersSector(sector));

    public void AddBorderingEdgesToList(List<LevelEdge> borderingEdges, LevelSector sector)
    {
        if (ReferenceEquals(sector, this))
            return;
        foreach (var shape in shapes)
            shape.AddBorderingEdgesToList(borderingEdges, sector);
    }

    public void AddBorderingEdgesToList(List<LevelEdge> borderingEdges, List<LevelSector> sectorGroup)
    {
        foreach (var sector in sectorGroup)
            AddBorderingEdgesToList(borderingEdges, sector);
    }

    public LevelVertex? GetNearestVertex(Vector2 point) =>
        shapes
            .Select(shape => shape.GetNearestVertex(point))
            .MinBy(vertex => Vector2.DistanceSquared(point, vertex!.point * IntVector2.worldScale));

    public LevelEdge? GetNearestEdge(Vector2 point, out Vector2 nearestPoint)
    {
        var (edge, onEdge) = shapes
            .Select(shape => (edge: shape.GetNearestEdge(point, out var onEdge), onEdge))
            .MinBy(found => Vector2.DistanceSquared(point, found.onEdge));
        nearestPoint = onEdge;
        return edge;
    }

    public void Delete() => _levelGeometry.DeleteSector(this, registerUndo: true);

    /// <summary>Extends the floor over the hole. A sector inside the hole remains unchanged.</summary>
    public void DeleteHole(LevelShape hole)
    {
        int position = _holes.IndexOf(hole);
        if (position < 0)
            return;
        RegisterUndo("Delete Hole");
        DeleteHole(position);
        inner.RefreshSceneSector(refreshNeighbors: false, force: true);
    }
}
