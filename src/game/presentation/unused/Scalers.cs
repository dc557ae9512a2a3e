using System.Numerics;

namespace Game;

/// <summary>Makes the object grow and shrink without end. The game does not use it.</summary>
public sealed class Scaler : Component
{
    public Vector3Range scaleRange;

    /// <summary>Seconds from the smallest size to the largest and back.</summary>
    public float scaleInterval = 1;

    private float _scaleSpeed;

    protected override void OnCreate() => _scaleSpeed = scaleInterval > 0 ? 1 / scaleInterval : 0;

    protected override void OnUpdate()
    {
        double cycles = Time.time * _scaleSpeed;
        float cycle = (float)(cycles - Math.Floor(cycles));
        float progress = 2 * Math.Min(cycle, 1 - cycle);
        transform.localScale = scaleRange.Lerp(TweenEasing.Quadratic.EaseInOut(progress, 1));
    }
}

/// <summary>Sizes the object by its distance from another, as on a map. The game does not use it.</summary>
[CallOrder(late: 60)]
public sealed class ProximityScale : Component
{
    public Transform proximityTransform = null!;

    /// <summary>In the other object's own units. Up to the minimum it has its largest size.</summary>
    public FloatRange distanceRange;
    public FloatRange scaleRange;
    public SerializedTweenEasing easing;

    protected override void OnLateUpdate()
    {
        if (proximityTransform == null)
            return;
        Vector3 place = proximityTransform.ToLocal(transform.position);
        float nearness = 1 - distanceRange.InverseLerp(new Vector2(place.X, place.Y).Length());
        transform.localScale = new(scaleRange.LerpUnclamped(easing.function(nearness, 1)));
    }
}
