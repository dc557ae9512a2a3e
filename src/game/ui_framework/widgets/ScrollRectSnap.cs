using System.Numerics;

namespace Game.UI;

/// <summary>A horizontal scroll view that snaps to a child of its content, which it centres.</summary>
public class ScrollRectSnap : ScrollView
{
    private const float minTargetVelocity = 1;

    private Transform[] _targets = [];
    private Transform? _targetTransform;
    private Transform? _dragStartTransform;

    // Negative: each second, the velocity is multiplied by e to the power of this.
    private float deceleration => MathF.Log(decelerationRate);

    protected override void OnCreate()
    {
        base.OnCreate();
        bounded = false; // so that the outermost children can be centred, too
        _targets = new Transform[content.childCount];
        for (int i = 0; i < _targets.Length; i++)
            _targets[i] = content.GetChild(i);
        if (GetNearestTransformToCenter() is { } nearest)
            SnapToTransform(nearest);
    }

    public Transform? GetNearestTransformToCenter() => GetNearestTransform(default, null);

    /// <summary>The child with the smallest horizontal distance to a point of the view.</summary>
    public Transform? GetNearestTransform(Vector2 position, Transform? ignoreTransform)
    {
        float wanted = transform.ToWorld(new(position, 0)).X;
        Transform? nearest = null;
        float least = float.PositiveInfinity;
        foreach (var target in _targets)
        {
            if (target == null || ReferenceEquals(target, ignoreTransform))
                continue;
            float distance = MathF.Abs(target.position.X - wanted);
            if (distance < least)
            {
                nearest = target;
                least = distance;
            }
        }
        return nearest;
    }

    public void SnapToTransform(Transform target) => content.localPosition = -target.localPosition;

    public override void OnBeginDrag(PointerEvent pointer)
    {
        base.OnBeginDrag(pointer);
        _targetTransform = null;
        _dragStartTransform = GetNearestTransformToCenter();
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        float speed = velocity.X;
        _targetTransform =
            MathF.Abs(speed) > minTargetVelocity
                ? GetNearestTransform(new(-GetGlide(speed), 0), HasTargetAhead(speed) ? _dragStartTransform : null)
                : GetNearestTransformToCenter();
        if (_targetTransform is not null)
            velocity = new(deceleration * GetPlace(_targetTransform) + 1, 0);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (_targetTransform == null)
            return;
        if (MathF.Abs(velocity.X) <= minTargetVelocity)
        {
            SnapToTransform(_targetTransform);
            _targetTransform = null;
        }
        else
            content.localPosition -= new Vector3(GetPlace(_targetTransform) + GetGlide(velocity.X), 0, 0); // so that it stops exactly there
    }

    /// <summary>The distance that the content still moves until it reaches minTargetVelocity.</summary>
    private float GetGlide(float speed) => speed / -deceleration * (1 - 1 / MathF.Abs(speed));

    private float GetPlace(Transform target) => transform.ToLocal(target.position).X;

    /// <summary>
    /// True when there is a child in the direction of the fling, which then does not snap back to the child it started
    /// from.
    /// </summary>
    private bool HasTargetAhead(float speed)
    {
        foreach (var target in _targets)
            if (target != null && GetPlace(target) < 0 == speed > 0)
                return true;
        return false;
    }
}
