using System.Numerics;

namespace Engine;

/// <summary>A cell of a grid, in 16-bit coordinates that wrap round.</summary>
public struct ShortVector2(short x, short y) : IEquatable<ShortVector2>
{
    public short x = x;
    public short y = y;

    public ShortVector2(int x, int y)
        : this((short)x, (short)y) { }

    public static ShortVector2 operator +(ShortVector2 left, ShortVector2 right) => new(left.x + right.x, left.y + right.y);

    public static ShortVector2 operator -(ShortVector2 left, ShortVector2 right) => new(left.x - right.x, left.y - right.y);

    public static Vector2 operator *(ShortVector2 vector, float value) => new(vector.x * value, vector.y * value);

    public static bool operator ==(ShortVector2 left, ShortVector2 right) => left.Equals(right);

    public static bool operator !=(ShortVector2 left, ShortVector2 right) => !left.Equals(right);

    public readonly bool IsZero() => x == 0 && y == 0;

    public readonly bool Equals(ShortVector2 other) => x == other.x && y == other.y;

    public override readonly bool Equals(object? other) => other is ShortVector2 vector && Equals(vector);

    public override readonly string ToString() => $"{x}, {y}";

    public override readonly int GetHashCode()
    {
        int low = x;
        return low | (ushort)y << 16;
    }
}
