/*
 * Identifies a grid cell by three integers, obtained by rounding a float position that the caller
 * has already scaled. Equality is exact, so positions that round to the same cell act as one
 * dictionary key, which is how MeshSubdivision finds a vertex to reuse.
 */
using System.Numerics;

namespace Game;

/// <summary>A cell of a 3D grid, used to weld vertices that are in the same cell.</summary>
public struct IntVector3(int x, int y, int z) : IEquatable<IntVector3>
{
    public int x = x;
    public int y = y;
    public int z = z;

    public IntVector3(float x, float y, float z)
        : this(Maths.RoundToInt(x), Maths.RoundToInt(y), Maths.RoundToInt(z)) { }

    /// <summary>
    /// Applies no scale of its own: for cells of size 0.1, pass the position times 10.
    /// </summary>
    public IntVector3(Vector3 vector)
        : this(vector.X, vector.Y, vector.Z) { }

    /// <summary>
    /// Gives cell coordinates; multiply by the cell size to get back to the scale of the input.
    /// </summary>
    public static explicit operator Vector3(IntVector3 cell) => new(cell.x, cell.y, cell.z);

    public static IntVector3 operator +(IntVector3 left, IntVector3 right) => new(left.x + right.x, left.y + right.y, left.z + right.z);

    public static IntVector3 operator -(IntVector3 left, IntVector3 right) => new(left.x - right.x, left.y - right.y, left.z - right.z);

    public static Vector3 operator *(IntVector3 cell, float value) => new(cell.x * value, cell.y * value, cell.z * value);

    public static bool operator ==(IntVector3 left, IntVector3 right) => left.Equals(right);

    public static bool operator !=(IntVector3 left, IntVector3 right) => !left.Equals(right);

    public readonly bool Equals(IntVector3 other) => x == other.x && y == other.y && z == other.z;

    public override readonly bool Equals(object? other) => other is IntVector3 cell && Equals(cell);

    /// <summary>
    /// The order of the coordinates does not affect the hash, so (1, 2, 3) and (3, 2, 1) collide
    /// and Equals decides.
    /// </summary>
    public override readonly int GetHashCode() => x ^ y ^ z;
}
