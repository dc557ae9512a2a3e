namespace Engine;

/// <summary>An interval, usually written in a sheet as (min, max).</summary>
public struct FloatRange(float min, float max)
{
    public float min = min;
    public float max = max;

    public readonly bool zeroRange => Maths.Approximately(min, max);

    /// <summary>Linear interpolation from min at 0 to max at 1, clamped.</summary>
    public readonly float Lerp(float normalizedValue) => Clamp(LerpUnclamped(normalizedValue));

    public readonly float LerpUnclamped(float normalizedValue) => min + (max - min) * normalizedValue;

    public readonly float Clamp(float value) =>
        value < min ? min
        : value > max ? max
        : value;

    /// <summary>Inverse interpolation: 0 at min, 1 at max, clamped; 0 in an empty range.</summary>
    public readonly float InverseLerp(float value) => Math.Clamp(InverseLerpUnclamped(value), 0, 1);

    /// <summary>The same, not clamped.</summary>
    public readonly float InverseLerpUnclamped(float value) => zeroRange ? 0 : (value - min) / (max - min);

    /// <summary>Widens this range to include the other.</summary>
    public void Combine(FloatRange range)
    {
        min = Math.Min(min, range.min);
        max = Math.Max(max, range.max);
    }
}
