using System.Numerics;

namespace Game;

/// <summary>Removes a corner and connects its neighbours with an edge.</summary>
public sealed class DissolveCorner : RecipeStep
{
    public Vector2 near;
    public float radius = 1;

    public override string? Run(ArenaBake bake)
    {
        if (FindCorner(bake, near, radius, out var corner) is { } fault)
            return fault;
        int corners = bake.plan.vertices.Count;
        corner.Delete();
        return bake.plan.vertices.Count < corners
            ? null
            : $"the corner near {Describe(near)} is needed: more than one border meets there, or only three corners are left";
    }
}
