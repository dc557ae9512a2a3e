using System.Numerics;

namespace Game;

/// <summary>Adds a polygon of floor, which replaces what it covers. Without a kind, it only splits the existing floors.</summary>
public sealed class AddFloor : RecipeStep
{
    /// <summary>If null, the existing heights and materials remain.</summary>
    public FloorKind? kind;
    public Vector2[] points = [];

    public override string? Run(ArenaBake bake)
    {
        if (RecipeCheck.FindFarCorner(points) is { } fault)
            return fault;
        List<IntVector2> outline = [.. points.Select(ToGrid)];
        if (outline.Count > 0)
            outline.Add(outline[0]);
        if (!IntPolygon2D.IsValid(outline))
            return $"the polygon at {Describe(points.FirstOrDefault())} crosses or touches itself";
        IntPolygon2D.CorrectWindingOrder(outline);
        bake.plan.AddShape(outline);

        var pieces = bake.GetSectorsInside(outline);
        if (pieces.Count == 0)
            return $"the polygon at {Describe(points[0])} is thinner than the grid";
        if (kind is null)
            return null;
        if (pieces.Count > 1)
            bake.plan.MergeSectors(pieces[0], pieces[1..], registerUndo: true);
        kind.ApplyTo(pieces[0]);
        return null;
    }
}
