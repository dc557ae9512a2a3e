namespace Utilities;

/// <summary>Solves polynomial equations for the lowest non-negative root, which is the earliest time of a collision.</summary>
public static class Polynomial
{
    /// <summary>Smaller absolute values count as zero.</summary>
    public const float lowFloatValue = 0.0001f;

    private const float thirdOfCircle = 6.2831855f / 3;

    /// <summary>
    /// Both roots of ax² + bx + c, the one with the larger numerator first. Without real roots it returns false and
    /// both are -1.
    /// </summary>
    public static bool SolveQuadratic(float a, float b, float c, out float r1, out float r2)
    {
        r1 = r2 = -1;
        if (IsLinear(a, b))
        {
            if (MathF.Abs(b) < lowFloatValue)
                return false;
            r1 = r2 = -c / b;
            return true;
        }
        float discriminant = b * b - 4 * a * c;
        if (discriminant < 0)
            return false;
        float root = MathF.Sqrt(discriminant);
        r1 = (root - b) / (2 * a);
        r2 = (-b - root) / (2 * a);
        return true;
    }

    /// <summary>The lowest non-negative root of ax² + bx + c, else a negative number.</summary>
    public static float SolveQuadratic(float a, float b, float c)
    {
        if (!SolveQuadratic(a, b, c, out float r1, out float r2))
            return -1;
        if (IsLinear(a, b))
            return r1;
        return MathF.Abs(r1) < lowFloatValue || MathF.Abs(r2) < lowFloatValue ? 0 : GetFirst(r1, r2);
    }

    /// <summary>The lowest positive root of ax³ + bx² + cx + d, else -1. A single real root is returned even if it is negative.</summary>
    public static float SolveCubic(float a, float b, float c, float d)
    {
        if (IsNegligible(a, b))
            return SolveQuadratic(b, c, d);

        b = b / a;
        c = c / a;
        d = d / a;
        float q = (b * b - 3 * c) / 9,
            r = (2 * b * b * b - 9 * b * c + 27 * d) / 54;
        if (r * r < q * q * q)
        {
            float third = MathF.Acos(r / MathF.Sqrt(q * q * q)) / 3,
                size = -2 * MathF.Sqrt(q);
            float lowest = TakeLower(-1, size * MathF.Cos(third) - b / 3);
            lowest = TakeLower(lowest, size * MathF.Cos(third + thirdOfCircle) - b / 3);
            return TakeLower(lowest, size * MathF.Cos(third - thirdOfCircle) - b / 3);
        }
        float part = MathF.Pow(MathF.Abs(r) + MathF.Sqrt(r * r - q * q * q), 0.33333334f);
        if (part == 0)
            return -b / 3;
        part = r < 0 ? part : -part;
        return part + q / part - b / 3;
    }

    /// <summary>The lowest non-negative root of ax⁴ + bx³ + cx² + dx + e, else a negative number.</summary>
    public static float SolveQuartic(float a, float b, float c, float d, float e)
    {
        if (IsNegligible(a, b) || IsNegligible(a, c) || IsNegligible(a, d))
            return SolveCubic(b, c, d, e);

        // Substitute x = y - b/4 to remove the cubic term: y⁴ + py² + qy + r.
        b = b / a;
        c = c / a;
        d = d / a;
        e = e / a;
        float p = c - 3 * b * b / 8;
        float q = d + b * b * b / 8 - b * c / 2;
        float r = e + c * b * b / 16 - 3 * b * b * b * b / 256 - b * d / 4;
        float split = SolveCubic(1, 2 * p, p * p - 4 * r, -q * q);
        if (split < lowFloatValue)
            return SolveWithoutOddTerms(p, r, b / 4);

        float root = MathF.Sqrt(split);
        return GetFirst(SolveFactor(root, (p + split - q / root) / 2, b / 4), SolveFactor(-root, (p + split + q / root) / 2, b / 4));
    }

    /// <summary>
    /// Solves y⁴ + py² + r as a quadratic equation in y², and undoes the substitution. The general method would divide
    /// by zero.
    /// </summary>
    private static float SolveWithoutOddTerms(float p, float r, float shift)
    {
        float discriminant = p * p / 4 - r;
        if (discriminant < 0)
            return -1;
        float root = MathF.Sqrt(discriminant);
        return GetFirst(SolveSquare(root - p / 2, shift), SolveSquare(-root - p / 2, shift));
    }

    private static float SolveSquare(float square, float shift) =>
        square < 0 ? -1 : GetFirst(-MathF.Sqrt(square) - shift, MathF.Sqrt(square) - shift);

    private static float SolveFactor(float b, float c, float shift) =>
        SolveQuadratic(1, b, c, out float r1, out float r2) ? GetFirst(r1 - shift, r2 - shift) : -1;

    /// <summary>The smaller of two roots, ignoring negative ones.</summary>
    private static float GetFirst(float left, float right) =>
        left < 0 ? right
        : right < 0 ? left
        : Math.Min(left, right);

    private static float TakeLower(float lowest, float root) => root > lowFloatValue && (lowest < 0 || root < lowest) ? root : lowest;

    private static bool IsNegligible(float coefficient, float next) => coefficient == 0 || MathF.Abs(coefficient / next) < lowFloatValue;

    private static bool IsLinear(float a, float b) =>
        MathF.Abs(a) < lowFloatValue || (MathF.Abs(b) > lowFloatValue && MathF.Abs(a) / MathF.Abs(b) < lowFloatValue);
}
