/*
 * Decodes bit-packed fields from a byte array, keeping a cursor, bitIndex, that counts bits
 * instead of bytes. A read hands the readable span and the cursor to BitPacker, then passes the
 * decoded value through Advance, which moves the cursor by the field's width. Nothing in the data
 * is checked against the requested type or width, so the calls must mirror the writer's calls in
 * order, width, range and sign flag. To reuse a reader for another message, call SetBuffer, which
 * also rewinds.
 */
using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// Reads fields from a buffer in the same order and widths in which a <see cref="BitWriter"/> wrote them. Reading past
/// <see cref="length"/> throws <see cref="ArgumentOutOfRangeException"/> without moving the index; for a network
/// message, the caller catches it and disconnects the sender.
/// </summary>
public sealed class BitReader
{
    public byte[] buffer
    {
        get => _buffer;
        set
        {
            // Replacing the array makes all of it readable again but leaves bitIndex where it was;
            // SetBuffer is the way to also rewind.
            _buffer = value;
            _length = value.Length;
        }
    }

    /// <summary>The number of readable bytes: the size of the buffer, or of the shorter message in it.</summary>
    public int length
    {
        get => _length;
        set
        {
            // The casts turn a negative length into a huge number, so one comparison rejects both
            // ends: -1 becomes 4294967295, which exceeds any array length.
            ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)value, (uint)_buffer.Length, nameof(length));
            _length = value;
        }
    }

    public int bitIndex { get; set; }

    /// <summary>The number of bytes read so far, rounded up.</summary>
    public int byteCount => bitIndex <= 0 ? 0 : (bitIndex - 1) / 8 + 1;

    private byte[] _buffer;
    private int _length;
    /// <summary>
    /// Ends at _length, not at the end of the array, so leftovers of a longer, earlier message in a
    /// reused buffer stay out of reach.
    /// </summary>
    private ReadOnlySpan<byte> readable => new(_buffer, 0, _length);

    public BitReader(byte[] buffer)
    {
        _buffer = buffer;
        _length = buffer.Length;
    }

    public BitReader(int bufferSize)
        : this(new byte[bufferSize]) { }

    public void SetBuffer(byte[] buffer) => SetBuffer(buffer, buffer.Length);

    /// <summary>Starts reading the first bytes of another buffer.</summary>
    public void SetBuffer(byte[] buffer, int length)
    {
        // The order matters: the buffer setter resets the length to the full array, and the length
        // setter checks against the array then in place.
        this.buffer = buffer;
        this.length = length;
        Clear();
    }

    public void Clear() => bitIndex = 0;

    /// <summary>
    /// C# evaluates the BitPacker call as an argument before Advance runs, so a read that throws
    /// leaves bitIndex unchanged. The other reads rely on this too.
    /// </summary>
    public bool ReadBool() => Advance(1, BitPacker.ReadBool(readable, bitIndex));

    public byte ReadByte() => Advance(8, BitPacker.ReadByte(readable, bitIndex));

    public sbyte ReadSByte() => Advance(8, BitPacker.ReadSByte(readable, bitIndex));

    /// <summary>
    /// Moves by 8 bits although a C# char has 16, matching BitWriter.Write(char).
    /// </summary>
    public char ReadChar() => Advance(8, BitPacker.ReadChar(readable, bitIndex));

    public short ReadShort() => Advance(16, BitPacker.ReadShort(readable, bitIndex));

    public ushort ReadUShort() => Advance(16, BitPacker.ReadUShort(readable, bitIndex));

    public int ReadInt() => Advance(32, BitPacker.ReadInt(readable, bitIndex));

    public uint ReadUInt() => Advance(32, BitPacker.ReadUInt(readable, bitIndex));

    public long ReadLong() => Advance(64, BitPacker.ReadLong(readable, bitIndex));

    public ulong ReadULong() => Advance(64, BitPacker.ReadULong(readable, bitIndex));

    public float ReadFloat() => Advance(32, BitPacker.ReadFloat(readable, bitIndex));

    /// <summary>
    /// The cap mirrors the one in BitWriter: asking for 12 bits moves the cursor by 8 on both
    /// sides, so the following fields stay aligned.
    /// </summary>
    public byte ReadByte(int bits) => Advance(Math.Min(bits, 8), BitPacker.ReadByte(readable, bitIndex, bits));

    public char ReadChar(int bits) => Advance(Math.Min(bits, 8), BitPacker.ReadChar(readable, bitIndex, bits));

    public ushort ReadUShort(int bits) => Advance(Math.Min(bits, 16), BitPacker.ReadUShort(readable, bitIndex, bits));

    public uint ReadUInt(int bits) => Advance(Math.Min(bits, 32), BitPacker.ReadUInt(readable, bitIndex, bits));

    public ulong ReadULong(int bits) => Advance(Math.Min(bits, 64), BitPacker.ReadULong(readable, bitIndex, bits));

    /// <summary>
    /// The cursor moves by the same width with or without a sign, so a wrong readSign does not
    /// shift later fields; it only misreads this one.
    /// </summary>
    public sbyte ReadSByte(int bits, bool readSign = true) =>
        Advance(Math.Min(bits, 8), BitPacker.ReadSByte(readable, bitIndex, bits, readSign));

    public short ReadShort(int bits, bool readSign = true) =>
        Advance(Math.Min(bits, 16), BitPacker.ReadShort(readable, bitIndex, bits, readSign));

    public int ReadInt(int bits, bool readSign = true) =>
        Advance(Math.Min(bits, 32), BitPacker.ReadInt(readable, bitIndex, bits, readSign));

    public long ReadLong(int bits, bool readSign) => Advance(Math.Min(bits, 64), BitPacker.ReadLong(readable, bitIndex, bits, readSign));

    /// <summary>
    /// The range is not part of the data; maxValue must equal the one given to the writer.
    /// </summary>
    public float ReadFloat(float maxValue, int bits, bool readSign = true) =>
        Advance(Math.Min(bits, 32), BitPacker.ReadFloat(readable, bitIndex, maxValue, bits, readSign));

    public float ReadRotation(int rotationBits, bool readSign = true) =>
        Advance(rotationBits, BitPacker.ReadRotation(readable, bitIndex, rotationBits, readSign));

    /// <summary>
    /// Two components of equal width: 10 bits per dimension move the cursor by 20.
    /// </summary>
    public Vector2 ReadVector2(float maxDimensionValue, int bitsPerDimension, bool readSign = true) =>
        Advance(2 * bitsPerDimension, BitPacker.ReadVector2(readable, bitIndex, maxDimensionValue, bitsPerDimension, readSign));

    public Vector2 ReadDirection(float maxMagnitudeValue, int rotationBits, int magnitudeBits) =>
        Advance(rotationBits + magnitudeBits, BitPacker.ReadDirection(readable, bitIndex, maxMagnitudeValue, rotationBits, magnitudeBits));

    public Vector2 ReadNormalizedDirection(int rotationBits) =>
        Advance(rotationBits, BitPacker.ReadNormalizedDirection(readable, bitIndex, rotationBits));

    public string ReadString() => ReadString(unicode: false);

    public string ReadString(bool unicode)
    {
        string text = BitPacker.ReadString(readable, bitIndex, unicode);
        // The width is known only after decoding. The extra character accounts for the terminator,
        // so a text of 3 characters takes 4 character widths, and an empty one takes 1.
        return Advance(BitPacker.GetCharacterBits(unicode) * (text.Length + 1), text);
    }

    private T Advance<T>(int bits, T value)
    {
        bitIndex += bits;
        return value;
    }
}
