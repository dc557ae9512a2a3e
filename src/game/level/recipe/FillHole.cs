using System.Numerics;

namespace Game;

/// <summary>Extends the surrounding floor over a hole.</summary>
public sealed class FillHole : RecipeStep
{
    public Vector2 at;

    public override string? Run(ArenaBake bake)
    {
        if (bake.plan.GetHole(at, out var sector) is not { } hole)
            return $"there is no hole at {Describe(at)}";
        sector!.DeleteHole(hole);
        return null;
    }
}
