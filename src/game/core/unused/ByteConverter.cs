/*
 * Converts through one static eight-byte union. A write stores the value in the union field of its
 * type, then copies that type's width in bytes out of ulongValue; a read loads the bytes into
 * ulongValue and returns the field of the wanted type. Both directions therefore pass through the
 * two private loops at the end, while bool and byte go straight to the array. No position is kept
 * or returned, so the caller advances start by the width it used and must read with the same types
 * and offsets.
 */
namespace Utilities.Networking;

/// <summary>Reads and writes primitive values at byte positions of an array, in little-endian order. The game does not use it.</summary>
public static class ByteConverter
{
    /// <summary>
    /// Bytes above the width of the last value stay from earlier ones: after a long, storing a
    /// short replaces just the low two. The copied width must therefore match the field used.
    /// </summary>
    private static TypeConverter _converter; // reused to convert between a value and its bytes; main thread only

    public static void WriteBytes(byte[] bytes, int start, long value)
    {
        _converter.longValue = value;
        AddBytes64ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, ulong value)
    {
        _converter.ulongValue = value;
        AddBytes64ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, double value)
    {
        _converter.doubleValue = value;
        AddBytes64ToArray(bytes, start);
    }

    /// <summary>
    /// The field lies at offset 0, so it fills the low four bytes of ulongValue. Writing 258 at
    /// start 10 puts 2, 1, 0, 0 into bytes 10 to 13.
    /// </summary>
    public static void WriteBytes(byte[] bytes, int start, int value)
    {
        _converter.intValue0 = value;
        AddBytes32ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, uint value)
    {
        _converter.uintValue0 = value;
        AddBytes32ToArray(bytes, start);
    }

    /// <summary>
    /// Stores the bit pattern without rounding: 1f, which is 0x3F800000, becomes 0, 0, 128, 63.
    /// </summary>
    public static void WriteBytes(byte[] bytes, int start, float value)
    {
        _converter.floatValue0 = value;
        AddBytes32ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, short value)
    {
        _converter.shortValue0 = value;
        AddBytes16ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, ushort value)
    {
        _converter.ushortValue0 = value;
        AddBytes16ToArray(bytes, start);
    }

    /// <summary>
    /// Takes two bytes, one UTF-16 unit; a character outside the basic plane needs two calls.
    /// </summary>
    public static void WriteBytes(byte[] bytes, int start, char value)
    {
        _converter.unicodeCharValue0 = value;
        AddBytes16ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, bool value) => bytes[start] = value ? (byte)1 : (byte)0;

    public static void WriteBytes(byte[] bytes, int start, byte value) => bytes[start] = value;

    public static long ReadInt64(byte[] bytes, int start)
    {
        ExtractBytes64(bytes, start);
        return _converter.longValue;
    }

    public static ulong ReadUInt64(byte[] bytes, int start)
    {
        ExtractBytes64(bytes, start);
        return _converter.ulongValue;
    }

    public static double ReadDouble(byte[] bytes, int start)
    {
        ExtractBytes64(bytes, start);
        return _converter.doubleValue;
    }

    public static int ReadInt32(byte[] bytes, int start)
    {
        ExtractBytes32(bytes, start);
        return _converter.intValue0;
    }

    public static uint ReadUInt32(byte[] bytes, int start)
    {
        ExtractBytes32(bytes, start);
        return _converter.uintValue0;
    }

    public static float ReadSingle(byte[] bytes, int start)
    {
        ExtractBytes32(bytes, start);
        return _converter.floatValue0;
    }

    /// <summary>
    /// The field chosen decides the sign: bytes 255, 255 give -1 here and 65535 in ReadUInt16.
    /// </summary>
    public static short ReadInt16(byte[] bytes, int start)
    {
        ExtractBytes16(bytes, start);
        return _converter.shortValue0;
    }

    public static ushort ReadUInt16(byte[] bytes, int start)
    {
        ExtractBytes16(bytes, start);
        return _converter.ushortValue0;
    }

    public static char ReadChar(byte[] bytes, int start)
    {
        ExtractBytes16(bytes, start);
        return _converter.unicodeCharValue0;
    }

    public static bool ReadBool(byte[] bytes, int start) => bytes[start] != 0;

    public static byte ReadByte(byte[] bytes, int start) => bytes[start];

    /// <summary>Writes the bytes of the last converted value; the two overloads below write fewer. An access out of range throws.</summary>
    public static void AddBytes64ToArray(byte[] bytes, int start) => AddBytes(bytes, start, 8);

    public static void AddBytes32ToArray(byte[] bytes, int start) => AddBytes(bytes, start, 4);

    public static void AddBytes16ToArray(byte[] bytes, int start) => AddBytes(bytes, start, 2);

    /// <summary>Loads the bytes of the next value to read.</summary>
    public static void ExtractBytes64(byte[] bytes, int start) => ExtractBytes(bytes, start, 8);

    /// <summary>
    /// Leaves the upper four bytes of the union as they were, so longValue or doubleValue mean
    /// nothing afterwards.
    /// </summary>
    public static void ExtractBytes32(byte[] bytes, int start) => ExtractBytes(bytes, start, 4);

    public static void ExtractBytes16(byte[] bytes, int start) => ExtractBytes(bytes, start, 2);

    private static void AddBytes(byte[] bytes, int start, int count)
    {
        // The low byte goes first. When the array ends midway, the bytes before the failing index
        // are already written.
        for (int i = 0; i < count; i++)
            bytes[start + i] = (byte)(_converter.ulongValue >> 8 * i);
    }

    private static void ExtractBytes(byte[] bytes, int start, int count)
    {
        // Clears byte i, then puts the new one in. The cast to ulong comes before the shift
        // because an int shift wraps at 32, which would send byte 4 to position 0.
        for (int i = 0; i < count; i++)
            _converter.ulongValue = _converter.ulongValue & ~(0xfful << 8 * i) | (ulong)bytes[start + i] << 8 * i;
    }
}
