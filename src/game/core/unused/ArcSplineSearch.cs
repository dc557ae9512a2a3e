using System.Numerics;

namespace Utilities;

/// <summary>
/// Finds the place on a segment of a smooth path that is nearest to a ray or a position. In reverse, angles and distances run
/// from the point of the path back to the joint, as the second segment of a span needs it.
/// The game does not use it.
/// </summary>
internal static class ArcSplineSearch
{
    private const float toDegrees = 180 / MathF.PI;

    public static Vector3 NearestPointOnSegment(
        ArcSplinePathPointSegment segment,
        Ray ray,
        bool reverse,
        Vector3 withoutHit,
        out float sqrDistance
    )
    {
        if (segment.straightLine)
        {
            var (start, end) = GetEnds(segment, reverse);
            return NearestPointOnLine(start, end, ray, out sqrDistance);
        }
        Vector3 normal = GetNormal(segment, reverse);
        sqrDistance = float.MaxValue;
        if (!ray.Meets(normal, segment.center, out Vector3 hit))
            return withoutHit;
        Vector3 nearest = NearestPointOnArc(segment, normal, hit);
        sqrDistance = Vector3.DistanceSquared(nearest, hit);
        return nearest;
    }

    public static Vector3 NearestPointOnSegment(ArcSplinePathPointSegment segment, Vector3 position, bool reverse)
    {
        if (segment.straightLine)
        {
            var (start, end) = GetEnds(segment, reverse);
            return NearestPointOnLine(start, end, position);
        }
        Vector3 normal = GetNormal(segment, reverse);
        return NearestPointOnArc(segment, normal, MoveToPlane(segment, normal, position));
    }

    /// <summary>False when the position lies beside the segment.</summary>
    public static bool NearestDistanceAlongSegment(ArcSplinePathPointSegment segment, Vector3 position, bool reverse, out float distance)
    {
        if (segment.straightLine)
        {
            var (start, end) = GetEnds(segment, reverse);
            distance = Vector3.Distance(NearestPointOnLine(start, end, position), start);
            return distance > 0 && distance < segment.arcLength;
        }
        Vector3 normal = GetNormal(segment, reverse);
        float angle = GetAngle(segment, normal, MoveToPlane(segment, normal, position));
        bool isBeside = angle < 0 || angle > segment.angle * toDegrees;
        distance = isBeside ? 0 : angle / toDegrees * segment.radius;
        return !isBeside;
    }

    private static Vector3 NearestPointOnLine(Vector3 point0, Vector3 point1, Vector3 position) =>
        Line.GetClosestPoint(point0, point1, position);

    private static Vector3 NearestPointOnLine(Vector3 point0, Vector3 point1, Ray ray, out float sqrDistance)
    {
        bool meets = ray.MeetsLine(point0, point1, out Vector3 hit);
        Vector3 nearest = meets ? NearestPointOnLine(point0, point1, hit) : point0;
        sqrDistance = meets ? Vector3.DistanceSquared(nearest, hit) : float.PositiveInfinity;
        return nearest;
    }

    /// <param name="onPlane">In the arc's plane.</param>
    private static Vector3 NearestPointOnArc(ArcSplinePathPointSegment segment, Vector3 normal, Vector3 onPlane)
    {
        float angle = Math.Clamp(GetAngle(segment, normal, onPlane), 0, segment.angle * toDegrees);
        var turn = Quaternion.CreateFromAxisAngle(normal, angle / toDegrees);
        return segment.center + Vector3.Transform(Maths.Normalize(segment.axis0), turn) * segment.radius;
    }

    private static Vector3 MoveToPlane(ArcSplinePathPointSegment segment, Vector3 normal, Vector3 position) =>
        new Plane(normal, Vector3.Dot(normal, segment.center)).NearestPointOnPlane(position);

    private static (Vector3 start, Vector3 end) GetEnds(ArcSplinePathPointSegment segment, bool reverse)
    {
        Vector3 joint = segment.center - segment.axis0,
            point = segment.center + segment.axis0;
        return reverse ? (point, joint) : (joint, point);
    }

    /// <summary>Of the arc's plane; positive angles about it lead from the point of the path to the joint.</summary>
    private static Vector3 GetNormal(ArcSplinePathPointSegment segment, bool reverse)
    {
        Vector3 normal = Maths.Normalize(Vector3.Cross(segment.axis0, segment.axis1));
        return reverse ? -normal : normal;
    }

    /// <summary>The direction of a position in degrees from axis0. What lies nearer to the start than to the end is negative.</summary>
    private static float GetAngle(ArcSplinePathPointSegment segment, Vector3 normal, Vector3 position)
    {
        Vector3 direction = Maths.Normalize(position - segment.center),
            start = Maths.Normalize(segment.axis0);
        float angle = MathF.Acos(Math.Clamp(Vector3.Dot(start, direction), -1, 1)) * toDegrees;
        if (Vector3.Dot(Vector3.Cross(start, normal), direction) > 0)
            angle = 360 - angle;
        float middleOfGap = (segment.angle * toDegrees + 360) / 2;
        return angle > middleOfGap ? angle - 360 : angle;
    }
}
