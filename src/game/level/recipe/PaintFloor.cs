using System.Numerics;

namespace Game;

/// <summary>Gives a piece of floor other materials; what is left out stays as it is.</summary>
public sealed class PaintFloor : RecipeStep
{
    public Vector2 at;
    public Material? floor;

    /// <summary>For the steps that rise from this floor.</summary>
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
