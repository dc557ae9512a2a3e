using System.Numerics;

namespace Game;

/// <summary>Puts a new corner on the border nearest to a place, to be moved afterwards.</summary>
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
