using System.Numerics;

namespace Game;

/// <summary>A directed edge of the floor plan. The border between two sectors consists of two opposite edges.</summary>
public sealed class LevelEdge : LevelGeometry.LevelEdgeInternal
{
    public LevelSector? sector => _levelGeometry.GetSector(_sectorIndex);
    public LevelVertex? vertex0 => _levelGeometry.GetVertex(_vertexIndex0);
    public LevelVertex? vertex1 => _levelGeometry.GetVertex(_vertexIndex1);
    public IntLine2D line => new(vertex0!.point, vertex1!.point);

    /// <summary>The opposite edge of the neighbouring sector; null next to empty space.</summary>
    public LevelEdge? reverse => _levelGeometry.GetEdge(_vertexIndex1, _vertexIndex0);

    /// <summary>Splits the edge in its middle.</summary>
    public void Split() => Split(new IntVector2(((Vector2)vertex0!.point + (Vector2)vertex1!.point) / 2));

    /// <summary>Inserts a corner into the edge and its reverse. Does nothing if there already is one.</summary>
    public void Split(IntVector2 point)
    {
        if (_levelGeometry.GetVertex(point) is not null)
            return;
        RegisterUndo("Split Edge");
        LevelSector? mySector = sector,
            otherSector = reverse?.sector;
        reverse?.inner.SectorSplit(point);
        inner.SectorSplit(point);
        mySector?.inner.RefreshSceneSector(refreshNeighbors: false, force: true);
        otherSector?.inner.RefreshSceneSector(refreshNeighbors: false, force: true);
    }

    /// <summary>True if the floor on the other side is higher.</summary>
    private bool bearsWall => sector is { } mine && reverse?.sector is { } other && mine.floorHeight < other.floorHeight;

    internal void AddWallConfigurationToList(List<SceneLevelSectorComponentWallConfiguration> configurations)
    {
        if (!bearsWall)
            return;
        int ceiling = reverse!.sector!.floorHeight;
        var mesh = CreateMesh(sector!.floorHeight, ceiling, ceiling, out var center);
        configurations.Add(
            new(mesh, center, _wallMaterial ?? reverse.inner.wallMaterial ?? _levelGeometry.defaultWallMaterial, Layers.wall)
        );
    }

    /// <summary>Copies the material of the edge's baked wall, if it has one. Returns the index of the next wall.</summary>
    internal int SampleWallMaterialFromList(SceneLevelSector sceneSector, int index)
    {
        if (!bearsWall)
            return index;
        _wallMaterial = sceneSector.GetWallMaterial(index);
        return index + 1;
    }

    /// <summary>A vertical quad. Its origin is the given height above the middle of the edge.</summary>
    private Mesh CreateMesh(int floor, int ceiling, float height, out Vector3 center)
    {
        var vertices = new Vector3[4];
        var triangles = new int[6];
        AddQuadVertices(vertices, floor, ceiling, 0);
        AddQuadTriangles(triangles, 0, 0);
        center = BoundsUtilities.CreateBoundsFromVectors(vertices).center with { Z = -height * IntVector2.worldScale };
        for (int i = 0; i < vertices.Length; i++)
            vertices[i] -= center;

        var mesh = new Mesh
        {
            vertices = vertices,
            uv = new Vector2[vertices.Length],
            triangles = [triangles],
        };
        mesh.RecalculateNormals();
        return mesh;
    }

    private void AddQuadVertices(Vector3[] vertices, int floor, int ceiling, int startIndex)
    {
        Vector3 start = (Vector3)vertex0!.point,
            end = (Vector3)vertex1!.point;
        vertices[startIndex] = start with { Z = -ceiling * IntVector2.worldScale };
        vertices[startIndex + 1] = end with { Z = -ceiling * IntVector2.worldScale };
        vertices[startIndex + 2] = start with { Z = -floor * IntVector2.worldScale };
        vertices[startIndex + 3] = end with { Z = -floor * IntVector2.worldScale };
    }

    private static void AddQuadTriangles(int[] triangles, int vertexStartIndex, int startIndex)
    {
        ReadOnlySpan<int> corners = [0, 1, 3, 0, 3, 2];
        for (int i = 0; i < corners.Length; i++)
            triangles[startIndex + i] = vertexStartIndex + corners[i];
    }
}
