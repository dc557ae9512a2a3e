/*
 * Packs values into a byte array back to back, without padding to byte boundaries, for BitReader
 * to decode. The Write overloads pass the value and the cursor, bitIndex, to BitPacker and then
 * move the cursor by the field's width. No type, width or range is stored with a field, so a
 * change to a call here needs the same change in the matching read. After the last field,
 * byteCount tells how many bytes of the buffer are in use; Clear rewinds for the next message.
 */
using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// Appends fields of any bit width to a buffer. Bits after the last field keep the buffer's old contents. A field that
/// does not fit throws <see cref="ArgumentOutOfRangeException"/> without moving the index.
/// </summary>
public sealed class BitWriter(byte[] buffer)
{
    /// <summary>
    /// Assigning another array does not rewind bitIndex; call Clear as well to start at its first
    /// bit.
    /// </summary>
    public byte[] buffer { get; set; } = buffer;
    public int bitIndex { get; set; }

    /// <summary>The number of bytes written so far, rounded up.</summary>
    public int byteCount => bitIndex <= 0 ? 0 : (bitIndex - 1) / 8 + 1;

    public BitWriter(int bufferSize)
        : this(new byte[bufferSize]) { }

    /// <summary>
    /// Only rewinds. The old bytes stay until later writes cover them.
    /// </summary>
    public void Clear() => bitIndex = 0;

    /// <summary>
    /// Moves relative to the current position, in bits, and stops at the start: from 10, an amount
    /// of -16 gives 0. There is no upper limit here; a position beyond the buffer shows up only at
    /// the next write.
    /// </summary>
    public void Seek(int amount) => bitIndex = Math.Max(0, bitIndex + amount);

    /// <summary>
    /// The cursor moves only after BitPacker returns, so an exception leaves it at the start of the
    /// failed field. The other overloads keep this order.
    /// </summary>
    public void Write(bool value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 1;
    }

    /// <summary>
    /// The static type of the argument picks the overload and thereby the width: Write((byte)5)
    /// takes 8 bits, while Write(5) is an int and takes 32.
    /// </summary>
    public void Write(byte value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 8;
    }

    public void Write(sbyte value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 8;
    }

    /// <summary>
    /// Takes 8 bits, so a char cannot keep its full 16-bit range here; the string overload has a
    /// unicode option.
    /// </summary>
    public void Write(char value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 8;
    }

    public void Write(short value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 16;
    }

    public void Write(ushort value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 16;
    }

    public void Write(int value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 32;
    }

    public void Write(uint value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 32;
    }

    public void Write(long value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 64;
    }

    public void Write(ulong value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 64;
    }

    public void Write(float value)
    {
        BitPacker.Write(buffer, value, bitIndex);
        bitIndex += 32;
    }

    /// <summary>
    /// Widths above the type's size count as that size, as in BitReader: 12 bits for a byte move
    /// the cursor by 8.
    /// </summary>
    public void Write(byte value, int bits)
    {
        BitPacker.Write(buffer, value, bitIndex, bits);
        bitIndex += Math.Min(bits, 8);
    }

    public void Write(char value, int bits)
    {
        BitPacker.Write(buffer, value, bitIndex, bits);
        bitIndex += Math.Min(bits, 8);
    }

    public void Write(ushort value, int bits)
    {
        BitPacker.Write(buffer, value, bitIndex, bits);
        bitIndex += Math.Min(bits, 16);
    }

    public void Write(uint value, int bits)
    {
        BitPacker.Write(buffer, value, bitIndex, bits);
        bitIndex += Math.Min(bits, 32);
    }

    public void Write(ulong value, int bits)
    {
        BitPacker.Write(buffer, value, bitIndex, bits);
        bitIndex += Math.Min(bits, 64);
    }

    /// <summary>
    /// The sign adds nothing to the width: the cursor moves by bits either way. The reader must
    /// pass the same flag.
    /// </summary>
    public void Write(sbyte value, int bits, bool writeSign = true)
    {
        BitPacker.Write(buffer, value, bitIndex, bits, writeSign);
        bitIndex += Math.Min(bits, 8);
    }

