using System.Numerics;

namespace Utilities;

public static class Vector2Extensions
{
    public static bool Approximately(this Vector2 thisVector, Vector2 vector) =>
        Maths.Approximately(thisVector.X, vector.X) && Maths.Approximately(thisVector.Y, vector.Y);

    public static bool IsNearlyZero(this Vector2 vector) => vector.Approximately(Vector2.Zero);

    public static float MaxComponent(this Vector2 thisVector) => Math.Max(thisVector.X, thisVector.Y);

    /// <summary>Rounds to integers; halves go to the even one.</summary>
    public static Vector2 Round(this Vector2 thisVector) => new(MathF.Round(thisVector.X), MathF.Round(thisVector.Y));

    /// <summary>Rounds to multiples of 1 / (10 * places): 0.1, 0.05, 0.0333 and so on.</summary>
    public static Vector2 Round(this Vector2 thisVector, int places) => (thisVector * (10 * places)).Round() / (10 * places);

    public static void RoundToInt(this Vector2 thisVector, out int x, out int y)
    {
        x = Maths.RoundToInt(thisVector.X);
        y = Maths.RoundToInt(thisVector.Y);
    }

    public static Vector2 Add(this Vector2 thisVector, float f) => thisVector + new Vector2(f);

    /// <summary>Whether two normalised vectors are equal or opposite.</summary>
    public static bool Parallel(this Vector2 thisVector, Vector2 vector) =>
        thisVector.Approximately(vector) || thisVector.Approximately(-vector);

    public static Vector2 Clamp(this Vector2 thisVector, Vector2 min, Vector2 max) => Vector2.Clamp(thisVector, min, max);

    public static Vector2 Min(this Vector2 thisVector, Vector2 vector) => Vector2.Min(thisVector, vector);

    public static Vector2 Max(this Vector2 thisVector, Vector2 vector) => Vector2.Max(thisVector, vector);

    /// <summary>Rotates by 90 degrees clockwise.</summary>
    public static Vector2 Perpendicular(this Vector2 thisVector) => new(thisVector.Y, -thisVector.X);

    /// <summary>From one normalised vector to another at an even angular speed; the share is clamped to 0 to 1.</summary>
    public static Vector2 Slerp(this Vector2 thisVector, Vector2 to, float share) =>
        new Vector3(thisVector, 0).Slerp(new Vector3(to, 0), share).AsVector2();

    public static Vector2 ClampMagnitude(this Vector2 thisVector, float maxMagnitude)
    {
        float length = thisVector.Length();
        return Maths.Approximately(length, 0) ? thisVector : thisVector / length * Math.Min(length, maxMagnitude);
    }
}
