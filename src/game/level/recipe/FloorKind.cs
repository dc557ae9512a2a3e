namespace Game;

/// <summary>Height and materials of a type of floor.</summary>
public sealed class FloorKind : Asset
{
    /// <summary>In world units. Tanks drive at 0.</summary>
    public float height;
    public Material? floor;

    /// <summary>Walls next to the ground. If null, the arena's default material is used.</summary>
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
