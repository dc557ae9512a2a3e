using System.Numerics;

namespace Game;

/// <summary>Moves a corner and the edges connected to it.</summary>
public sealed class MoveCorner : RecipeStep
{
    public Vector2 near;
    public Vector2 to;
    public float radius = 1;

    public override string? Run(ArenaBake bake)
    {
        if (RecipeCheck.FindFarCorner(to) is { } far)
            return far;
        if (FindCorner(bake, near, radius, out var corner) is { } fault)
            return fault;
        corner.point = ToGrid(to);
        return corner.point == ToGrid(to) ? null : $"another corner stands at {Describe(to)}";
    }
}
