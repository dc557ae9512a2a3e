using System.Numerics;

namespace Engine;

/// <summary>Comparing and rounding with the same rules everywhere.</summary>
public static class Maths
{
    private const float relativeTolerance = 0.000001f;
    private const float absoluteTolerance = 8 * float.Epsilon;
    private const float samePointTolerance = 1e-10f;
    private const float shortestDirection = 0.00001f;

    /// <summary>Equal within a relative tolerance, so only 0 equals 0.</summary>
    public static bool Approximately(float left, float right) =>
        MathF.Abs(right - left) < MathF.Max(relativeTolerance * MathF.Max(MathF.Abs(left), MathF.Abs(right)), absoluteTolerance);

    /// <summary>Less than 0.00001 apart.</summary>
    public static bool AreSamePoint(Vector2 left, Vector2 right) => Vector2.DistanceSquared(left, right) < samePointTolerance;

    /// <summary>To the nearest integer, halves to the even one. Saturates at the limits of int; NaN gives 0.</summary>
    public static int RoundToInt(float value) => (int)Math.Round((double)value);

    /// <summary>With length 1; what is too short to have a direction gives zero.</summary>
    public static Vector2 Normalize(Vector2 value)
    {
        float length = value.Length();
        return length > shortestDirection ? value / length : Vector2.Zero;
    }

    /// <summary>With length 1; what is too short to have a direction gives zero.</summary>
    public static Vector3 Normalize(Vector3 value)
    {
        float length = value.Length();
        return length > shortestDirection ? value / length : Vector3.Zero;
    }
}
