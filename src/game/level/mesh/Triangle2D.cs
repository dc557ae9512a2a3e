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

/// <summary>Intersects triangles with segments.</summary>
public static class Triangle2D
{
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
}
