/*
 * Holds a grid rectangle as two ordered ranges, one per axis. The constructor sorts each pair of
 * bounds, and the setters pass the new and the remaining bound through Sorted, so a minimum stays
 * at or below its maximum. Equality and the hash both read the four bounds.
 */
namespace Game;

/// <summary>A rectangle on a grid. Setters keep the minimum below the maximum.</summary>
public struct IntRect(int xMin, int xMax, int yMin, int yMax) : IEquatable<IntRect>
{
    private int _xMin = Math.Min(xMin, xMax);
    private int _xMax = Math.Max(xMin, xMax);
    private int _yMin = Math.Min(yMin, yMax);
    private int _yMax = Math.Max(yMin, yMax);

    public int xMin
    {
        readonly get => _xMin;
        // A value above the maximum becomes the new maximum: setting 12 on the range 3 to 8 gives
        // 8 to 12. To move a range up, set xMax before xMin.
        set => (_xMin, _xMax) = Sorted(value, _xMax);
    }
    public int xMax
    {
        readonly get => _xMax;
        set => (_xMin, _xMax) = Sorted(_xMin, value);
    }
    public int yMin
    {
        readonly get => _yMin;
        set => (_yMin, _yMax) = Sorted(value, _yMax);
    }
    public int yMax
    {
        readonly get => _yMax;
        set => (_yMin, _yMax) = Sorted(_yMin, value);
    }

    /// <summary>
    /// The distance between the bounds, not a count of grid points: 3 to 8 gives 5, and equal
    /// bounds give 0.
    /// </summary>
    public readonly int xSize => _xMax - _xMin;
    public readonly int ySize => _yMax - _yMin;

    public static bool operator ==(IntRect left, IntRect right) => left.Equals(right);

    public static bool operator !=(IntRect left, IntRect right) => !left.Equals(right);

    public readonly bool Equals(IntRect other) => (_xMin, _xMax, _yMin, _yMax) == (other._xMin, other._xMax, other._yMin, other._yMax);

    public override readonly bool Equals(object? other) => other is IntRect rect && Equals(rect);

    public override readonly int GetHashCode() => HashCode.Combine(_xMin, _xMax, _yMin, _yMax);

    private static (int, int) Sorted(int one, int other) => one <= other ? (one, other) : (other, one);
}
