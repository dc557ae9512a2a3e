/*
 * Describes the stretch of path between the previous point and this one as two segments that meet
 * in a joint. Refresh clamps the rotation, then derives both segments from the positions and
 * tangents of the two points. Position and info queries only read these segments, so after a
 * change made with refreshPath off they keep answering for the old shape until the next Refresh.
 * GetSegment turns a distance into a segment and a signed t; straight segments are evaluated here,
 * curved ones by the segment itself.
 */
using System.Numerics;

namespace Utilities;

/// <summary>
/// A point of a smooth path, with the direction in which the path passes it. Places along a span are local to the path, and
/// so are the positions and rays that <see cref="ArcSplineSearch"/> compares with it.
/// The game does not use it.
/// </summary>
public abstract class ArcSplinePathPoint<T> : PathPoint<T>
    where T : ArcSplinePathPoint<T>, new()
{
    public Quaternion rotation => _rotation;
    public Vector3 eulerAngles => Euler.FromRotation(_rotation);
    public Vector3 tangent => Vector3.Transform(Vector3.UnitZ, _rotation);
    public bool manuallySetDistance => _manuallySetDistance;
    public float centerDistance => _centerDistance;
    public override float distance => _segment0.arcLength + _segment1.arcLength;

    /// <summary>
    /// Compared with the dot product of two quaternions, the cosine of half the angle between them,
    /// so turns below about 0.16 degrees count as no change.
    /// </summary>
    private const float equalRotations = 0.999999f;

    /// <summary>
    /// Written in code only by SetRotation, after clamping. Refresh passes it through there again,
    /// because the constraints may have changed since.
    /// </summary>
    [Authored]
    private Quaternion _rotation;

    /// <summary>The joint follows from the centerDistance, not from the two tangents alone.</summary>
    [Authored]
    private bool _manuallySetDistance;

    /// <summary>How far the path wants to go along the previous point's tangent.</summary>
    [Authored]
    private float _centerDistance = 1;

    /// <summary>
    /// Covers the span from the previous point to the joint; the other covers the rest, described
    /// backwards from this point.
    /// </summary>
    private readonly ArcSplinePathPointSegment _segment0 = new();
    private readonly ArcSplinePathPointSegment _segment1 = new();

    public override Vector3 GetPositionAtDistance(float distance)
    {
        if (previousPoint is null)
            return position;
        var segment = GetSegment(distance, out float t);
        return segment.straightLine ? GetPositionOnLine(segment, t) : segment.PointOnSegment(t);
    }

    public override Vector3 GetPositionAtTime(float time) => GetPositionAtDistance(distance * time);

    public PointInfo GetInfoAtDistance(float distance)
    {
        if (previousPoint is null)
            return default;
        var segment = GetSegment(distance, out float t);
        if (!segment.straightLine)
            return segment.InfoOnSegment(t);
        // On both straight segments axis0 points from the joint to the outer end, so only the
        // first needs its sign flipped to run with the path. The normal changes sides at the
        // joint: along +Z it is -X, then +X. A vertical direction has no cross product with Y,
        // hence the fixed X.
        bool isFirst = segment == _segment0;
        Vector3 direction = Maths.Normalize(isFirst ? -segment.axis0 : segment.axis0);
        Vector3 side = isFirst ? Vector3.Cross(direction, Vector3.UnitY) : Vector3.Cross(Vector3.UnitY, direction);
        Vector3 normal = MathF.Abs(direction.Y) == 1 ? Vector3.UnitX : Maths.Normalize(side);
        return new(GetPositionOnLine(segment, t), normal, direction);
    }

    public PointInfo GetInfoAtTime(float time) => GetInfoAtDistance(distance * time);

    /// <summary>From the start of the span for its first half, back from the point for its second; 0 beside the span.</summary>
    public float GetNearestDistance(Vector3 position)
    {
        if (ArcSplineSearch.NearestDistanceAlongSegment(_segment0, position, reverse: false, out float distance))
            return distance;
        return ArcSplineSearch.NearestDistanceAlongSegment(_segment1, position, reverse: true, out distance) ? distance : 0;
    }

    /// <summary>Only rays are searched for on a smooth path.</summary>
    public override Vector3 GetNearestPosition(Vector3 position) => Vector3.Zero;

    public override Vector3 GetNearestPosition(Ray ray, out float distance)
    {
        // The first point has no span, so it reports the largest distance and loses any comparison
        // with a real hit.
        distance = float.MaxValue;
        if (index == 0)
            return position;
        Vector3 nearest0 = ArcSplineSearch.NearestPointOnSegment(_segment0, ray, reverse: false, position, out float distance0);
        Vector3 nearest1 = ArcSplineSearch.NearestPointOnSegment(_segment1, ray, reverse: true, position, out float distance1);
        distance = Math.Min(distance0, distance1);
        return distance1 > distance0 ? nearest0 : nearest1;
    }

    public virtual void SetRotation(Quaternion newRotation, bool refreshPath = true, bool registerUndo = true)
    {
        newRotation = ClampRotation(newRotation);
        if (Quaternion.Dot(newRotation, _rotation) > equalRotations)
            return;
        // Must come before the assignment, so that the undo step is registered while the old
        // rotation is still in place.
        if (registerUndo)
            path?.RegisterUndo("Turn Point");
        _rotation = newRotation;
        if (refreshPath)
            path?.Refresh();
    }

    public virtual void SetEulerAngles(Vector3 newEulerAngles, bool refreshPath = true, bool registerUndo = true) =>
        SetRotation(Euler.ToRotation(newEulerAngles), refreshPath, registerUndo);

    public virtual void SetTangent(Vector3 newTangent, bool refreshPath = true, bool registerUndo = true) =>
        SetRotation(Euler.LookAlong(newTangent), refreshPath, registerUndo);

    public override void Refresh()
    {
        base.Refresh();
        SetTangent(tangent, refreshPath: false, registerUndo: false);
        // The neighbour's tangent is read as it stands, so turning or moving the previous point
        // also requires a refresh of this one.
        if (previousPoint is { } previous)
            ComputeSpan(previous.localPosition, previous.tangent, localPosition, tangent);
        else
        {
            _segment0.SetCleared(localPosition, Vector3.Zero);
            _segment1.SetCleared(localPosition, Vector3.Zero);
        }
    }

    /// <summary>The point, its direction, and dots that lie one point size apart along the whole path.</summary>
    public override float Draw(PathDrawer drawer, float startDistance)
    {
        float size = path?.pointSize ?? 1;
        drawer.DrawPoint(position, size, drawer.pointColor);
        drawer.DrawLine(position, position + tangent * (5 * size), drawer.pointColor);
        if (previousPoint is null || size <= 0)
            return 0;
        // With size 1, distance 4.3 and startDistance 0.5, left is 3.8 and dots fall at 0.5 to
        // 3.5; the returned 0.2 is where the next span's first dot belongs. If the span ends
        // before its first dot, steps is negative and nothing is drawn, but the remainder still
        // carries over.
        float left = distance - startDistance;
        float steps = MathF.Floor(left / size);
        for (int i = 0; i <= steps; i++)
            drawer.DrawPoint(GetPositionAtDistance(startDistance + size * i), size / 4, drawer.interpolationColor);
        return size - (left - size * steps);
    }

    /// <summary>Without roll, and within the plane of the path.</summary>
    protected virtual Quaternion ClampRotation(Quaternion rotation)
    {
        PathConstraints constraints = path?.constraints ?? PathConstraints.None;
        Vector3 forward = constraints.Flatten(Vector3.Transform(Vector3.UnitZ, rotation));
        // Nothing is left when the direction pointed along the flattened axis; the substitute has
        // to be an axis that the constraint keeps.
        if (forward.IsNearlyZero())
            forward = constraints == PathConstraints.Z ? Vector3.UnitX : Vector3.UnitZ;
        return Euler.LookAlong(forward);
    }

    private void ComputeSpan(Vector3 start, Vector3 startTangent, Vector3 end, Vector3 endTangent)
    {
        Vector3 span = end - start;
        float sqrLength = span.LengthSquared();
        if (Maths.Approximately(sqrLength, 0))
        {
            _segment0.SetCleared(start, span);
            _segment1.SetCleared(start, span);
            return;
        }
        bool sameTangents = Vector3.Dot(startTangent, endTangent) >= 1; // above 1 by rounding
        // Equal tangents at right angles to the span would make GetJoint divide by zero. Two half
        // circles form an S instead, each with a quarter of the span as radius; sideways is the
        // tangent scaled to that length.
        if (!_manuallySetDistance && sameTangents && Maths.Approximately(Vector3.Dot(span, endTangent), 0))
        {
            Vector3 sideways = Vector3.Cross(Vector3.Cross(span, endTangent), span) * (span.Length() / 4 / sqrLength);
            _segment0.SetHalfCircle(start, span / 4, sideways);
            _segment1.SetHalfCircle(end, -span / 4, -sideways);
            return;
        }
        Vector3 joint = _manuallySetDistance
            ? GetManualJoint(start, startTangent, end, endTangent, out bool longWay)
            : GetJoint(start, startTangent, end, endTangent, out longWay);
        _segment0.SetArc(start, startTangent, joint, longWay);
        _segment1.SetArc(end, endTangent, joint, longWay);
    }

    /// <summary>Both arcs go equally far along their tangents.</summary>
    private static Vector3 GetJoint(Vector3 start, Vector3 startTangent, Vector3 end, Vector3 endTangent, out bool longWay)
    {
        // The joint is midway between start + startTangent * leg and end - endTangent * leg, which
        // must lie 2 * leg apart; that gives a quadratic equation for leg. From (0, 0, 0) along Z
        // to (4, 0, 4) along X: sqrLength 32, along 8, turn 2, so leg is 1.66 and the joint (1.17,
        // 0, 2.83), on the quarter circle around (4, 0, 0).
        Vector3 span = end - start;
        double sqrLength = span.LengthSquared(),
            along = Vector3.Dot(span, startTangent + endTangent),
            turn = 2 * Math.Max(1.0 - Vector3.Dot(startTangent, endTangent), 0);
        double leg =
            turn == 0 ? sqrLength / (4 * Vector3.Dot(span, endTangent)) : (Math.Sqrt(along * along + turn * sqrLength) - along) / turn;
        // Only equal tangents that point against the span give a negative leg, since otherwise the
        // root is at least as large as along.
        longWay = leg < 0;
        return (start + end + (startTangent - endTangent) * (float)leg) / 2;
    }

    /// <summary>
    /// The first leg is given, and the second is solved so that the two leg ends lie first + second
    /// apart; the joint divides that line in the same ratio. For the span (4, 0, 4) from Z to X and
    /// first 1, second is 12 / 5 = 2.4.
    /// </summary>
    private Vector3 GetManualJoint(Vector3 start, Vector3 startTangent, Vector3 end, Vector3 endTangent, out bool longWay)
    {
        Vector3 span = end - start;
        float first = _centerDistance;
        float second =
            (span.LengthSquared() / 2 - first * Vector3.Dot(span, startTangent))
            / (Vector3.Dot(span, endTangent) - first * (Vector3.Dot(startTangent, endTangent) - 1));
        float sum = first + second;
        longWay = second < 0;
        // No second leg fits, so the joint falls on the start and the second segment has to bridge
        // the whole span.
        if (!float.IsFinite(second) || sum == 0)
            return start;
        return (start + startTangent * first) * (second / sum) + (end - endTangent * second) * (first / sum);
    }

    /// <param name="t">From 0 at the previous point to 1 on the first segment, from -1 to 0 at this point on the second.</param>
    private ArcSplinePathPointSegment GetSegment(float distance, out float t)
    {
        // With arc lengths 3 and 2, distance 4 gives t = -0.5 on the second segment. The strict
        // comparison sends distance 0 past an empty first segment, which avoids dividing by its
        // zero length.
        bool isFirst = distance < _segment0.arcLength;
        if (isFirst)
            t = distance / _segment0.arcLength;
        else
            t = _segment1.arcLength == 0 ? 0 : (distance - _segment0.arcLength) / _segment1.arcLength - 1;
        return isFirst ? _segment0 : _segment1;
    }

    /// <summary>
    /// The absolute value serves both signs of t: 0 is the outer end, center + axis0, and 1 or -1
    /// is the joint, center - axis0.
    /// </summary>
    private static Vector3 GetPositionOnLine(ArcSplinePathPointSegment segment, float t) =>
        segment.center + segment.axis0 * (1 - 2 * MathF.Abs(t));
}
