using System.Numerics;

namespace Utilities;

/// <summary>A point of a path, and its span: the stretch from the previous point to this one.</summary>
public abstract class PathPoint<T> : PathInternal<T>.PathPointInternal
    where T : PathPoint<T>, new()
{
    public Vector3 localPosition => _position;

    /// <summary>In the world, when the path has a transform.</summary>
    public Vector3 position => path?.transform is { } transform ? transform.ToWorld(_position) : _position;

    /// <summary>For the first point, the last one if the path is a loop.</summary>
    public T? previousPoint => path?[index > 0 || !path.loop ? index - 1 : path.points - 1];

    /// <summary>For the last point, the first one if the path is a loop.</summary>
    public T? nextPoint => path?[index < path.points - 1 || !path.loop ? index + 1 : 0];

    /// <summary>Where the span begins, as a distance along the path; 0 for the first point, also in a loop.</summary>
    public virtual float startDistance
    {
        get
        {
            float sum = 0;
            for (int i = 0; i < index; i++)
                sum += path![i]!.distance;
            return sum;
        }
    }
    public virtual float endDistance => startDistance + distance;
    public virtual float startTime => GetFraction(startDistance, path?.distance ?? 0);
    public virtual float endTime => GetFraction(endDistance, path?.distance ?? 0);

    /// <summary>The length of the span.</summary>
    public abstract float distance { get; }

    [Authored]
    private Vector3 _position;

    public abstract Vector3 GetPositionAtDistance(float distance);

    public abstract Vector3 GetPositionAtTime(float time);

    public abstract Vector3 GetNearestPosition(Vector3 position);

    /// <param name="distance">Squared, from where the ray passes the span.</param>
    public abstract Vector3 GetNearestPosition(Ray ray, out float distance);

    /// <summary>Draws the point and its span, and returns the startDistance for the next point.</summary>
    public abstract float Draw(PathDrawer drawer, float startDistance);

    public virtual void SetPosition(Vector3 newPosition, bool refreshPath = true, bool registerUndo = true) =>
        SetLocalPosition(path?.transform is { } transform ? transform.ToLocal(newPosition) : newPosition, refreshPath, registerUndo);

    public virtual void SetLocalPosition(Vector3 newPosition, bool refreshPath = true, bool registerUndo = true)
    {
        newPosition = EnforceMinimumDistanceFromPreviousPoint(ClampPosition(newPosition));
        if (newPosition.Approximately(_position))
            return;
        if (registerUndo)
            path?.RegisterUndo("Move Point");
        _position = newPosition;
        if (refreshPath)
            path?.Refresh();
    }

    public virtual void Shift(Vector3 amount, bool refreshPath = true, bool registerUndo = true) =>
        SetPosition(position + amount, refreshPath, registerUndo);

    /// <summary>Applies the path's constraint and spacing again.</summary>
    public virtual void Refresh() => SetLocalPosition(_position, refreshPath: false, registerUndo: false);

    /// <summary>The fraction of the span.</summary>
    public virtual float GetTimeAtDistance(float distance) => GetFraction(distance, this.distance);

    protected virtual Vector3 EnforceMinimumDistanceFromPreviousPoint(Vector3 position)
    {
        if (index == 0 || previousPoint is not { } previous)
            return position;
        float minimum = path!.minimumPointDistance;
        Vector3 offset = position - previous.localPosition;
        if (offset.LengthSquared() >= minimum * minimum)
            return position;
        Vector3 direction = Maths.Normalize(offset);
        if (direction.IsNearlyZero())
            direction = Maths.Normalize(_position - previous.localPosition);
        return previous.localPosition + direction * minimum;
    }

    protected override void SetPositionInternal(Vector3 position) => _position = position;

    private Vector3 ClampPosition(Vector3 position) => path is null ? position : path.constraints.Flatten(position);

    private static float GetFraction(float part, float whole) => whole == 0 ? 0 : part / whole;
}
