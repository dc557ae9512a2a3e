using System.Numerics;

namespace Utilities;

/// <summary>
/// An ordered list of points, open or a loop. Positions along it are found by distance from the start, or by time: the
/// fraction of the length. The kind of point decides what runs between two of them.
/// </summary>
public abstract class Path<T> : PathInternal<T>, IAuthoredRecord
    where T : PathPoint<T>, new()
{
    /// <summary>The component on which a level editor records undo steps.</summary>
    [NonSerialized]
    public EngineObject? undoObject;

    /// <summary>From the points' local positions to the world; null when they are the same.</summary>
    [NonSerialized]
    public Transform? transform;

    public T? this[int index] => index >= 0 && index < _points.Count ? _points[index] : null;
    public int points => _points.Count;

    /// <summary>The length, as of the last refresh.</summary>
    public float distance => _distance;

    public PathConstraints constraints
    {
        get => _constraints;
        set
        {
            if (_constraints == value)
                return;
            _constraints = value;
            Refresh();
        }
    }

    /// <summary>The radius with which a point is drawn and picked.</summary>
    public float pointSize
    {
        get => _pointSize;
        set
        {
            if (Maths.Approximately(_pointSize, value))
                return;
            _pointSize = value;
            Refresh();
        }
    }

    /// <summary>The last point connects back to the first.</summary>
    public bool loop
    {
        get => _loop;
        set
        {
            if (_loop == value)
                return;
            _loop = value;
            Refresh();
        }
    }
    public float minimumPointDistance => 2 * _pointSize;

    private const float pickingDistance = 30;

    [Authored]
    private List<T> _points = [];

    [Authored]
    private PathConstraints _constraints;

    [Authored]
    private float _pointSize = 1;

    [Authored]
    private bool _loop;
    private float _distance;

    /// <summary>Records an undo step in a level editor; the game has none.</summary>
    public virtual void RegisterUndo(string name) { }

    /// <summary>Gives a path without points its first two.</summary>
    public virtual void Initialize()
    {
        if (_points is null or { Count: 0 })
            CreateDefaultPoints();
    }

    public virtual void OnBeforeSerialize() => Initialize();

    public virtual void OnAfterDeserialize()
    {
        Initialize();
        Renumber(from: 0);
        Refresh();
    }

    /// <summary>Constrains and spaces the points again, and measures the path.</summary>
    public virtual void Refresh()
    {
        _distance = 0;
        foreach (T point in _points)
        {
            point.Refresh();
            _distance += point.distance;
        }
    }

    public virtual void AddPointAtEnd() => AddPointAtEnd(GetAddedPointPosition(points));

    public virtual void AddPointAtEnd(Vector3 position) => InsertPoint(points, position);

    public virtual void AddPointAtStart() => AddPointAtStart(GetAddedPointPosition(0));

    public virtual void AddPointAtStart(Vector3 position) => InsertPoint(0, position);

    public virtual void InsertPoint(int index) => InsertPoint(index, GetAddedPointPosition(index));

    public virtual void InsertPoint(int index, Vector3 position)
    {
        index = Math.Max(index, 0);
        T point = CreateNewPoint();
        SetPathPointInternalValues(point, this, points);
        SetPointPosition(point, transform is not null ? transform.ToLocal(position) : position);
        ConfigureAddedPoint(point, index);
        _points.Insert(Math.Min(index, points), point);
        Renumber(from: index);
        Refresh();
    }

    /// <summary>Leaves at least two points. The caller refreshes the path.</summary>
    public virtual void RemovePoint(int index)
    {
        if (points < 3 || index < 0 || index >= points)
            return;
        _points.RemoveAt(index);
        Renumber(from: index);
    }

    /// <summary>Sorts the list. Leaves at least two points. The caller refreshes the path.</summary>
    public virtual void RemovePoints(List<int> indices)
    {
        indices.Sort();
        for (int i = indices.Count - 1; i >= 0; i--)
            if (i == indices.Count - 1 || indices[i] != indices[i + 1])
                RemovePoint(indices[i]);
    }

    public virtual Vector3 PositionAtDistance(float distance)
    {
        float left = Math.Clamp(distance, 0, _distance);
        foreach (T point in _points)
        {
            float span = point.distance;
            if (left <= span)
                return point.GetPositionAtDistance(left);
            left -= span;
        }
        return _points[^1].position;
    }

    public virtual Vector3 PositionAtTime(float time) => PositionAtDistance(_distance * time);

    public virtual Vector3 NearestPosition(Vector3 position, out int pointIndex)
    {
        pointIndex = 0;
        Vector3 nearest = Vector3.Zero;
        float nearestSqrDistance = float.PositiveInfinity;
        foreach (T point in _points)
        {
            Vector3 candidate = point.GetNearestPosition(position);
            float sqrDistance = Vector3.DistanceSquared(position, candidate);
            if (sqrDistance >= nearestSqrDistance)
                continue;
            nearestSqrDistance = sqrDistance;
            nearest = candidate;
            pointIndex = point.index;
        }
        return nearest;
    }

    public virtual Vector3 NearestPosition(Ray ray, out int pointIndex)
    {
        pointIndex = 0;
        Vector3 nearest = Vector3.Zero;
        float nearestSqrDistance = float.PositiveInfinity;
        foreach (T point in _points)
        {
            Vector3 candidate = point.GetNearestPosition(ray, out float sqrDistance);
            if (sqrDistance >= nearestSqrDistance)
                continue;
            nearestSqrDistance = sqrDistance;
            nearest = candidate;
            pointIndex = point.index;
        }
        return nearest;
    }

    /// <summary>Where the ray would put a new first point.</summary>
    public virtual Vector3 NearestPointToStart(Ray ray) => GetClosestPointToPoint(ray, GetPosition(0), GetPosition(1));

    /// <summary>Where the ray would put a new last point.</summary>
    public virtual Vector3 NearestPointToEnd(Ray ray) => GetClosestPointToPoint(ray, GetPosition(points - 1), GetPosition(points - 2));

    public virtual int GetSelectedPoint(Ray ray) => GetSelectedPoint(ray, Matrix4x4.Identity);

    /// <summary>The first point that the line of the ray hits, also behind its origin; -1 when there is none.</summary>
    public virtual int GetSelectedPoint(Ray ray, Matrix4x4 transform)
    {
        foreach (T point in _points)
        {
            var center = Vector4.Transform(point.position, transform);
            if (Sphere.Raycast(ray, pickingDistance, center.AsVector3() / center.W, _pointSize))
                return point.index;
        }
        return -1;
    }

    public virtual void Draw(PathDrawer drawer)
    {
        float startDistance = 0;
        foreach (T point in _points)
            startDistance = point.Draw(drawer, startDistance);
    }

    /// <summary>Where the ray passes an end of the path, but no closer to it than two points may be.</summary>
    protected virtual Vector3 GetClosestPointToPoint(Ray ray, Vector3 point, Vector3 previousPoint)
    {
        Vector3 outwards = Maths.Normalize(point - previousPoint);
        if (!ray.Meets(_constraints.GetNormal(ray.direction), point, out Vector3 hit))
            return point + outwards * minimumPointDistance;
        Vector3 offset = hit - point;
        if (offset.LengthSquared() >= minimumPointDistance * minimumPointDistance)
            return hit;
        return point + (offset.IsNearlyZero() ? outwards : Maths.Normalize(offset)) * minimumPointDistance;
    }

    protected virtual void CreateDefaultPoints()
    {
        _points = [CreateNewPoint(), CreateNewPoint()];
        Renumber(from: 0);
        _points[0].SetPosition(Vector3.Zero, refreshPath: false);
        _points[1].SetPosition(new(_pointSize), refreshPath: false);
        Refresh();
    }

    protected virtual T CreateNewPoint() => new();

    /// <summary>Midway between its neighbours, or in line with the end of the path.</summary>
    protected virtual Vector3 GetAddedPointPosition(int index)
    {
        if (index > 0 && index < points)
            return (GetPosition(index - 1) + GetPosition(index)) / 2;
        var (end, beforeEnd) = index <= 0 ? (GetPosition(0), GetPosition(1)) : (GetPosition(points - 1), GetPosition(points - 2));
        return end + Maths.Normalize(end - beforeEnd) * (2 * minimumPointDistance);
    }

    /// <summary>A new point has its position, but does not stand in the list yet.</summary>
    protected virtual void ConfigureAddedPoint(T point, int index) { }

    private void Renumber(int from)
    {
        for (int i = from; i < points; i++)
            SetPathPointInternalValues(_points[i], this, i);
    }

    /// <summary>Clamps the index, because content may give a path a single point.</summary>
    private Vector3 GetPosition(int index) => _points[Math.Clamp(index, 0, points - 1)].position;
}
