using System.Numerics;

namespace Glidework;

/// <summary>The target value and the timing of a component tween.</summary>
public interface ITweenValues
{
    Easing easing { get; }
    float duration { get; }
    float delay { get; }

    /// <summary>The value to reach, as up to four numbers.</summary>
    internal Vector4 target { get; }

    /// <summary>The value is in local space.</summary>
    internal bool isLocal { get; }
}

public readonly record struct ColorTweenValues(Color value, Easing easing, float duration, float delay = 0) : ITweenValues
{
    Vector4 ITweenValues.target => new(value.r, value.g, value.b, value.a);
    bool ITweenValues.isLocal => false;
}

public readonly record struct Vector2TweenValues(Vector2 value, Easing easing, float duration, float delay = 0) : ITweenValues
{
    Vector4 ITweenValues.target => new(value, 0, 0);
    bool ITweenValues.isLocal => false;
}

public readonly record struct Vector3TweenValues(Vector3 value, Easing easing, float duration, float delay = 0) : ITweenValues
{
    Vector4 ITweenValues.target => new(value, 0);
    bool ITweenValues.isLocal => false;
}

/// <summary>A position or rotation, in local or in world space.</summary>
public readonly record struct TransformTweenValues(Vector3 value, bool local, Easing easing, float duration, float delay = 0) : ITweenValues
{
    Vector4 ITweenValues.target => new(value, 0);
    bool ITweenValues.isLocal => local;
}

/// <summary>Values that several tweens share.</summary>
public abstract class TweenValuesAsset<T> : Asset
    where T : struct, ITweenValues
{
    [Authored]
    private T _values;

    public T values => _values;
}

public sealed class ColorTweenValuesAsset : TweenValuesAsset<ColorTweenValues>;

public sealed class Vector2TweenValuesAsset : TweenValuesAsset<Vector2TweenValues>;

public sealed class Vector3TweenValuesAsset : TweenValuesAsset<Vector3TweenValues>;

public sealed class TransformTweenValuesAsset : TweenValuesAsset<TransformTweenValues>;
