namespace Game;

/// <summary>What a piece of floor is: how high it lies, how it looks, and what keeps tanks from being put there.</summary>
public sealed class FloorKind : Asset
{
    /// <summary>In units; tanks drive at 0.</summary>
    public float height;
    public Material? floor;
    /// <summary>Of the steps up or down all round.</summary>
    public Material? walls;
    /// <summary>A solid body on this layer fills the piece; none leaves it to the tanks.</summary>
    public Layer? guard;

    public void ApplyTo(LevelSector sector)
    {
        sector.floorHeight = Maths.RoundToInt(height * IntVector2.pointsPerWorldUnit);
        if (floor is not null) sector.sceneSector!.SetFloorMaterial(floor, overwrite: true);
        if (walls is null) return;
        foreach (var edge in sector.inner.GetEdges())
        {
            edge.inner.wallMaterial = walls;
            if (edge.reverse is { } other) other.inner.wallMaterial = walls;
        }
        sector.inner.RefreshSceneSector(refreshNeighbors: true, force: true);
    }
}
