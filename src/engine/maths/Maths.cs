namespace Engine;

/// <summary>Comparing and rounding, the same way everywhere.</summary>
public static class Maths
{
    private const float relativeTolerance = 0.000001f, absoluteTolerance = 8 * float.Epsilon;

    /// <summary>Equal but for rounding. Against 0 only 0 itself passes.</summary>
    public static bool Approximately(float left, float right) =>
        MathF.Abs(right - left) < MathF.Max(relativeTolerance * MathF.Max(MathF.Abs(left), MathF.Abs(right)), absoluteTolerance);

    /// <summary>To the nearest whole number, halves to the even one. What is too large gives the largest number, NaN gives 0.</summary>
    public static int RoundToInt(float value) => (int)Math.Round((double)value);
}
