namespace Engine;

/// <summary>A vector of two unsigned integers.</summary>
public struct UIntVector2(uint x, uint y) : IEquatable<UIntVector2>
{
    public uint x = x;
    public uint y = y;

    public static bool operator ==(UIntVector2 left, UIntVector2 right) => left.Equals(right);

    public static bool operator !=(UIntVector2 left, UIntVector2 right) => !left.Equals(right);

    public readonly bool Equals(UIntVector2 other) => x == other.x && y == other.y;

    public override readonly bool Equals(object? other) => other is UIntVector2 vector && Equals(vector);

    public override readonly int GetHashCode() => (int)(x ^ y);
}
