using System.Numerics;

namespace Utilities;

/// <summary>A path of straight lines. The line that closes a loop is drawn, but does not count in the length.</summary>
public abstract class LinearPath<T> : Path<T>
    where T : LinearPathPoint<T>, new();

/// <summary>The outline of a play area or a rock.</summary>
public sealed class LinearPath : LinearPath<LinearPathPoint>;

/// <summary>A point at the end of a straight line.</summary>
public abstract class LinearPathPoint<T> : PathPoint<T>
    where T : LinearPathPoint<T>, new()
{
    public override float distance => index == 0 ? 0 : Vector3.Distance(position, previousPoint!.position);

    public override Vector3 GetPositionAtDistance(float distance) => GetPositionAtTime(GetTimeAtDistance(distance));

    public override Vector3 GetPositionAtTime(float time) =>
        index == 0 ? position : Vector3.Lerp(previousPoint!.position, position, Math.Clamp(time, 0, 1));

    /// <summary>The nearest place on the line for a new point, which keeps its distance from both ends.</summary>
    public override Vector3 GetNearestPosition(Vector3 targetPosition)
    {
        Vector3 end = position;
        float minimum = path?.minimumPointDistance ?? 0;
        if (previousPoint is not { } previous)
            return end + Maths.Normalize((nextPoint?.position ?? end) - end) * minimum;
        Vector3 start = previous.position;
        Vector3 nearest = Line.GetClosestPoint(start, end, targetPosition);
        if (Vector3.DistanceSquared(nearest, start) < minimum * minimum)
            return start + Maths.Normalize(end - start) * minimum;
        if (Vector3.DistanceSquared(nearest, end) < minimum * minimum)
            return end + Maths.Normalize(start - end) * minimum;
        return nearest;
    }

    public override Vector3 GetNearestPosition(Ray ray, out float sqrDistance)
    {
        Vector3 end = position;
        bool meets = previousPoint is { } previous
            ? ray.MeetsLine(previous.position, end, out Vector3 hit)
            : ray.Meets(-ray.direction, end, out hit);
        Vector3 nearest = meets ? GetNearestPosition(hit) : end;
        sqrDistance = meets ? Vector3.DistanceSquared(nearest, hit) : float.PositiveInfinity;
        return nearest;
    }

    public override float Draw(PathDrawer drawer, float startDistance)
    {
        drawer.DrawPoint(position, path?.pointSize ?? 1, drawer.pointColor);
        if (previousPoint is not { } previous)
            return 0;
        drawer.DrawLine(previous.position, position, drawer.interpolationColor);
        return startDistance + distance;
    }
}

/// <summary>In sheets, just its local position: (3, 4).</summary>
public sealed class LinearPathPoint : LinearPathPoint<LinearPathPoint>, IAuthoredValue
{
    bool IAuthoredValue.Read(SheetValue value, SheetScope scope)
    {
        if (!scope.Read(value, out Vector3 position))
            return false;
        SetPositionInternal(position);
        return true;
    }

    void IAuthoredValue.Write(SheetWriter writer) => writer.AppendValue(localPosition, typeof(Vector3));
}
