using System.Numerics;

namespace Game;

/// <summary>A segment between two grid points, directed from the first to the second.</summary>
public struct IntLine2D(IntVector2 point0, IntVector2 point1) : IEquatable<IntLine2D>
{
    private static readonly Vector2 _nowhere = new(float.PositiveInfinity);

    public IntVector2 point0 = point0;
    public IntVector2 point1 = point1;

    public readonly bool invalid => point0 == point1;

    public static bool operator ==(IntLine2D left, IntLine2D right) => left.Equals(right);

    public static bool operator !=(IntLine2D left, IntLine2D right) => !left.Equals(right);

    public readonly bool Equals(IntLine2D other) => point0 == other.point0 && point1 == other.point1;

    public override readonly bool Equals(object? other) => other is IntLine2D line && Equals(line);

    public override readonly int GetHashCode() => point0.GetHashCode() ^ point1.GetHashCode();

    public override readonly string ToString() => $"{point0} > {point1}";

    public readonly bool SharesAPointWith(IntLine2D line) =>
        point0 == line.point0 || point0 == line.point1 || point1 == line.point0 || point1 == line.point1;

    public readonly bool SharesBothPointsWith(IntLine2D line) => this == line || (point0 == line.point1 && point1 == line.point0);

    /// <summary>(m, b) of y = m x + b; infinite for a vertical line.</summary>
    public readonly Vector2 GetSlopeIntercept()
    {
        if (point0.x == point1.x)
            return _nowhere;
        float slope = (float)(point0.y - point1.y) / (point0.x - point1.x);
        return new(slope, point0.y - point0.x * slope);
    }

    /// <summary>Intersection of two lines, each given by a point and its slope and intercept. Infinite if they are parallel.</summary>
    public static Vector2 GetIntersection(IntVector2 origin0, IntVector2 origin1, Vector2 slope0, Vector2 slope1)
    {
        bool vertical0 = float.IsPositiveInfinity(slope0.X),
            vertical1 = float.IsPositiveInfinity(slope1.X);
        if ((vertical0 && vertical1) || Maths.Approximately(slope0.X, slope1.X))
            return _nowhere;
        if (vertical0)
            return new(origin0.x, slope1.Y + origin0.x * slope1.X);
        if (vertical1)
            return new(origin1.x, slope0.Y + origin1.x * slope0.X);
        float x = (slope1.Y - slope0.Y) / (slope0.X - slope1.X);
        return new(x, slope0.Y + slope0.X * x);
    }

    public readonly bool CheckIntersection(IntLine2D line) => CheckIntersection(line, out _);

    /// <summary>
    /// Whether the segments intersect, and the nearest grid point. Sharing an end does not count; ending on the other's inside
    /// does.
    /// </summary>
    public readonly bool CheckIntersection(IntLine2D line, out IntVector2 point)
    {
        point = default;
        if (invalid || line.invalid || SharesAPointWith(line))
            return false;

        // Uses integers, as slopes are too inexact for steep lines.
        IntVector2 way = point1 - point0,
            otherWay = line.point1 - line.point0,
            between = line.point0 - point0;
        long turn = Cross(way, otherWay);
        if (turn == 0)
            return false;
        double share = (double)Cross(between, otherWay) / turn;
        var rounded = new IntVector2((int)Math.Round(point0.x + way.x * share), (int)Math.Round(point0.y + way.y * share));
        if (!Contains(rounded) || !line.Contains(rounded))
            return false;
        point = rounded;
        return true;
    }

    /// <summary>Whether the point lies on the segment, within rounding to the grid. Includes the ends.</summary>
    public readonly bool PointIsOnLine(IntVector2 point)
    {
        if (!Contains(point))
            return false;
        if (point0.x == point1.x)
            return true;
        var way = point1 - point0;
        return point.y == (int)Math.Round(point0.y + (double)(point.x - point0.x) * way.y / way.x);
    }

    /// <summary>Where the segment crosses a y position. Excludes its upper end, so that a ray through a corner counts only once.</summary>
    public readonly bool XIntersect(float y, out float x)
    {
        x = 0;
        if (point0.y == point1.y || y < Math.Min(point0.y, point1.y) || y >= Math.Max(point0.y, point1.y))
            return false;
        var line = GetSlopeIntercept();
        x = point0.x == point1.x ? point0.x : (y - line.Y) / line.X;
        return true;
    }

    public readonly bool XIntersect(int y, out int x)
    {
        bool crosses = XIntersect((float)y, out float exact);
        x = Maths.RoundToInt(exact);
        return crosses;
    }

