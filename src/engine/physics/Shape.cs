using System.Numerics;

namespace Engine;

/// <summary>
/// The geometry of all colliders: connected points with a radius around them. One point is a circle, an open line an edge, a
/// closed one with an inside a box or polygon.
/// </summary>
internal readonly ref struct Shape(ReadOnlySpan<Vector2> points, float radius, bool hasInside)
{
    // Keeps rays from slipping between walls that meet at a corner.
    private const float tolerance = 0.0001f;

    // Against rounding errors in early rejections.
    private const float margin = 0.01f;

    private readonly ReadOnlySpan<Vector2> _points = points;
    private readonly float _radius = radius;
    private readonly bool _hasInside = hasInside;

    // Side i ends at point i, and side 0 begins at the last point. An open line has no side 0; a single point has only that.
    private int firstSide => _hasInside || _points.Length == 1 ? 0 : 1;

    /// <summary>The distance to the surface; negative inside, infinite without points.</summary>
    public float GetDistance(Vector2 point) => GetDistance(point, out _, out _);

    /// <summary>The distance between two surfaces; negative when they overlap, by the depth of a corner or centre in the other.</summary>
    public float GetDistance(Shape other)
    {
        if (other._points.Length == 1)
            return GetDistance(other._points[0]) - other._radius;
        if (_points.Length == 1)
            return other.GetDistance(_points[0]) - _radius;
        float distance = MathF.Min(GetDistanceOfCorners(other), other.GetDistanceOfCorners(this));
        return distance > 0 && float.IsFinite(distance) && Crosses(other) ? 0 : distance;
    }

    /// <summary>Where a moving circle first touches this shape.</summary>
    public bool Cast(in Sweep sweep, out Hit hit)
    {
        hit = default;
        if (_hasInside && IsFarFrom(sweep.origin, sweep.length + sweep.radius + _radius + margin))
            return false;
        float gap = GetDistance(sweep.origin, out var nearest, out int side) - sweep.radius;
        if (gap <= 0)
        {
            hit.normal = GetNormalAtStart(sweep, nearest, side, isInside: _hasInside && gap + sweep.radius < 0);
            hit.point = nearest + hit.normal * _radius;
            return true;
        }
        if (!(gap <= sweep.length))
            return false;

        float reach = sweep.radius + _radius;
        hit.distance = float.PositiveInfinity;
        if (reach > 0)
            foreach (var corner in _points)
                CastAtCorner(sweep, reach, corner, ref hit);
        for (int i = firstSide; i < _points.Length; i++)
            CastAtSide(sweep, reach, GetStart(i), _points[i], ref hit);
        hit.point = sweep.origin + sweep.direction * hit.distance - hit.normal * sweep.radius;
        return hit.distance <= sweep.length;
    }

    /// <summary>
    /// Early rejection: the point is outside and no side is within reach. It matters for the arena's border, which has many
    /// sides and is tested at every step.
    /// </summary>
    private bool IsFarFrom(Vector2 point, float reach)
    {
        if (_points.IsEmpty)
            return true;
        bool isInside = false;
        var to = _points[^1] - point;
        foreach (var corner in _points)
        {
            var from = to;
            to = corner - point;
            if ((from.Y > reach && to.Y > reach) || (from.Y < -reach && to.Y < -reach) || (from.X < -reach && to.X < -reach))
                continue;
            if (!(from.X > reach && to.X > reach))
                return false;
            isInside ^= from.Y > 0 != to.Y > 0;
        }
        return !isInside;
    }

    private Vector2 GetStart(int side) => _points[side > 0 ? side - 1 : _points.Length - 1];

    private float GetDistance(Vector2 point, out Vector2 nearest, out int side)
    {
        nearest = default;
        side = 0;
        if (_points.Length == 0)
            return float.PositiveInfinity;
        float least = float.PositiveInfinity;
        bool isInside = false;
        for (int i = firstSide; i < _points.Length; i++)
        {
            Vector2 from = GetStart(i),
                to = _points[i];
            var along = to - from;
            float length = along.LengthSquared();
            var onSide = length > 0 ? from + along * Math.Clamp(Vector2.Dot(point - from, along) / length, 0, 1) : to;
            float distance = Vector2.DistanceSquared(point, onSide);
            if (distance < least)
            {
                least = distance;
                nearest = onSide;
                side = i;
            }
            // Even-odd rule: each side crossed by a line to the right switches between outside and inside.
            if (_hasInside && from.Y > point.Y != to.Y > point.Y && point.X < along.X * (point.Y - from.Y) / along.Y + from.X)
                isInside = !isInside;
        }
        least = MathF.Sqrt(least);
        return (isInside ? -least : least) - _radius;
    }

    private float GetDistanceOfCorners(Shape other)
    {
        float least = float.PositiveInfinity;
        foreach (var corner in other._points)
            least = MathF.Min(least, GetDistance(corner));
        return least - other._radius;
    }

    /// <summary>The direction of the shortest way out.</summary>
    private Vector2 GetNormalAtStart(in Sweep sweep, Vector2 nearest, int side, bool isInside)
    {
        var away = isInside ? nearest - sweep.origin : sweep.origin - nearest;
        float length = away.Length();
        if (length > tolerance)
            return away / length;
        // Exactly on the side only its own normal is defined.
        return GetNormal(GetStart(side), _points[side], sweep.direction);
    }

    private static Vector2 GetNormal(Vector2 from, Vector2 to, Vector2 against)
    {
        var along = to - from;
        float length = along.Length();
        if (length == 0)
            return -against;
        var normal = new Vector2(-along.Y, along.X) / length;
        return Vector2.Dot(normal, against) > 0 ? -normal : normal;
    }

    private static void CastAtCorner(in Sweep sweep, float reach, Vector2 corner, ref Hit hit)
    {
        var away = sweep.origin - corner;
        float toNearest = -Vector2.Dot(away, sweep.direction);
        float half = reach * reach - (away + sweep.direction * toNearest).LengthSquared();
        if (toNearest <= 0 || half < 0)
            return;
        float distance = MathF.Max(0, toNearest - MathF.Sqrt(half));
        if (!(distance < hit.distance))
            return;
        hit.distance = distance;
        hit.normal = (away + sweep.direction * distance) / reach;
    }

    private static void CastAtSide(in Sweep sweep, float reach, Vector2 from, Vector2 to, ref Hit hit)
    {
        var along = to - from;
        float length = along.Length();
        if (length == 0)
            return;
        along /= length;
        var normal = new Vector2(-along.Y, along.X);
        float height = Vector2.Dot(sweep.origin - from, normal);
        if (height < 0)
        {
            normal = -normal;
            height = -height;
        }
        float approach = -Vector2.Dot(sweep.direction, normal);
        if (!(approach > 0) || height < reach)
            return;
        float distance = (height - reach) / approach;
        if (!(distance < hit.distance))
            return;
        float place = Vector2.Dot(sweep.origin + sweep.direction * distance - from, along);
        if (place >= -tolerance && place <= length + tolerance)
        {
            hit.distance = distance;
            hit.normal = normal;
        }
    }

    private bool Crosses(Shape other)
    {
        for (int i = firstSide; i < _points.Length; i++)
        for (int k = other.firstSide; k < other._points.Length; k++)
            if (
                AreApart(GetStart(i), _points[i], other.GetStart(k), other._points[k])
                && AreApart(other.GetStart(k), other._points[k], GetStart(i), _points[i])
            )
                return true;
        return false;
    }

    /// <summary>Whether two points lie on different sides of a line.</summary>
    private static bool AreApart(Vector2 from, Vector2 to, Vector2 one, Vector2 other)
    {
        var along = to - from;
        return GetSide(one - from) * GetSide(other - from) < 0;

        float GetSide(Vector2 point) => along.X * point.Y - along.Y * point.X;
    }
}
