using System.Numerics;

namespace Game;

/// <summary>Changes the height of a floor.</summary>
public sealed class RaiseFloor : RecipeStep
{
    public Vector2 at;

    /// <summary>In world units. Tanks drive at 0.</summary>
    public float height;

    public override string? Run(ArenaBake bake)
    {
        if (FindSector(bake, at, out var sector) is { } fault)
            return fault;
        sector.floorHeight = Maths.RoundToInt(height * IntVector2.pointsPerWorldUnit);
        return null;
    }
}