    /// <summary>Grid point where a ray hits the segment.</summary>
    public readonly bool Raycast(IntVector2 origin, Vector2 direction, out IntVector2 point)
    {
        point = default;
        var ray = _nowhere;
        if (!Maths.Approximately(direction.X, 0))
            ray = new(direction.Y / direction.X, origin.y - origin.x * (direction.Y / direction.X));
        var crossing = GetIntersection(point0, origin, GetSlopeIntercept(), ray);
        if (IsNowhere(crossing))
            return false;
        var rounded = new IntVector2(crossing);
        var way = crossing - (Vector2)origin;
        // From a point on the segment only one side hits, so that a ray that leaves along a shared edge counts it once.
        bool isAhead = way == Vector2.Zero ? direction.X >= 0 && direction.Y >= 0 : Vector2.Dot(way, direction) >= 0;
        if (!Contains(rounded) || !isAhead)
            return false;
        point = rounded;
        return true;
    }

    /// <summary>In grid units, without rounding.</summary>
    public readonly Vector2 GetClosestPoint(IntVector2 point)
    {
        Vector2 start = (Vector2)point0,
            way = (Vector2)point1 - start;
        if (invalid)
            return start;
        float share = Vector2.Dot((Vector2)point - start, way) / way.LengthSquared();
        return share < 0 ? start
            : share <= 1 ? start + way * share
            : (Vector2)point1;
    }

    public readonly float GetSqrDistance(IntVector2 point) => Vector2.DistanceSquared((Vector2)point, GetClosestPoint(point));

    public readonly float GetDistance(IntVector2 point) => Vector2.Distance((Vector2)point, GetClosestPoint(point));

    /// <summary>Opposite slopes count as parallel, too.</summary>
    public readonly bool Parallel(IntLine2D line)
    {
        float slope = GetSlopeIntercept().X,
            other = line.GetSlopeIntercept().X;
        if (float.IsPositiveInfinity(slope) || float.IsPositiveInfinity(other))
            return slope == other;
        return Maths.Approximately(slope, other) || Maths.Approximately(slope, -other);
    }

    /// <summary>Whether the segments are equal, or collinear and partly overlap. Horizontal and vertical ones must be equal.</summary>
    public readonly bool Overlaps(IntLine2D line, bool ignoreDirection = false)
    {
        if (ignoreDirection ? SharesBothPointsWith(line) : this == line)
            return true;
        if (point0.x == point1.x || point0.y == point1.y)
            return false; // their bounding box is empty, so the test below would fail
        Vector2 mine = GetSlopeIntercept(),
            others = line.GetSlopeIntercept();
        if (!Maths.Approximately(mine.Y, others.Y))
            return false;
        if (ignoreDirection)
        {
            mine.X = MathF.Abs(mine.X);
            others.X = MathF.Abs(others.X);
        }
        return Maths.Approximately(mine.X, others.X) && Contains(line, includeEndPoints: false);
    }

    /// <summary>Whether the point is an end, or lies on or right of the line.</summary>
    public readonly bool PointIsInside(IntVector2 point)
    {
        if (point == point0 || point == point1)
            return true;
        Vector2 direction = (Vector2)(point1 - point0),
            way = (Vector2)(point - point0);
        return direction.Y * way.X - direction.X * way.Y >= 0;
    }

    /// <summary>Whether the point lies in the segment's bounding box.</summary>
    public readonly bool Contains(IntVector2 point, bool includeEndPoints = true)
    {
        var xMin = Math.Min(point0.x, point1.x);
        var xMax = Math.Max(point0.x, point1.x);
        var yMin = Math.Min(point0.y, point1.y);
        var yMax = Math.Max(point0.y, point1.y);
        return includeEndPoints
            ? point.x >= xMin && point.x <= xMax && point.y >= yMin && point.y <= yMax
            : point.x > xMin && point.x < xMax && point.y > yMin && point.y < yMax;
    }

    /// <summary>Whether an end of one segment lies in the other's bounding box.</summary>
    public readonly bool Contains(IntLine2D line, bool includeEndPoints = true) =>
        Contains(line.point0, includeEndPoints)
        || Contains(line.point1, includeEndPoints)
        || line.Contains(point0, includeEndPoints)
        || line.Contains(point1, includeEndPoints);

    private static long Cross(IntVector2 left, IntVector2 right) => (long)left.x * right.y - (long)left.y * right.x;

    private static bool IsNowhere(Vector2 crossing) => float.IsPositiveInfinity(crossing.X) || float.IsPositiveInfinity(crossing.Y);
}
