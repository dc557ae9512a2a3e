using System.Numerics;

namespace Utilities;

public static class Vector3Extensions
{
    public static bool Approximately(this Vector3 thisVector, Vector3 vector) =>
        Maths.Approximately(thisVector.X, vector.X)
        && Maths.Approximately(thisVector.Y, vector.Y)
        && Maths.Approximately(thisVector.Z, vector.Z);

    public static bool IsNearlyZero(this Vector3 vector) => vector.Approximately(Vector3.Zero);

    public static float MaxComponent(this Vector3 thisVector) => Math.Max(thisVector.X, Math.Max(thisVector.Y, thisVector.Z));

    /// <summary>Rounds to integers; halves go to the even one.</summary>
    public static Vector3 Round(this Vector3 thisVector) =>
        new(MathF.Round(thisVector.X), MathF.Round(thisVector.Y), MathF.Round(thisVector.Z));

    /// <summary>Rounds to multiples of 1 / (10 * places): 0.1, 0.05, 0.0333 and so on.</summary>
    public static Vector3 Round(this Vector3 thisVector, int places) => (thisVector * (10 * places)).Round() / (10 * places);

    public static void RoundToInt(this Vector3 thisVector, out int x, out int y, out int z)
    {
        x = Maths.RoundToInt(thisVector.X);
        y = Maths.RoundToInt(thisVector.Y);
        z = Maths.RoundToInt(thisVector.Z);
    }

    public static Vector3 Add(this Vector3 thisVector, float f) => thisVector + new Vector3(f);

    /// <summary>Whether two normalised vectors are equal or opposite.</summary>
    public static bool Parallel(this Vector3 thisVector, Vector3 vector) =>
        thisVector.Approximately(vector) || thisVector.Approximately(-vector);

    public static Vector3 Clamp(this Vector3 thisVector, Vector3 min, Vector3 max) => Vector3.Clamp(thisVector, min, max);

    public static Vector3 Min(this Vector3 thisVector, Vector3 vector) => Vector3.Min(thisVector, vector);

    public static Vector3 Max(this Vector3 thisVector, Vector3 vector) => Vector3.Max(thisVector, vector);

    /// <summary>From one normalised vector to another at an even angular speed; the share is clamped to 0 to 1.</summary>
    public static Vector3 Slerp(this Vector3 thisVector, Vector3 to, float share)
    {
        share = Math.Clamp(share, 0, 1);
        float angle = MathF.Acos(Math.Clamp(Vector3.Dot(thisVector, to), -1, 1)),
            sine = MathF.Sin(angle);
        if (sine < 0.001f)
            return share < 0.5f ? thisVector : to; // equal, or opposite and without a way of their own
        return (thisVector * MathF.Sin((1 - share) * angle) + to * MathF.Sin(share * angle)) / sine;
    }
}
