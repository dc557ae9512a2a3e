/*
 * Binds the generic component tweens to concrete properties, giving sheets and fields closed types
 * to name. The base constructor receives the property whose get and set do the work: Start reads
 * the present value through get, and Update writes the interpolated value through set. The plain
 * types expect the caller to pass the values, while the Serialized ones read them from their
 * asset. The compiler checks that property and component match, but not that the values struct
 * suits the property, so keep those pairs right by hand.
 */
using Game;

namespace Glidework;

// One type for each property, so that a component can have the tween as a field. The Serialized ones take their values from an asset.

public sealed class GraphicColorTween() : ComponentTween<Graphic, ColorTweenValues>(TweenedProperties.graphicColor);

/// <summary>
/// A Vector2 travels as four numbers, so a target of (80, 40) becomes (80, 40, 0, 0); from zero, an
/// eased time of 0.5 writes (40, 20, 0, 0).
/// </summary>
public sealed class RectTransformAnchoredPositionTween()
    : ComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.anchoredPosition);

public sealed class RectTransformAnchorMaxTween() : ComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.anchorMax);

public sealed class RectTransformAnchorMinTween() : ComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.anchorMin);

public sealed class RectTransformOffsetMaxTween() : ComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.offsetMax);

public sealed class RectTransformOffsetMinTween() : ComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.offsetMin);

public sealed class RectTransformPivotTween() : ComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.pivot);

public sealed class RectTransformSizeDeltaTween() : ComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.sizeDelta);

/// <summary>
/// TransformTweenValues carries the local flag, which selects the property's local variant if it
/// has one, for reading the initial value as well as for writing.
/// </summary>
public sealed class TransformPositionTween() : ComponentTween<Transform, TransformTweenValues>(TweenedProperties.position);

public sealed class TransformRotationTween() : ComponentTween<Transform, TransformTweenValues>(TweenedProperties.rotation);

/// <summary>
/// Vector3TweenValues always reports isLocal as false, so scale has no choice of space.
/// </summary>
public sealed class TransformScaleTween() : ComponentTween<Transform, Vector3TweenValues>(TweenedProperties.scale);

/// <summary>
/// Start copies the asset's values into the tween, so a running tween keeps the values it began
/// with.
/// </summary>
public sealed class SerializedGraphicColorTween() : SerializedComponentTween<Graphic, ColorTweenValues>(TweenedProperties.graphicColor);

public sealed class SerializedRectTransformAnchoredPositionTween()
    : SerializedComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.anchoredPosition);

public sealed class SerializedRectTransformAnchorMaxTween()
    : SerializedComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.anchorMax);

public sealed class SerializedRectTransformAnchorMinTween()
    : SerializedComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.anchorMin);

public sealed class SerializedRectTransformOffsetMaxTween()
    : SerializedComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.offsetMax);

public sealed class SerializedRectTransformOffsetMinTween()
    : SerializedComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.offsetMin);

public sealed class SerializedRectTransformPivotTween()
    : SerializedComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.pivot);

public sealed class SerializedRectTransformSizeDeltaTween()
    : SerializedComponentTween<RectTransform, Vector2TweenValues>(TweenedProperties.sizeDelta);

public sealed class SerializedTransformPositionTween()
    : SerializedComponentTween<Transform, TransformTweenValues>(TweenedProperties.position);

public sealed class SerializedTransformRotationTween()
    : SerializedComponentTween<Transform, TransformTweenValues>(TweenedProperties.rotation);

public sealed class SerializedTransformScaleTween() : SerializedComponentTween<Transform, Vector3TweenValues>(TweenedProperties.scale);
