using System.Numerics;

namespace Utilities;

/// <summary>A directed line segment in 2D. As the edge of a polygon, it has the inside on its right.</summary>
public struct Line2D(Vector2 point0, Vector2 point1)
{
    public Vector2 point0 = point0;
    public Vector2 point1 = point1;

    /// <summary>True when the segment is too short to have a direction.</summary>
    public readonly bool invalid => Maths.AreSamePoint(point0, point1);

    private static readonly Vector2 _nowhere = new(float.PositiveInfinity);

    public static bool operator ==(Line2D left, Line2D right) =>
        Maths.AreSamePoint(left.point0, right.point0) && Maths.AreSamePoint(left.point1, right.point1);

    public static bool operator !=(Line2D left, Line2D right) => !(left == right);

    public override readonly bool Equals(object? other) => other is Line2D line && this == line;

    /// <summary>A constant, because lines that differ only by rounding are equal and must have the same hash.</summary>
    public override readonly int GetHashCode() => 0;

    public override readonly string ToString() => $"{point0} > {point1}";

    public readonly bool Approximately(Line2D line) => point0.Approximately(line.point0) && point1.Approximately(line.point1);

    public readonly bool SharesAPointWith(Line2D line) =>
        Maths.AreSamePoint(point0, line.point0)
        || Maths.AreSamePoint(point0, line.point1)
        || Maths.AreSamePoint(point1, line.point0)
        || Maths.AreSamePoint(point1, line.point1);

    /// <summary>True for the same segment in either direction.</summary>
    public readonly bool SharesBothPointsWith(Line2D line) => this == line || this == new Line2D(line.point1, line.point0);

    /// <summary>The position of the closest point along the segment, from 0 to 1.</summary>
    public static float GetClosestPointNormalizedDistance(Vector2 linePoint0, Vector2 linePoint1, Vector2 point)
    {
        Vector2 line = linePoint1 - linePoint0;
        float sqrLength = line.LengthSquared();
        return sqrLength > 0 ? Math.Clamp(Vector2.Dot(point - linePoint0, line) / sqrLength, 0, 1) : 0;
    }

    public static Vector2 GetClosestPoint(Vector2 linePoint0, Vector2 linePoint1, Vector2 point) =>
        linePoint0 + (linePoint1 - linePoint0) * GetClosestPointNormalizedDistance(linePoint0, linePoint1, point);

    /// <summary>True for a point on the line or to its right, looking from the first point to the second.</summary>
    public static bool PointIsInside(Vector2 linePoint0, Vector2 linePoint1, Vector2 point) =>
        Maths.AreSamePoint(point, linePoint0)
        || Maths.AreSamePoint(point, linePoint1)
        || Vector2.Dot((linePoint1 - linePoint0).Perpendicular(), point - linePoint0) >= 0;

    public readonly float GetClosestPointNormalizedDistance(Vector2 point) => GetClosestPointNormalizedDistance(point0, point1, point);

    public readonly Vector2 GetClosestPoint(Vector2 point) => GetClosestPoint(point0, point1, point);

    public readonly bool PointIsInside(Vector2 point) => PointIsInside(point0, point1, point);

    public readonly float GetSqrDistance(Vector2 point) => Vector2.DistanceSquared(point, GetClosestPoint(point));

    public readonly float GetDistance(Vector2 point) => Vector2.Distance(point, GetClosestPoint(point));

    /// <summary>The slope, and y at x = 0; infinite for a vertical line.</summary>
    public readonly Vector2 GetSlopeIntercept() =>
        Maths.Approximately(point0.X, point1.X) ? _nowhere : GetSlopeIntercept(point0, point0 - point1);

    /// <summary>
    /// The intersection of two infinite lines; infinite when they are parallel. For a vertical line, only the x of its
    /// points is used.
    /// </summary>
    public static Vector2 GetIntersection(Vector2 origin0, Vector2 origin1, Vector2 slope0, Vector2 slope1)
    {
        bool vertical0 = float.IsPositiveInfinity(slope0.X),
            vertical1 = float.IsPositiveInfinity(slope1.X);
        if ((vertical0 && vertical1) || Maths.Approximately(slope0.X, slope1.X))
            return _nowhere;
        if (vertical0)
            return new Vector2(origin0.X, slope1.X * origin0.X + slope1.Y);
        float x = vertical1 ? origin1.X : (slope1.Y - slope0.Y) / (slope0.X - slope1.X);
        Vector2 flatter = MathF.Abs(slope1.X) < MathF.Abs(slope0.X) ? slope1 : slope0; // use the flatter line, which loses less precision
        return new Vector2(x, flatter.X * x + flatter.Y);
    }

    public readonly bool CheckIntersection(Line2D line) => CheckIntersection(line, out _);

    /// <summary>Whether two segments cross. Segments that only touch at an end, or overlap, do not count.</summary>
    public readonly bool CheckIntersection(Line2D line, out Vector2 point)
    {
        point = Vector2.Zero;
        if (invalid || line.invalid || SharesAPointWith(line))
            return false;
        Vector2 crossing = GetIntersection(point0, line.point0, GetSlopeIntercept(), line.GetSlopeIntercept());
        if (!IsSomewhere(crossing) || !HasInBox(crossing) || !line.HasInBox(crossing))
            return false;
        point = crossing;
        return true;
    }

    /// <summary>The intersection of an infinite ray with the segment.</summary>
    public readonly bool Raycast(Vector2 origin, Vector2 direction, out Vector2 point)
    {
        point = Vector2.Zero;
        Vector2 ray = Maths.Approximately(direction.X, 0) ? _nowhere : GetSlopeIntercept(origin, direction);
        Vector2 crossing = GetIntersection(point0, origin, GetSlopeIntercept(), ray);
        if (!IsSomewhere(crossing) || !HasInBox(crossing) || Vector2.Dot(crossing - origin, direction) < 0)
            return false;
        point = crossing;
        return true;
    }

    /// <summary>
    /// The intersection of the segment with a horizontal line. The lower end of the segment is included, the upper end
    /// is not.
    /// </summary>
    public readonly bool XIntersect(float y, out float x)
    {
        x = 0;
        if (point0.Y == point1.Y || y < Math.Min(point0.Y, point1.Y) || y >= Math.Max(point0.Y, point1.Y))
            return false;
        Vector2 slope = GetSlopeIntercept();
        x = float.IsPositiveInfinity(slope.X) ? point0.X : (y - slope.Y) / slope.X;
        return true;
    }

    private static Vector2 GetSlopeIntercept(Vector2 origin, Vector2 direction)
    {
        float slope = direction.Y / direction.X;
        return new Vector2(slope, origin.Y - origin.X * slope);
    }

    private static bool IsSomewhere(Vector2 point) => !float.IsPositiveInfinity(point.X) && !float.IsPositiveInfinity(point.Y);

    private readonly bool HasInBox(Vector2 point)
    {
        Vector2 min = Vector2.Min(point0, point1),
            max = Vector2.Max(point0, point1);
        return point.X >= min.X && point.X <= max.X && point.Y >= min.Y && point.Y <= max.Y;
    }
}
