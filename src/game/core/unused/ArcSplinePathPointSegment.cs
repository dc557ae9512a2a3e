using System.Numerics;

namespace Utilities;

/// <summary>
/// One of the two arcs of a span, or a straight line. The first begins at the previous point, the second at the point
/// itself, so both lead to the joint.
/// The game does not use it.
/// </summary>
public sealed class ArcSplinePathPointSegment
{
    /// <summary>The middle of the circle, or of the straight line.</summary>
    public Vector3 center;

    /// <summary>From the center to the end at a point of the path.</summary>
    public Vector3 axis0;

    /// <summary>The path's tangent at that end, as long as the radius; zero for a straight line.</summary>
    public Vector3 axis1;

    /// <summary>0 for a straight line.</summary>
    public float radius;

    /// <summary>In radians, from axis0 towards axis1.</summary>
    public float angle;
    public float arcLength;

    public bool straightLine => radius == 0;

    // With a sine below this the arc bends less than a float can tell from its faraway center.
    private const float smallestSine = 0.0003f;

    public void SetCleared(Vector3 point, Vector3 axis)
    {
        center = point;
        axis0 = axis;
        axis1 = axis;
        radius = 0;
        angle = 0;
        arcLength = 0;
    }

    /// <summary>Half a circle that leaves the point along axis1.</summary>
    public void SetHalfCircle(Vector3 point, Vector3 pointToCenter, Vector3 newAxis1)
    {
        center = point + pointToCenter;
        axis0 = -pointToCenter;
        axis1 = newAxis1;
        radius = pointToCenter.Length();
        angle = MathF.PI;
        arcLength = radius * MathF.PI;
    }

    /// <summary>The arc that leaves the point along the tangent and leads to the joint.</summary>
    /// <param name="longWay">The arc goes about the far side of its center.</param>
    public void SetArc(Vector3 point, Vector3 tangent, Vector3 joint, bool longWay)
    {
        Vector3 pointToMid = joint - point;
        ComputeArcSegmentValues(point, tangent, pointToMid);
        if (longWay)
            angle = MathF.Tau - angle;
        axis0 = point - center;
        axis1 = tangent * radius;
        arcLength = straightLine ? pointToMid.Length() : radius * angle;
    }

    /// <param name="t">0 at the point of the path, and growing along axis1.</param>
    public Vector3 PointOnSegment(float t) => arcLength == 0 ? center + axis0 : center + GetRadius(t);

    public PointInfo InfoOnSegment(float t)
    {
        if (arcLength == 0)
            return new(center + axis0, Vector3.UnitX, Maths.Normalize(axis1));
        Vector3 outwards = GetRadius(t);
        return new(center + outwards, outwards, Maths.Normalize(Vector3.Cross(Vector3.Cross(axis0, axis1), outwards)));
    }

    private Vector3 GetRadius(float t)
    {
        var (sine, cosine) = MathF.SinCos(angle * t);
        return axis0 * cosine + axis1 * sine;
    }

    private void ComputeArcSegmentValues(Vector3 point, Vector3 tangent, Vector3 pointToMid)
    {
        Vector3 perpendicular = Vector3.Cross(tangent, Vector3.Cross(pointToMid, tangent));
        float sqrLength = pointToMid.LengthSquared();
        if (perpendicular.LengthSquared() <= sqrLength * smallestSine * smallestSine)
        {
            center = point + pointToMid / 2;
            radius = 0;
            angle = 0;
            return;
        }
        Vector3 pointToCenter = perpendicular * (sqrLength / (2 * Vector3.Dot(perpendicular, pointToMid)));
        center = point + pointToCenter;
        radius = pointToCenter.Length();
        float cosine = Vector3.Dot(-pointToCenter, pointToMid - pointToCenter) / (radius * radius);
        angle = MathF.Acos(Math.Clamp(cosine, -1, 1));
    }
}
