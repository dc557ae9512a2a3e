namespace UIDesigner;

/// <summary>
/// Stands for one animated property of an element. All state tweens of that property share it, so that starting one stops the
/// other.
/// </summary>
public abstract class StateTweenTypeReference : Component
{
    private Glidework.Tween? _currentTween;

    public void OnTweenStarted(Glidework.Tween tween)
    {
        StopCurrentTween();
        _currentTween = tween;
    }

    public void StopCurrentTween() => _currentTween?.Stop();
}

/// <summary>The component that the tweens of a type reference change.</summary>
public interface ITweenTarget<out T>
{
    T target { get; }
}

public abstract class RectTransformTweenTypeReference : StateTweenTypeReference, ITweenTarget<RectTransform>
{
    public RectTransform rectTransform => (RectTransform)transform;
    RectTransform ITweenTarget<RectTransform>.target => rectTransform;
}

public abstract class TransformTweenTypeReference : StateTweenTypeReference, ITweenTarget<Transform>
{
    Transform ITweenTarget<Transform>.target => transform;
}

public abstract class GraphicTweenTypeReference : StateTweenTypeReference, ITweenTarget<Graphic>
{
    public Graphic graphic { get; private set; } = null!;
    Graphic ITweenTarget<Graphic>.target => graphic;

    protected override void OnCreate() => graphic = GetComponent<Graphic>()!;
}

// One type for each property, so that an element keeps a running tween for each.

public sealed class AnchoredPositionTweenTypeReference : RectTransformTweenTypeReference;

public sealed class AnchorMaxTweenTypeReference : RectTransformTweenTypeReference;

public sealed class AnchorMinTweenTypeReference : RectTransformTweenTypeReference;

public sealed class OffsetMaxTweenTypeReference : RectTransformTweenTypeReference;

public sealed class OffsetMinTweenTypeReference : RectTransformTweenTypeReference;

public sealed class PivotTweenTypeReference : RectTransformTweenTypeReference;

public sealed class SizeDeltaTweenTypeReference : RectTransformTweenTypeReference;

public sealed class PositionTweenTypeReference : TransformTweenTypeReference;

public sealed class RotationTweenTypeReference : TransformTweenTypeReference;

public sealed class ScaleTweenTypeReference : TransformTweenTypeReference;

public sealed class GraphicColorTweenTypeReference : GraphicTweenTypeReference;
