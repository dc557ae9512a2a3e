/*
 * Stores integer grid points and converts them to and from world positions, float vectors and
 * Clipper's 64-bit points. Float input is rounded on the way in, so a round trip through the grid
 * can shift a position slightly. Sums and differences stay on the grid, while scaling by a float
 * leaves it and returns a Vector2.
 */
using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>
/// A point on the floor plan's grid, with 32 points per world unit. Converting a Vector3 scales from world units; a Vector2 is
/// already in grid units.
/// </summary>
public struct IntVector2(int x, int y) : IEquatable<IntVector2>
{
    /// <summary>
    /// The inverse of pointsPerWorldUnit, so change both together. A world X of 1.5 becomes 48 and
    /// converts back to 1.5.
    /// </summary>
    public const float worldScale = 0.03125f;
    public const int pointsPerWorldUnit = 32;

    public int x = x;
    public int y = y;

    public IntVector2(float x, float y)
        : this(Maths.RoundToInt(x), Maths.RoundToInt(y)) { }

    public IntVector2(Vector2 gridPoint)
        : this(gridPoint.X, gridPoint.Y) { }

    /// <summary>
    /// Z is dropped here, and the cast back to Vector3 sets it to 0.
    /// </summary>
    public IntVector2(Vector3 worldPoint)
        : this(worldPoint.X * pointsPerWorldUnit, worldPoint.Y * pointsPerWorldUnit) { }

    /// <summary>
    /// Keeps the low 32 bits of each coordinate, so one outside the int range wraps instead of
    /// throwing.
    /// </summary>
    public IntVector2(Point64 point)
        : this(unchecked((int)point.X), unchecked((int)point.Y)) { }

    public static explicit operator Point64(IntVector2 point) => new(point.x, point.y);

    public static explicit operator Vector2(IntVector2 point) => new(point.x, point.y);

    public static explicit operator Vector3(IntVector2 point) => new(point.x * worldScale, point.y * worldScale, 0);

    public static IntVector2 operator +(IntVector2 left, IntVector2 right) => new(left.x + right.x, left.y + right.y);

    public static IntVector2 operator -(IntVector2 left, IntVector2 right) => new(left.x - right.x, left.y - right.y);

    public static Vector2 operator *(IntVector2 point, float value) => new(point.x * value, point.y * value);

    public static bool operator ==(IntVector2 left, IntVector2 right) => left.Equals(right);

    public static bool operator !=(IntVector2 left, IntVector2 right) => !left.Equals(right);

    public readonly bool Equals(IntVector2 other) => x == other.x && y == other.y;

    public override readonly bool Equals(object? other) => other is IntVector2 point && Equals(point);

    /// <summary>
    /// Swapped coordinates collide, and points with x equal to y hash to 0; Equals tells them
    /// apart.
    /// </summary>
    public override readonly int GetHashCode() => x ^ y;

    public override readonly string ToString() => $"x: {x}, y: {y}";
}
