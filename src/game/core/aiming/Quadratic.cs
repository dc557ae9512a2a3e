namespace Utilities;

/// <summary>Solves ax² + bx + c = 0 with the tolerance of single precision.</summary>
public static class Quadratic
{
    /// <summary>Both roots. Without real roots it returns false and both are -1.</summary>
    public static bool Solve(float a, float b, float c, out float result0, out float result1)
    {
        result0 = result1 = -1;
        if (Maths.Approximately(a, 0))
        {
            if (Maths.Approximately(b, 0))
                return false;
            result0 = result1 = -c / b;
            return true;
        }
        float discriminant = b * b - 4 * a * c;
        if (Maths.Approximately(discriminant, 0))
        {
            result0 = result1 = b / (-2 * a);
            return true;
        }
        if (discriminant < 0)
            return false;
        float root = MathF.Sqrt(discriminant);
        result0 = (root - b) / (2 * a);
        result1 = (-b - root) / (2 * a);
        return true;
    }

    /// <summary>The lowest non-negative root, else a negative number.</summary>
    public static float SolveLowestPositiveValue(float a, float b, float c)
    {
        if (!Solve(a, b, c, out float result0, out float result1))
            return -1;
        if (Maths.Approximately(result0, 0) || Maths.Approximately(result1, 0))
            return 0;
        return result0 < 0 ? result1
            : result1 < 0 ? result0
            : Math.Min(result0, result1);
    }
}
