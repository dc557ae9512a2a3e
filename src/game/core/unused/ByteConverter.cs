namespace Utilities.Networking;

/// <summary>Reads and writes primitive values at byte positions of an array, in little-endian order. The game does not use it.</summary>
public static class ByteConverter
{
    private static ulong _converter; // the bits of the value that is written or read; main thread only

    public static void WriteBytes(byte[] bytes, int start, ulong value)
    {
        _converter = value;
        AddBytes64ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, long value) => WriteBytes(bytes, start, (ulong)value);

    public static void WriteBytes(byte[] bytes, int start, double value) =>
        WriteBytes(bytes, start, BitConverter.DoubleToUInt64Bits(value));

    public static void WriteBytes(byte[] bytes, int start, uint value)
    {
        _converter = value;
        AddBytes32ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, int value) => WriteBytes(bytes, start, (uint)value);

    public static void WriteBytes(byte[] bytes, int start, float value) => WriteBytes(bytes, start, BitConverter.SingleToUInt32Bits(value));

    public static void WriteBytes(byte[] bytes, int start, ushort value)
    {
        _converter = value;
        AddBytes16ToArray(bytes, start);
    }

    public static void WriteBytes(byte[] bytes, int start, short value) => WriteBytes(bytes, start, (ushort)value);

    public static void WriteBytes(byte[] bytes, int start, char value) => WriteBytes(bytes, start, (ushort)value);

    public static void WriteBytes(byte[] bytes, int start, bool value) => bytes[start] = value ? (byte)1 : (byte)0;

    public static void WriteBytes(byte[] bytes, int start, byte value) => bytes[start] = value;

    public static ulong ReadUInt64(byte[] bytes, int start)
    {
        ExtractBytes64(bytes, start);
        return _converter;
    }

    public static long ReadInt64(byte[] bytes, int start) => (long)ReadUInt64(bytes, start);

    public static double ReadDouble(byte[] bytes, int start) => BitConverter.UInt64BitsToDouble(ReadUInt64(bytes, start));

    public static uint ReadUInt32(byte[] bytes, int start)
    {
        ExtractBytes32(bytes, start);
        return (uint)_converter;
    }

    public static int ReadInt32(byte[] bytes, int start) => (int)ReadUInt32(bytes, start);

    public static float ReadSingle(byte[] bytes, int start) => BitConverter.UInt32BitsToSingle(ReadUInt32(bytes, start));

    public static ushort ReadUInt16(byte[] bytes, int start)
    {
        ExtractBytes16(bytes, start);
        return (ushort)_converter;
    }

    public static short ReadInt16(byte[] bytes, int start) => (short)ReadUInt16(bytes, start);

    public static char ReadChar(byte[] bytes, int start) => (char)ReadUInt16(bytes, start);

    public static bool ReadBool(byte[] bytes, int start) => bytes[start] != 0;

    public static byte ReadByte(byte[] bytes, int start) => bytes[start];

    /// <summary>Writes the bytes of the last converted value; the two methods below write fewer. An access out of range throws.</summary>
    public static void AddBytes64ToArray(byte[] bytes, int start) => AddBytes(bytes, start, 8);

    public static void AddBytes32ToArray(byte[] bytes, int start) => AddBytes(bytes, start, 4);

    public static void AddBytes16ToArray(byte[] bytes, int start) => AddBytes(bytes, start, 2);

    /// <summary>Loads the bytes of the next value to read.</summary>
    public static void ExtractBytes64(byte[] bytes, int start) => ExtractBytes(bytes, start, 8);

    public static void ExtractBytes32(byte[] bytes, int start) => ExtractBytes(bytes, start, 4);

    public static void ExtractBytes16(byte[] bytes, int start) => ExtractBytes(bytes, start, 2);

    private static void AddBytes(byte[] bytes, int start, int count)
    {
        for (int i = 0; i < count; i++)
            bytes[start + i] = (byte)(_converter >> 8 * i);
    }

    private static void ExtractBytes(byte[] bytes, int start, int count)
    {
        _converter = 0;
        for (int i = 0; i < count; i++)
            _converter |= (ulong)bytes[start + i] << 8 * i;
    }
}
