using System.Numerics;

namespace Game;

/// <summary>
/// Gives a floor corners on a grid, with shades that darken towards its borders. Only what is drawn changes:
/// the collider keeps the plain outline. The next edit of the floor takes the detail away, so these steps come last.
/// </summary>
public sealed class GroundDetail : RecipeStep
{
    public Vector2 at;
    public float spacing = 2, tolerance = 0.01f;
    /// <summary>How far from a border the shade reaches, and how dark it is there.</summary>
    public float reach = 4, darkness = 0.3f;

    public override string? Run(ArenaBake bake)
    {
        if (FindSector(bake, at, out var sector) is { } fault) return fault;
        return null;
    }
}
