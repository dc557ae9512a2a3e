using System.Numerics;

namespace Game;

/// <summary>Inserts a corner into the nearest border, so that it can be moved.</summary>
public sealed class SplitBorder : RecipeStep
{
    public Vector2 near;
    public float radius = 1;

    public override string? Run(ArenaBake bake)
    {
        if (bake.plan.GetNearestEdge(near, radius, out var nearestPoint) is not { } edge || Vector2.Distance(near, nearestPoint) > radius)
            return $"there is no border near {Describe(near)}";
        edge.Split(ToGrid(nearestPoint));
        return null;
    }
}
