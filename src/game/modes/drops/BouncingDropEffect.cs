using System.Numerics;

namespace Game;

/// <summary>
/// An item that is thrown over the floor: it bounces off walls, hops and comes to rest. The path follows from the arguments and the
/// level alone, so it is the same on every peer. What can break or open is therefore also a fence, which always throws items back.
/// </summary>
public abstract class BouncingDropEffect : Effect
{
    /// <summary>A corner of the path.</summary>
    private record struct Point(Vector2 position, float distance, float normalizedDistance);

    /// <summary>Radius of the circle that is swept along the path.</summary>
    public float collisionRadius = 0.3f;

    /// <summary>Height above the floor at rest.</summary>
    public float floorPadding;

    /// <summary>Seconds in which the item grows to its full size.</summary>
    public float scaleDuration;

    /// <summary>Mask of the layers that throw the item back.</summary>
    protected virtual int bounceMask => _bounceMask;

    /// <summary>1 from the landing on.</summary>
    private protected float landingProgress =>
        _lastReceivedAnimationTime >= _animationTime ? 1 : _lastReceivedAnimationTime / _animationTime;

    private const int maxWallBounces = 3;

    /// <summary>Keeps the next cast out of the wall that it starts from.</summary>
    private const float wallDistance = 0.1f;

    // The item stops where it would fall into a pit.
    private static readonly int _stopMask = Layers.Mask(Layers.pit, Layers.lowBlock);
    private static readonly int _bounceMask = Layers.Mask(
        Layers.dropFence,
        Layers.wall,
        Layers.block,
        Layers.barrier,
        Layers.explosive,
        Layers.gate
    );

    private static readonly int _fenceMask = Layers.Mask(Layers.dropFence);

    // What can break or open, with its fences.
    private static readonly int _changingMask = _fenceMask | Layers.Mask(Layers.barrier, Layers.explosive, Layers.gate);

    private FiniteList<Point> _points = null!;
    private float _animationTime;
    private int _bounces;
    private float _gravity;
    private float _bouncePercentage;
    private float _maxBounceTime;
    private float _lastReceivedAnimationTime;
    private int _currentPoint;
    private int _currentBounce;

    /// <summary>Computes the path from the present position.</summary>
    /// <param name="direction">Normalised.</param>
    /// <param name="animationTime">Seconds until the item lies still.</param>
    /// <param name="bounces">Number of hops on the floor.</param>
    /// <param name="bouncePercentage">Duration of each hop, as a share of the one before.</param>
    public void Drop(Vector2 direction, float distance, float animationTime, int bounces, float gravity, float bouncePercentage)
    {
        _animationTime = animationTime;
        _bounces = bounces;
        _gravity = gravity;
        _bouncePercentage = bouncePercentage;
        _currentPoint = 0;
        _currentBounce = 0;
        _lastReceivedAnimationTime = 0;
        _maxBounceTime = GetFirstBounceTime();
        FindPath(direction, distance);
    }

    /// <param name="time">Seconds since the throw, growing from call to call.</param>
    public virtual void UpdateDropAnimation(float time)
    {
        if (time >= _animationTime)
        {
            SnapToEndPosition();
            return;
        }
        _lastReceivedAnimationTime = time;
        float left = 1 - time / _animationTime;
        Vector2 place = GetPlace(1 - left * left);
        transform.localScale = new(time < scaleDuration ? time / scaleDuration : 1);
        transform.position = new(place, -floorPadding - GetHopHeight(time));
    }

    /// <summary>Puts the item at rest at the end of its path.</summary>
    public virtual void SnapToEndPosition()
    {
        transform.localScale = Vector3.One;
        transform.position = new(_points[_points.Count - 1].position, -floorPadding);
        _lastReceivedAnimationTime = _animationTime + 1;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _points = new(1 + maxWallBounces);
    }

    protected virtual void OnBounceOnWall() { }

    protected virtual void OnBounceOnFloor() { }

    private float GetFirstBounceTime()
    {
        float sum = 0,
            share = 1;
        for (int i = 0; i < _bounces; i++, share *= _bouncePercentage)
            sum += share;
        return sum > 0 ? _animationTime / sum : 0;
    }

    private void FindPath(Vector2 direction, float distance)
    {
        Vector2 start = transform.position.AsVector2();
        float length = 0;
        int mask = bounceMask | _stopMask;
        int firstMask = StartsInFence(start) ? mask & ~_changingMask : mask;
        _points.Clear();
        _points.Add(new(start, 0, 0));
        for (int i = 0; i < maxWallBounces && distance > 0; i++)
        {
            Hit hit = default;
            if (Physics.CircleCast(start, collisionRadius, direction, distance, i == 0 ? firstMask : mask, new Span<Hit>(ref hit)) == 0)
            {
                length += distance;
                _points.Add(new(start + direction * distance, length, 0));
                break;
            }
            if (i == 0 && hit.distance == 0)
                break; // it starts inside an obstacle and hops in place
            Vector2 contact = start + direction * hit.distance;
            length += hit.distance;
            _points.Add(new(contact, length, 0));
            if ((Layers.Mask(hit.collider.sceneObject.layer) & _stopMask) != 0)
                break;
            direction = Vector2.Reflect(direction, hit.normal);
            start = contact + direction * wallDistance;
            distance -= hit.distance + wallDistance;
        }
        if (_points.Count == 1)
            _points.Add(new(start, length, 0));
        foreach (ref Point point in _points.AsSpan())
            point.normalizedDistance = length > 0 ? point.distance / length : 0;
    }

    /// <summary>A tank was beaten in an open gate or on rubble. Its items fly out, also when the gate has closed.</summary>
    private bool StartsInFence(Vector2 start)
    {
        Collider? fence = null;
        return Physics.OverlapCircle(start, collisionRadius, _fenceMask, new Span<Collider>(ref fence!)) > 0;
    }

    private Vector2 GetPlace(float progress)
    {
        int index = 0;
        while (index < _points.Count - 2 && _points[index + 1].normalizedDistance < progress)
            index++;
        if (index != _currentPoint)
        {
            _currentPoint = index;
            OnBounceOnWall();
        }
        Point from = _points[index],
            to = _points[index + 1];
        float span = to.normalizedDistance - from.normalizedDistance;
        float share = span > 0 ? Math.Clamp((progress - from.normalizedDistance) / span, 0, 1) : 0;
        return Vector2.Lerp(from.position, to.position, share);
    }

    private float GetHopHeight(float time)
    {
        if (_maxBounceTime <= 0)
            return 0;
        float duration = _maxBounceTime;
        int bounce = 0;
        for (; time > duration && bounce < _bounces; bounce++)
        {
            time -= duration;
            duration *= _bouncePercentage;
        }
        if (bounce != _currentBounce)
        {
            _currentBounce = bounce;
            OnBounceOnFloor();
        }
        return time <= duration ? _gravity / 2 * time * (duration - time) : 0;
    }
}
