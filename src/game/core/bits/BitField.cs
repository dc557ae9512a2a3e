/*
 * Packs fields into a byte span by loading eight bytes as one little-endian number, whose bit
 * order matches that of the stream. FindWord picks those bytes; when none hold the whole field,
 * Write and Read fall back to loops that handle one byte at a time. Only the loops check the
 * range, so FindWord has to refuse a field that leaves the buffer.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;

namespace Utilities.Networking;

/// <summary>
/// Reads and writes up to 64 bits at any bit index, usually in a single memory access. An access out of range throws
/// and changes nothing.
/// </summary>
internal static class BitField
{
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static void Write(Span<byte> bytes, ulong value, int index, int bits)
    {
        if (!FindWord(bytes.Length, index, bits, out int start, out int shift))
        {
            WriteByByte(bytes, value, index, bits);
            return;
        }
        Span<byte> word = bytes.Slice(start, 8);
        // For 5 bits at shift 3 the mask is 0xF8. It spares the neighbouring fields and cuts off
        // excess high bits of the value. Zero bits must not get here, since a shift by 64 acts as
        // a shift by 0.
        ulong mask = ulong.MaxValue >> (64 - bits) << shift;
        ulong others = BinaryPrimitives.ReadUInt64LittleEndian(word) & ~mask;
        BinaryPrimitives.WriteUInt64LittleEndian(word, others | value << shift & mask);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static ulong Read(ReadOnlySpan<byte> bytes, int index, int bits)
    {
        if (!FindWord(bytes.Length, index, bits, out int start, out int shift))
            return ReadByByte(bytes, index, bits);
        return BinaryPrimitives.ReadUInt64LittleEndian(bytes.Slice(start, 8)) >> shift & ulong.MaxValue >> (64 - bits);
    }

    /// <summary>Finds eight bytes that contain the whole field. Short buffers, and some fields of more than 57 bits, have none.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool FindWord(int byteCount, int index, int bits, out int start, out int shift)
    {
        // Near the end the word moves back to stay inside: in 10 bytes, index 70 gives start 2 and
        // shift 54. A field that runs past the end then has shift + bits above 64 and is refused;
        // a negative index is refused for its negative start.
        start = Math.Min(index >> 3, byteCount - 8);
        shift = index - start * 8;
        return bits > 0 && start >= 0 && (uint)(shift + bits) <= 64;
    }

    private static void WriteByByte(Span<byte> bytes, ulong value, int index, int bits)
    {
        CheckRange(bytes.Length, index, bits);
        for (int done = 0; done < bits; )
        {
            int shift = (index + done) & 7,
                count = Math.Min(8 - shift, bits - done);
            int mask = ((1 << count) - 1) << shift;
            ref byte target = ref bytes[(index + done) >> 3];
            target = (byte)(target & ~mask | (int)(value >> done) << shift & mask);
            done += count;
        }
    }

    private static ulong ReadByByte(ReadOnlySpan<byte> bytes, int index, int bits)
    {
        CheckRange(bytes.Length, index, bits);
        ulong value = 0;
        for (int done = 0; done < bits; )
        {
            int shift = (index + done) & 7,
                count = Math.Min(8 - shift, bits - done);
            // The cast to ulong comes before the last shift because done can exceed 31, where an
            // int shift would wrap around.
            value |= (ulong)(bytes[(index + done) >> 3] >> shift & ((1 << count) - 1)) << done;
            done += count;
        }
        return value;
    }

    private static void CheckRange(int byteCount, int index, int bits)
    {
        if (bits > 0 && (index < 0 || index + (long)bits > byteCount * 8L))
            throw new ArgumentOutOfRangeException(nameof(index), $"{bits} bits at {index} reach out of {byteCount} bytes");
    }
}
