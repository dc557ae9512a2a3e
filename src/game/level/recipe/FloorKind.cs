namespace Game;

/// <summary>What a piece of floor is: how high it lies and how it looks.</summary>
public sealed class FloorKind : Asset
{
    /// <summary>In units; tanks drive at 0.</summary>
    public float height;
    public Material? floor;

    /// <summary>Where it borders on the floor that tanks drive on; none leaves the arena's usual ones.</summary>
    public Material? walls;

    public void ApplyTo(LevelSector sector)
    {
        sector.floorHeight = Maths.RoundToInt(height * IntVector2.pointsPerWorldUnit);
        if (floor is not null)
            sector.sceneSector!.SetFloorMaterial(floor, overwrite: true);
        if (walls is null)
            return;
        foreach (var edge in sector.inner.GetEdges())
            if (edge.reverse is { sector.floorHeight: 0 } other)
                edge.inner.wallMaterial = other.inner.wallMaterial = walls;
        sector.inner.RefreshSceneSector(refreshNeighbors: true, force: true);
    }
}
