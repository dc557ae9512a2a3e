/*
 * Names the state tweens that screens can hold, by joining a type reference, a component type, a
 * values struct and a serialized tween. The base class finds the type reference on its own object,
 * has it stop the tween that was running, and then starts its own on the reference's target.
 * Without that type reference, Tween and Snap do nothing, and the callback is never called.
 */
using Glidework;

namespace UIDesigner;

// The state tweens of screens, one for each property.

public sealed class AnchoredPositionStateTween
    : StateTween<AnchoredPositionTweenTypeReference, RectTransform, Vector2TweenValues, SerializedRectTransformAnchoredPositionTween>;

/// <summary>
/// The compiler would also accept the anchorMin reference here, but then this tween would stop
/// anchorMin tweens and not its rivals for anchorMax.
/// </summary>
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

/// <summary>A state tween of a transform's rotation or scale.</summary>
public abstract class TransformStateTween<T, TValues, TTween> : StateTween<T, Transform, TValues, TTween>
    where T : TransformTweenTypeReference
    where TValues : struct, ITweenValues
    where TTween : SerializedComponentTween<Transform, TValues>, new();

/// <summary>
/// Rotation has its own type reference, so it can run together with a position or scale tween on
/// the same object.
/// </summary>
public sealed class RotationStateTween
    : TransformStateTween<RotationTweenTypeReference, TransformTweenValues, SerializedTransformRotationTween>;

public sealed class ScaleStateTween : TransformStateTween<ScaleTweenTypeReference, Vector3TweenValues, SerializedTransformScaleTween>;

/// <summary>
/// The target is the Graphic that the type reference finds on its object in OnCreate.
/// </summary>
public sealed class GraphicColorStateTween
    : StateTween<GraphicColorTweenTypeReference, Graphic, ColorTweenValues, SerializedGraphicColorTween>;
