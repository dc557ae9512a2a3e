using System.Numerics;

namespace Game;

/// <summary>One edit of the floor plan. It refers to floors and corners by world position.</summary>
public abstract class RecipeStep : Component
{
    /// <summary>Returns null on success, or an error message with the position.</summary>
    public abstract string? Run(ArenaBake bake);

    /// <summary>Finds the floor at a position. Returns null on success, or an error message.</summary>
    protected static string? FindSector(ArenaBake bake, Vector2 at, out LevelSector sector)
    {
        sector = bake.plan.GetSector(at)!;
        return sector is null ? $"there is no floor at {Describe(at)}" : null;
    }

    /// <summary>Finds the nearest corner within a radius. Returns null on success, or an error message.</summary>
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
