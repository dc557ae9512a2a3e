using System.Numerics;

namespace Game;

/// <summary>Changes a floor's materials. Those that are null remain.</summary>
public sealed class PaintFloor : RecipeStep
{
    public Vector2 at;
    public Material? floor;

    /// <summary>Walls that rise from this floor.</summary>
    public Material? walls;

    public override string? Run(ArenaBake bake)
    {
        if (FindSector(bake, at, out var sector) is { } fault)
            return fault;
        if (floor is not null)
            sector.sceneSector!.SetFloorMaterial(floor, overwrite: true);
        if (walls is not null)
            sector.sceneSector!.SetWallMaterial(walls, overwrite: true);
        return null;
    }
}
