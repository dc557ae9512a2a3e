using System.Numerics;

namespace Game;

/// <summary>Gives a piece of floor another height.</summary>
public sealed class RaiseFloor : RecipeStep
{
    public Vector2 at;

    /// <summary>In units, from where tanks drive.</summary>
    public float height;

    public override string? Run(ArenaBake bake)
    {
        if (FindSector(bake, at, out var sector) is { } fault)
            return fault;
        sector.floorHeight = Maths.RoundToInt(height * IntVector2.pointsPerWorldUnit);
        return null;
    }
}
