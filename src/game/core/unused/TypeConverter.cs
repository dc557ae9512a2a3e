/*
 * Reinterprets the same eight bytes as different types without converting them, so setting one
 * field changes what the overlapping ones read. A number at the end of a name counts from the
 * lowest offset in steps of the field's size, except for the charValue members, which step by one
 * byte. ByteConverter relies on the fields at offset 0 sharing the low bytes of ulongValue.
 */
using System.Runtime.InteropServices;

namespace Utilities.Networking;

/// <summary>A union of eight bytes and all primitive types, in little-endian order. Only <see cref="ByteConverter"/> uses it.</summary>
[StructLayout(LayoutKind.Explicit, Size = 8)]
public struct TypeConverter
{
    [FieldOffset(0)]
    public long longValue;

    [FieldOffset(0)]
    public ulong ulongValue;

    [FieldOffset(0)]
    public double doubleValue;

    [FieldOffset(0)]
    public int intValue0;

    /// <summary>
    /// The high half of longValue: 4294967298, which is 2^32 + 2, reads as intValue0 = 2 and
    /// intValue1 = 1.
    /// </summary>
    [FieldOffset(4)]
    public int intValue1;

    [FieldOffset(0)]
    public uint uintValue0;

    [FieldOffset(4)]
    public uint uintValue1;

    [FieldOffset(0)]
    public float floatValue0;

    [FieldOffset(4)]
    public float floatValue1;

    [FieldOffset(0)]
    public short shortValue0;

    [FieldOffset(2)]
    public short shortValue1;

    [FieldOffset(4)]
    public short shortValue2;

    [FieldOffset(6)]
    public short shortValue3;

    [FieldOffset(0)]
    public ushort ushortValue0;

    [FieldOffset(2)]
    public ushort ushortValue1;

    [FieldOffset(4)]
    public ushort ushortValue2;

    [FieldOffset(6)]
    public ushort ushortValue3;

    [FieldOffset(0)]
    public byte byteValue0;

    [FieldOffset(1)]
    public byte byteValue1;

    [FieldOffset(2)]
    public byte byteValue2;

    [FieldOffset(3)]
    public byte byteValue3;

    [FieldOffset(4)]
    public byte byteValue4;

    [FieldOffset(5)]
    public byte byteValue5;

    [FieldOffset(6)]
    public byte byteValue6;

    [FieldOffset(7)]
    public byte byteValue7;

    /// <summary>
    /// The same bits as byteValue0, but signed: 200 reads as -56.
    /// </summary>
    [FieldOffset(0)]
    public sbyte sbyteValue0;

    [FieldOffset(1)]
    public sbyte sbyteValue1;

    [FieldOffset(2)]
    public sbyte sbyteValue2;

    [FieldOffset(3)]
    public sbyte sbyteValue3;

    [FieldOffset(4)]
    public sbyte sbyteValue4;

    [FieldOffset(5)]
    public sbyte sbyteValue5;

    [FieldOffset(6)]
    public sbyte sbyteValue6;

    [FieldOffset(7)]
    public sbyte sbyteValue7;

    [FieldOffset(0)]
    public char unicodeCharValue0;

    [FieldOffset(2)]
    public char unicodeCharValue1;

    [FieldOffset(4)]
    public char unicodeCharValue2;

    [FieldOffset(6)]
    public char unicodeCharValue3;

    // Single characters of an 8-bit string. Each also overlaps the next byte.
    [FieldOffset(0)]
    public char charValue0;

    /// <summary>
    /// Setting this also overwrites byte 2, with 0 for a character below 256. Fill the characters
    /// in ascending order, or each one erases its successor.
    /// </summary>
    [FieldOffset(1)]
    public char charValue1;

    [FieldOffset(2)]
    public char charValue2;

    [FieldOffset(3)]
    public char charValue3;

    [FieldOffset(4)]
    public char charValue4;

    [FieldOffset(5)]
    public char charValue5;

    [FieldOffset(6)]
    public char charValue6;

    /// <summary>The last byte has no successor, so the high byte is 0 and cannot be set.</summary>
    public char charValue7
    {
        // A property, since a two-byte char at offset 7 would reach past the eight bytes.
        readonly get => (char)byteValue7;
        // Keeps the low eight bits, so character 256 becomes 0. Set it after charValue6, which
        // also writes byte 7.
        set => byteValue7 = (byte)value;
    }
}
