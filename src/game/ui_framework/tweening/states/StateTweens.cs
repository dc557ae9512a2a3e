using Glidework;

namespace UIDesigner;

// The state tweens of screens, one for each property.

public sealed class AnchoredPositionStateTween
    : StateTween<AnchoredPositionTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformAnchoredPositionTween>;

public sealed class AnchorMaxStateTween
    : StateTween<AnchorMaxTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformAnchorMaxTween>;

public sealed class AnchorMinStateTween
    : StateTween<AnchorMinTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformAnchorMinTween>;

public sealed class OffsetMaxStateTween
    : StateTween<OffsetMaxTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformOffsetMaxTween>;

public sealed class OffsetMinStateTween
    : StateTween<OffsetMinTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformOffsetMinTween>;

public sealed class PivotStateTween
    : StateTween<PivotTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformPivotTween>;

public sealed class SizeDeltaStateTween
    : StateTween<SizeDeltaTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformSizeDeltaTween>;

public sealed class PositionStateTween
    : StateTween<PositionTweenTypeReference, Transform, TransformTweenValues, SerializedTransformPositionTween>;

public sealed class RotationStateTween
    : StateTween<RotationTweenTypeReference, Transform, TransformTweenValues, SerializedTransformRotationTween>;

public sealed class ScaleStateTween : StateTween<ScaleTweenTypeReference, Transform, Vector3TweenValues, SerializedTransformScaleTween>;

public sealed class GraphicColorStateTween
    : StateTween<GraphicColorTweenTypeReference, Graphic, ColorTweenValues, SerializedGraphicColorTween>;
