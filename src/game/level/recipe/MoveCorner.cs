using System.Numerics;

namespace Game;

/// <summary>Moves a corner with all edges that meet in it.</summary>
public sealed class MoveCorner : RecipeStep
{
    public Vector2 near, to;
    public float radius = 1;

    public override string? Run(ArenaBake bake)
    {
        if (bake.plan.GetNearestVertex(near, radius) is not { } corner) return $"there is no corner near {Describe(near)}";
        corner.point = ToGrid(to);
        return corner.point == ToGrid(to) ? null : $"another corner stands at {Describe(to)}";
    }
}