    public void Write(short value, int bits, bool writeSign = true)
    {
        BitPacker.Write(buffer, value, bitIndex, bits, writeSign);
        bitIndex += Math.Min(bits, 16);
    }

    public void Write(int value, int bits, bool writeSign = true)
    {
        BitPacker.Write(buffer, value, bitIndex, bits, writeSign);
        bitIndex += Math.Min(bits, 32);
    }

    public void Write(long value, int bits, bool writeSign = true)
    {
        BitPacker.Write(buffer, value, bitIndex, bits, writeSign);
        bitIndex += Math.Min(bits, 64);
    }

    /// <summary>Writes a value between 0 and the maximum or, with a sign, between -maximum and maximum.</summary>
    public void Write(float value, float maxValue, int bits, bool writeSign = true)
    {
        // maxValue scales the value but is not sent, so both sides must agree on it.
        BitPacker.Write(buffer, value, bitIndex, maxValue, bits, writeSign);
        bitIndex += Math.Min(bits, 32);
    }

    /// <summary>Writes a value from 0 to 1.</summary>
    public void Write(float value, int bits)
    {
        BitPacker.Write(buffer, value, bitIndex, bits);
        bitIndex += Math.Min(bits, 32);
    }

    /// <summary>Writes an angle in degrees, from 0 to 360 or, with a sign, from -360 to 360.</summary>
    public void WriteRotation(float rotation, int bits, bool writeSign = true)
    {
        BitPacker.WriteRotation(buffer, rotation, bitIndex, bits, writeSign);
        // Unlike the numeric overloads, the width is not capped here, and ReadRotation does not
        // cap it either.
        bitIndex += bits;
    }

    /// <summary>
    /// Differs from the angle-and-length overload only in the type of the last argument: a bool, or
    /// nothing, selects two components; an int selects rotation and magnitude widths.
    /// </summary>
    public void Write(Vector2 value, float dimensionMaxValue, int bitsPerDimension, bool writeSign = true)
    {
        BitPacker.Write(buffer, value, bitIndex, dimensionMaxValue, bitsPerDimension, writeSign);
        bitIndex += 2 * bitsPerDimension;
    }

    /// <summary>Writes angle and length, for <see cref="BitReader.ReadDirection"/>.</summary>
    public void Write(Vector2 value, float magnitudeMaxValue, int rotationBits, int magnitudeBits)
    {
        BitPacker.Write(buffer, value, bitIndex, magnitudeMaxValue, rotationBits, magnitudeBits);
        // One field made of two parts: 9 rotation bits and 7 magnitude bits move the cursor by 16.
        bitIndex += rotationBits + magnitudeBits;
    }

    /// <summary>Writes the angle of a normalised direction, for <see cref="BitReader.ReadNormalizedDirection"/>.</summary>
    public void Write(Vector2 value, int rotationBits)
    {
        BitPacker.Write(buffer, value, bitIndex, rotationBits);
        bitIndex += rotationBits;
    }

    public void Write(string? value) => Write(value, unicode: false);

    public void Write(string? value, bool unicode)
    {
        BitPacker.Write(buffer, value, bitIndex, unicode);
        // The length comes from GetWrittenLength because value may be null. The added character is
        // the terminator, which ReadString counts as well; both sides must use the same unicode
        // flag.
        bitIndex += BitPacker.GetCharacterBits(unicode) * (BitPacker.GetWrittenLength(value, unicode) + 1);
    }

    /// <summary>Copies the first bits of an array.</summary>
    public void Write(byte[] bytes, int bitCount)
    {
        // The count is in bits: 12 means one whole byte and 4 bits of the next. No length is
        // written in front, so the receiver must know it.
        BitPacker.Write(buffer, bytes, bitIndex, bitCount);
        bitIndex += bitCount;
    }
}
