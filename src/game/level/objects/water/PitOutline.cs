using System.Numerics;

namespace Game;

/// <summary>Validates the outline from which the mesh of a pond or pit is built.</summary>
internal static class PitOutline
{
    /// <summary>Mean width in units.</summary>
    private const float leastWidth = 0.05f;

    /// <summary>The grid on which corners are compared. That of floor plans is too coarse for a smooth shore.</summary>
    private const int pointsPerUnit = 1000;

    public static SheetMistake? FindMistake(Component pit)
    {
        if (pit.GetComponent<PolygonCollider>() is not { } collider)
            return new(pit, $"{pit.GetType().Name} needs a PolygonCollider beside it, with its outline");
        return FindFault(collider.path) is { } fault ? new(collider, fault) : null;
    }

    private static string? FindFault(Vector2[] corners)
    {
        if (corners.Length < 3)
            return "an outline needs 3 corners or more";
        if (RecipeCheck.FindFarCorner(corners) is { } fault)
            return fault;
        if (!IntPolygon2D.IsValid([.. corners.Append(corners[0]).Select(static corner => new IntVector2(corner * pointsPerUnit))]))
            return "the outline crosses or touches itself, or has a corner twice";
        return GetMeanWidth(corners) < leastWidth ? "the outline is too thin" : null;
    }

    private static float GetMeanWidth(Vector2[] corners)
    {
        float doubleArea = 0,
            perimeter = 0;
        for (int i = 0; i < corners.Length; i++)
        {
            var next = corners[(i + 1) % corners.Length];
            doubleArea += corners[i].X * next.Y - corners[i].Y * next.X;
            perimeter += Vector2.Distance(corners[i], next);
        }
        return MathF.Abs(doubleArea) / perimeter;
    }
}
