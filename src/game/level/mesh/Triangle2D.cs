using System.Numerics;

namespace Game;

/// <summary>The edges of a triangle: from point0 to point1, from point1 to point2, from point2 to point0.</summary>
public enum Triangle2DIntersectionSide
{
    Side0,
    Side1,
    Side2,
}

/// <summary>An intersection of a segment with a triangle's edge.</summary>
public struct Triangle2DIntersection(Triangle2DIntersectionSide side, Vector2 intersectionPoint, float normalizedIntersectionDistance)
{
    public Triangle2DIntersectionSide side = side;
    public Vector2 intersectionPoint = intersectionPoint;

    /// <summary>Position along the edge, from 0 to 1.</summary>
    public float normalizedIntersectionDistance = normalizedIntersectionDistance;
}

/// <summary>A triangle, counter-clockwise if its signed area is positive.</summary>
public struct Triangle2D(Vector2 point0, Vector2 point1, Vector2 point2)
{
    public Vector2 point0 = point0;
    public Vector2 point1 = point1;
    public Vector2 point2 = point2;

    public readonly bool CalculateReversed() => CalculateDoubleSignedArea() <= 0;

    public readonly float CalculateDoubleSignedArea() => Cross(point1 - point0, point2 - point0);

    public readonly float CalculateSignedArea() => CalculateDoubleSignedArea() / 2;

    public readonly float CalculateDoubleArea() => MathF.Abs(CalculateDoubleSignedArea());

    public readonly float CalculateArea() => CalculateDoubleArea() / 2;

    /// <summary>Makes the triangle counter-clockwise. Returns true if it was reversed.</summary>
    public bool CorrectWindingOrder()
    {
        if (!CalculateReversed())
            return false;
        (point1, point2) = (point2, point1);
        return true;
    }

    /// <summary>Barycentric weights of the three corners, which add up to 1.</summary>
    public readonly Vector3 GetBarycentricCoordinate(Vector2 point)
    {
        Vector2 edge0 = point1 - point0,
            edge1 = point2 - point0,
            way = point - point0;
        float doubleArea = Cross(edge0, edge1),
            share1 = Cross(way, edge1) / doubleArea,
            share2 = Cross(edge0, way) / doubleArea;
        return new(1 - share1 - share2, share1, share2);
    }

    public static bool IsBarycentricCoordinateValid(Vector3 coordinate) =>
        coordinate.X is >= 0 and <= 1 && coordinate.Y is >= 0 and <= 1 && coordinate.Z is >= 0 and <= 1;

    public readonly bool Barycentric(Vector2 point, out Vector3 coordinate)
    {
        coordinate = GetBarycentricCoordinate(point);
        return IsBarycentricCoordinateValid(coordinate);
    }

    /// <summary>Includes the edges.</summary>
    public readonly bool Contains(Vector2 point) => Barycentric(point, out _);

    public readonly Vector2 GetPoint(Vector3 barycentricCoordinate) =>
        point0 * barycentricCoordinate.X + point1 * barycentricCoordinate.Y + point2 * barycentricCoordinate.Z;

    /// <summary>The two edges that a segment intersects. Ending at a corner does not count.</summary>
    public static bool GetIntersectingPoints(
        Line2D line,
        Vector2 point0,
        Vector2 point1,
        Vector2 point2,
        out Triangle2DIntersection intersection0,
        out Triangle2DIntersection intersection1
    )
    {
        bool crosses0 = Crosses(line, Triangle2DIntersectionSide.Side0, point0, point1, out intersection0);
        bool crosses1 = Crosses(line, Triangle2DIntersectionSide.Side1, point1, point2, out intersection1);
        if (crosses0 && crosses1)
            return true;
        if (crosses1)
            intersection0 = intersection1;
        if ((crosses0 || crosses1) && Crosses(line, Triangle2DIntersectionSide.Side2, point2, point0, out intersection1))
            return true;
        intersection0 = intersection1 = default;
        return false;
    }

    /// <summary>Whether the triangles share an edge, and the corner of this one that is not on it.</summary>
    public readonly bool IsAdjacent(Triangle2D triangle, out Vector2 otherPoint) =>
        sides.Find([triangle.point0, triangle.point1, triangle.point2], out otherPoint);

    /// <summary>
    /// Finds the first edge of a ring that is also an edge of the triangle: the index of its end, and the triangle's third corner.
    /// </summary>
    public readonly bool IsAdjacent(IReadOnlyList<Vector2> ring, out int matchIndex, out Vector2 otherPoint) =>
        sides.FindInRing(ring, out matchIndex, out otherPoint);

    public override readonly string ToString() => $"Point0: {point0} Point1: {point1} Point2: {point2}";

    private readonly TriangleSides<Vector2> sides => new(new[] { point0, point1, point2 }, static (one, other) => one.Approximately(other));

    private static bool Crosses(
        Line2D line,
        Triangle2DIntersectionSide side,
        Vector2 start,
        Vector2 end,
        out Triangle2DIntersection intersection
    )
    {
        bool crosses = new Line2D(start, end).CheckIntersection(line, out var point);
        var way = end - start;
        float share = MathF.Abs(way.X) > MathF.Abs(way.Y) ? (point.X - start.X) / way.X : (point.Y - start.Y) / way.Y;
        intersection = crosses ? new(side, point, Math.Clamp(share, 0, 1)) : default;
        return crosses;
    }

    private static float Cross(Vector2 left, Vector2 right) => left.X * right.Y - left.Y * right.X;
}
