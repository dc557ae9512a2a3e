namespace Utilities.Networking;

/// <summary>Calculates the width of a field from the largest value that it must hold.</summary>
public static class BitUtilities
{
    /// <summary>The largest value that fits into this many bits, up to 31.</summary>
    public static int GetMaxValueForBits(int bits) => (1 << bits) - 1;

    /// <summary>
    /// The number of bits that a value needs, at least 1. For some values from 2097151 on, single precision gives one
    /// bit too many. That is part of the wire format, because both sides size their fields with it.
    /// </summary>
    public static int GetBitsForValue(int value) => value <= 0 ? 1 : (int)((float)Math.Log2((float)value) + 1f);
}
