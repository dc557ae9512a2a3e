using System.Numerics;

namespace Game;

/// <summary>One edit of the floor plan. Its items are found by places in the world, in units.</summary>
public abstract class RecipeStep : Component
{
    /// <summary>Null when all went well, else what is wrong and where.</summary>
    public abstract string? Run(ArenaBake bake);

    /// <summary>Null and the floor at a place, or else the fault that there is none.</summary>
    protected static string? FindSector(ArenaBake bake, Vector2 at, out LevelSector sector)
    {
        sector = bake.plan.GetSector(at)!;
        return sector is null ? $"there is no floor at {Describe(at)}" : null;
    }

    /// <summary>Null and the corner nearest to a place, or else the fault that none is so near.</summary>
    protected static string? FindCorner(ArenaBake bake, Vector2 near, float radius, out LevelVertex corner)
    {
        corner = bake.plan.GetNearestVertex(near, radius)!;
        return corner is null || Vector2.Distance(near, corner.point * IntVector2.worldScale) > radius
            ? $"there is no corner near {Describe(near)}"
            : null;
    }

    protected static IntVector2 ToGrid(Vector2 place) => new(place * IntVector2.pointsPerWorldUnit);

    protected static string Describe(Vector2 place) => $"({place.X}, {place.Y})";
}
