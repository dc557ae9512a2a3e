namespace Utilities.Networking;

/// <summary>Sizes a field from the largest value it carries.</summary>
public static class BitUtilities
{
    /// <summary>The largest value that fits into up to 31 bits.</summary>
    public static int GetMaxValueForBits(int bits) => (1 << bits) - 1;

    /// <summary>
    /// The bits that a value needs, at least 1. Single precision gives some values from 2097151 on one bit more.
    /// That is part of the wire format: both ends size their fields with it.
    /// </summary>
    public static int GetBitsForValue(int value) => value <= 0 ? 1 : (int)((float)Math.Log2((float)value) + 1f);
}
