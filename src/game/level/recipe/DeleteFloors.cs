using System.Numerics;

namespace Game;

/// <summary>Deletes floors and leaves empty space.</summary>
public sealed class DeleteFloors : RecipeStep
{
    public Vector2[] at = [];

    public override string? Run(ArenaBake bake)
    {
        var sectors = new List<LevelSector>();
        foreach (var place in at)
        {
            if (FindSector(bake, place, out var sector) is { } fault)
                return fault;
            if (!sectors.Contains(sector))
                sectors.Add(sector);
        }
        bake.plan.DeleteSectors(sectors, registerUndo: true);
        return null;
    }
}
