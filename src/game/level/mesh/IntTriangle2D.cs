namespace Game;

/// <summary>A triangle of grid points, counter-clockwise if its signed area is positive.</summary>
public struct IntTriangle2D(IntVector2 point0, IntVector2 point1, IntVector2 point2)
{
    public IntVector2 point0 = point0;
    public IntVector2 point1 = point1;
    public IntVector2 point2 = point2;

    public readonly bool CalculateReversed() => CalculateReversed(point0, point1, point2);

    public readonly float CalculateDoubleSignedArea() => CalculateDoubleSignedArea(point0, point1, point2);

    public readonly float CalculateSignedArea() => CalculateSignedArea(point0, point1, point2);

    public readonly float CalculateDoubleArea() => CalculateDoubleArea(point0, point1, point2);

    public readonly float CalculateArea() => CalculateArea(point0, point1, point2);

    public readonly bool ContainsPoint(IntVector2 point) => ContainsPoint(point0, point1, point2, point);

    public static bool CalculateReversed(IntVector2 point0, IntVector2 point1, IntVector2 point2) => Cross(point0, point1, point2) <= 0;

    public static float CalculateDoubleSignedArea(IntVector2 point0, IntVector2 point1, IntVector2 point2) => Cross(point0, point1, point2);

    public static float CalculateSignedArea(IntVector2 point0, IntVector2 point1, IntVector2 point2) =>
        CalculateDoubleSignedArea(point0, point1, point2) * 0.5f;

    public static float CalculateDoubleArea(IntVector2 point0, IntVector2 point1, IntVector2 point2) =>
        MathF.Abs(CalculateDoubleSignedArea(point0, point1, point2));

    public static float CalculateArea(IntVector2 point0, IntVector2 point1, IntVector2 point2) =>
        CalculateDoubleArea(point0, point1, point2) * 0.5f;

    /// <summary>Includes edges and corners. Always false for a clockwise triangle.</summary>
    public static bool ContainsPoint(IntVector2 point0, IntVector2 point1, IntVector2 point2, IntVector2 point) =>
        Cross(point0, point1, point) >= 0 && Cross(point1, point2, point) >= 0 && Cross(point2, point0, point) >= 0;

    /// <summary>Makes the triangle run counter-clockwise.</summary>
    public void CorrectWindingOrder()
    {
        if (CalculateReversed())
            (point1, point2) = (point2, point1);
    }

    /// <summary>Whether the triangles share an edge, and the corner of this one that is not on it.</summary>
    public readonly bool IsAdjacent(IntTriangle2D triangle, out IntVector2 otherPoint) =>
        sides.Find([triangle.point0, triangle.point1, triangle.point2], out otherPoint);

    /// <summary>
    /// Finds the first edge of a ring that is also an edge of the triangle: the index of its end, and the triangle's third corner.
    /// </summary>
    public readonly bool IsAdjacent(IReadOnlyList<IntVector2> ring, out int matchIndex, out IntVector2 otherPoint) =>
        sides.FindInRing(ring, out matchIndex, out otherPoint);

    public override readonly string ToString() => $"Point0: {point0} Point1: {point1} Point2: {point2}";

    private readonly TriangleSides<IntVector2> sides => new(new[] { point0, point1, point2 }, static (one, other) => one == other);

    private static int Cross(IntVector2 point0, IntVector2 point1, IntVector2 point2) =>
        (point2.y - point0.y) * (point1.x - point0.x) - (point2.x - point0.x) * (point1.y - point0.y);
}
