/*
 * Turns numbers, angles, vectors, strings and bit arrays into bit fields and back, by way of
 * BitField. The stream holds no description of its contents, so a value must be read with the same
 * index, widths, maximum and flags it was written with. Callers keep track of the index
 * themselves. Floats become a whole number of steps, and vectors build on the float and angle
 * encodings. The methods share no state.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Game;

namespace Utilities.Networking;

/// <summary>
/// All encodings of the wire format. Bit i of a stream is bit i % 8 of byte i / 8, counted from the least significant
/// bit. Fields are written least significant bit first, without gaps. Any change here, also of rounding, breaks
/// compatibility between peers. An access out of range throws <see cref="ArgumentOutOfRangeException"/>.
/// </summary>
public static class BitPacker
{
    /// <summary>The maximum for all packed angles, in degrees.</summary>
    public const float rotationMaxValue = 360;

    private const float degreesPerRadian = 57.29578f;
    private const float radiansPerDegree = 0.017453292f;

    // Values in their full width.

    public static void Write(Span<byte> bytes, bool value, int index) => BitField.Write(bytes, value ? 1u : 0u, index, 1);

    public static void Write(Span<byte> bytes, byte value, int index) => BitField.Write(bytes, value, index, 8);

    /// <summary>
    /// The cast extends the sign to 64 bits and BitField keeps the low 8, so -1 is stored as 0xFF.
    /// The short and int overloads work the same way with their own widths.
    /// </summary>
    public static void Write(Span<byte> bytes, sbyte value, int index) => BitField.Write(bytes, (ulong)value, index, 8);

    /// <summary>
    /// Keeps the low byte alone: U+0141 is stored as 0x41 and reads back as 'A'. The overload with
    /// unicode set to true stores all 16 bits.
    /// </summary>
    public static void Write(Span<byte> bytes, char value, int index) => BitField.Write(bytes, value, index, 8);

    public static void Write(Span<byte> bytes, char value, int index, bool unicode) =>
        BitField.Write(bytes, value, index, GetCharacterBits(unicode));

    public static void Write(Span<byte> bytes, short value, int index) => BitField.Write(bytes, (ulong)value, index, 16);

    public static void Write(Span<byte> bytes, ushort value, int index) => BitField.Write(bytes, value, index, 16);

    public static void Write(Span<byte> bytes, int value, int index) => BitField.Write(bytes, (ulong)value, index, 32);

    public static void Write(Span<byte> bytes, uint value, int index) => BitField.Write(bytes, value, index, 32);

    public static void Write(Span<byte> bytes, long value, int index) => BitField.Write(bytes, (ulong)value, index, 64);

    public static void Write(Span<byte> bytes, ulong value, int index) => BitField.Write(bytes, value, index, 64);

    /// <summary>
    /// Stores the exact bit pattern, without clamping or rounding, so infinities and negative zero
    /// survive.
    /// </summary>
    public static void Write(Span<byte> bytes, float value, int index) =>
        BitField.Write(bytes, BitConverter.SingleToUInt32Bits(value), index, 32);

    public static bool ReadBool(ReadOnlySpan<byte> bytes, int index) => BitField.Read(bytes, index, 1) != 0;

    public static byte ReadByte(ReadOnlySpan<byte> bytes, int index) => (byte)BitField.Read(bytes, index, 8);

    /// <summary>
    /// Casting the 8 bits to sbyte makes the top one the sign again: 0xFF becomes -1.
    /// </summary>
    public static sbyte ReadSByte(ReadOnlySpan<byte> bytes, int index) => (sbyte)BitField.Read(bytes, index, 8);

    public static char ReadChar(ReadOnlySpan<byte> bytes, int index) => (char)BitField.Read(bytes, index, 8);

    public static char ReadChar(ReadOnlySpan<byte> bytes, int index, bool unicode) =>
        (char)BitField.Read(bytes, index, GetCharacterBits(unicode));

    public static short ReadShort(ReadOnlySpan<byte> bytes, int index) => (short)BitField.Read(bytes, index, 16);

    public static ushort ReadUShort(ReadOnlySpan<byte> bytes, int index) => (ushort)BitField.Read(bytes, index, 16);

    public static int ReadInt(ReadOnlySpan<byte> bytes, int index) => (int)BitField.Read(bytes, index, 32);

    public static uint ReadUInt(ReadOnlySpan<byte> bytes, int index) => (uint)BitField.Read(bytes, index, 32);

    public static long ReadLong(ReadOnlySpan<byte> bytes, int index) => (long)BitField.Read(bytes, index, 64);

    public static ulong ReadULong(ReadOnlySpan<byte> bytes, int index) => BitField.Read(bytes, index, 64);

    public static float ReadFloat(ReadOnlySpan<byte> bytes, int index) =>
        BitConverter.UInt32BitsToSingle((uint)BitField.Read(bytes, index, 32));

    // Unsigned values, truncated to their low bits.

    public static void Write(Span<byte> bytes, byte value, int index, int bits) => BitField.Write(bytes, value, index, Math.Min(bits, 8));

    /// <summary>
    /// A width above that of the type is cut down to it, here and in the readers. Asking for 12
    /// bits writes 8, so a caller that advances by 12 leaves 4 bits unwritten between the fields.
    /// </summary>
    public static void Write(Span<byte> bytes, char value, int index, int bits) => BitField.Write(bytes, value, index, Math.Min(bits, 8));

    public static void Write(Span<byte> bytes, ushort value, int index, int bits) =>
        BitField.Write(bytes, value, index, Math.Min(bits, 16));

    public static void Write(Span<byte> bytes, uint value, int index, int bits) => BitField.Write(bytes, value, index, Math.Min(bits, 32));

    public static void Write(Span<byte> bytes, ulong value, int index, int bits) => BitField.Write(bytes, value, index, Math.Min(bits, 64));

    public static byte ReadByte(ReadOnlySpan<byte> bytes, int index, int bits) => (byte)ReadMax8(bytes, index, bits);

    public static char ReadChar(ReadOnlySpan<byte> bytes, int index, int bits) => (char)ReadMax8(bytes, index, bits);

    public static ushort ReadUShort(ReadOnlySpan<byte> bytes, int index, int bits) => (ushort)ReadMax16(bytes, index, bits);

    public static uint ReadUInt(ReadOnlySpan<byte> bytes, int index, int bits) => (uint)ReadMax32(bytes, index, bits);

    public static ulong ReadULong(ReadOnlySpan<byte> bytes, int index, int bits) => ReadMax64(bytes, index, bits);

    /// <summary>
    /// Returns the raw field with zeros above it; the typed readers only cast this result.
    /// </summary>
    public static ulong ReadMax8(ReadOnlySpan<byte> bytes, int index, int bits) => BitField.Read(bytes, index, Math.Min(bits, 8));

    public static ulong ReadMax16(ReadOnlySpan<byte> bytes, int index, int bits) => BitField.Read(bytes, index, Math.Min(bits, 16));

    public static ulong ReadMax32(ReadOnlySpan<byte> bytes, int index, int bits) => BitField.Read(bytes, index, Math.Min(bits, 32));

    public static ulong ReadMax64(ReadOnlySpan<byte> bytes, int index, int bits) => BitField.Read(bytes, index, Math.Min(bits, 64));

    // Signed values: a sign bit and the magnitude, or two's complement when the field has the full width of the type.

    public static void Write(Span<byte> bytes, sbyte value, int index, int bits, bool writeSign = true) =>
        WriteSigned(bytes, value, index, bits, 8, writeSign);

    /// <summary>
    /// With writeSign false only the magnitude is stored, so -5 comes back as 5. The reader needs
    /// the same flag, or it takes the lowest bit of the magnitude for a sign.
    /// </summary>
    public static void Write(Span<byte> bytes, short value, int index, int bits, bool writeSign = true) =>
        WriteSigned(bytes, value, index, bits, 16, writeSign);

    public static void Write(Span<byte> bytes, int value, int index, int bits, bool writeSign = true) =>
        WriteSigned(bytes, value, index, bits, 32, writeSign);

    public static void Write(Span<byte> bytes, long value, int index, int bits, bool writeSign = true) =>
        WriteSigned(bytes, value, index, bits, 64, writeSign);

    public static sbyte ReadSByte(ReadOnlySpan<byte> bytes, int index, int bits, bool readSign = true) =>
        (sbyte)ReadSigned(bytes, index, bits, 8, readSign);

    public static short ReadShort(ReadOnlySpan<byte> bytes, int index, int bits, bool readSign = true) =>
        (short)ReadSigned(bytes, index, bits, 16, readSign);

    public static int ReadInt(ReadOnlySpan<byte> bytes, int index, int bits, bool readSign = true) =>
        (int)ReadSigned(bytes, index, bits, 32, readSign);

    public static long ReadLong(ReadOnlySpan<byte> bytes, int index, int bits, bool readSign = true) =>
        ReadSigned(bytes, index, bits, 64, readSign);

    /// <summary>
    /// Puts the sign in the lowest bit and the magnitude above it: -5 becomes 5 &lt;&lt; 1 | 1 =
    /// 11. A field of n bits thus holds magnitudes up to 2^(n-1) - 1. Larger ones lose their high
    /// bits, so 200 in 8 bits reads back as 72. At full width two's complement takes over, which
    /// covers the whole range of the type, including its minimum.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void WriteSigned(Span<byte> bytes, long value, int index, int bits, int typeBits, bool writeSign)
    {
        ulong magnitude = (ulong)(value < 0 ? -value : value);
        if (!writeSign)
            BitField.Write(bytes, magnitude, index, Math.Min(bits, typeBits));
        else if (bits >= typeBits)
            BitField.Write(bytes, (ulong)value, index, typeBits);
        else
            BitField.Write(bytes, magnitude << 1 | (value < 0 ? 1u : 0u), index, bits);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static long ReadSigned(ReadOnlySpan<byte> bytes, int index, int bits, int typeBits, bool readSign)
    {
        if (bits >= typeBits)
        {
            // Moving the field to the top of the long and back with an arithmetic shift copies its
            // sign bit into the bits above it: for 8 bits, 0xFF becomes -1.
            int unused = 64 - typeBits;
            long value = (long)(BitField.Read(bytes, index, typeBits) << unused) >> unused;
            return readSign || value >= 0 ? value : -value;
        }
        ulong field = BitField.Read(bytes, index, bits);
        if (!readSign)
            return (long)field;
        // Undoes the form with the sign in the lowest bit: 11 gives 11 >> 1 = 5 and a set low bit,
        // hence -5. A field of 1 gives plain 0.
        long magnitude = (long)(field >> 1);
        return (field & 1) != 0 ? -magnitude : magnitude;
    }

    // Floats quantised into equal steps from 0 to a known maximum.

    public static void Write(Span<byte> bytes, float value, int index, float maxValue, int bits, bool writeSign = true)
    {
        // From 32 bits on, the raw float is written. It is neither clamped nor stripped of its
        // sign, whatever writeSign says.
        if (bits >= 32)
            Write(bytes, value, index);
        else if (writeSign)
        {
            // The sign takes one bit, which leaves bits - 1 for the steps. With -90, a maximum of
            // 360 and 9 bits, 255 * 0.25 = 63.75 rounds to 64, and the field is 64 << 1 | 1 = 129.
            // It reads back as about -90.35. Without the clamp, a larger value would need more
            // bits than the field has and lose its highest ones.
            float clamped = Clamp(value, -maxValue, maxValue);
            BitField.Write(bytes, (ulong)GetUIntForFloat(clamped, maxValue, bits - 1) << 1 | (clamped < 0 ? 1u : 0u), index, bits);
        }
        else
            BitField.Write(bytes, GetUIntForFloat(Clamp(value, 0, maxValue), maxValue, bits), index, bits);
    }

    public static float ReadFloat(ReadOnlySpan<byte> bytes, int index, float maxValue, int bits, bool readSign = true)
    {
        if (bits >= 32)
        {
            float value = ReadFloat(bytes, index);
            // The writer stores a raw float unchanged, so the sign and the maximum are dealt with
            // on this side. Min also turns NaN into the maximum.
            return Min(readSign || !(value < 0) ? value : -value, maxValue);
        }
        uint field = (uint)BitField.Read(bytes, index, bits);
        if (!readSign)
            return GetFloatForUInt(field, bits, maxValue);
        // A signed field of one bit has none left for steps. GetFloatForUInt then returns the
        // maximum, so the field reads as plus or minus maxValue.
        float magnitude = GetFloatForUInt(field >> 1, bits - 1, maxValue);
        return (field & 1) != 0 ? -magnitude : magnitude;
    }

    /// <summary>Writes a value from 0 to 1. Read it with a maximum of 1 and without a sign.</summary>
    public static void Write(Span<byte> bytes, float value, int index, int bits)
    {
        // Below 32 bits, values under 0 are sent as 0 and values over 1 as 1; from 32 bits on the
        // raw float goes out unclamped.
        if (bits >= 32)
            Write(bytes, value, index);
        else
            BitField.Write(bytes, GetUIntForNormalizedFloat(Clamp(value, 0, 1), bits), index, bits);
    }

    /// <summary>
    /// Below 32 bits, angles are clamped and not wrapped: 370 is sent as 360, and -10 without a
    /// sign as 0. Callers have to bring an angle into range first.
    /// </summary>
    public static void WriteRotation(Span<byte> bytes, float rotation, int index, int bits, bool writeSign = true) =>
        Write(bytes, rotation, index, rotationMaxValue, bits, writeSign);

    public static float ReadRotation(ReadOnlySpan<byte> bytes, int index, int rotationBits, bool readSign = true) =>
        ReadFloat(bytes, index, rotationMaxValue, rotationBits, readSign);

    // Vectors, as components or as angle and length. Angle 0 is up, and angles increase clockwise.

    public static void Write(
        Span<byte> bytes,
        Vector2 value,
        int index,
        float maxDimensionValue,
        int bitsPerDimension,
        bool writeSign = true
    )
    {
        Write(bytes, value.X, index, maxDimensionValue, bitsPerDimension, writeSign);
        // Y follows directly after X, so the vector takes twice bitsPerDimension. Each component
        // is clamped by itself, which can turn the vector: with a maximum of 10, (20, 5) is sent
        // as (10, 5).
        Write(bytes, value.Y, index + bitsPerDimension, maxDimensionValue, bitsPerDimension, writeSign);
    }

    public static Vector2 ReadVector2(
        ReadOnlySpan<byte> bytes,
        int index,
        float maxDimensionValue,
        int bitsPerDimension,
        bool readSign = true
    ) =>
        new(
            ReadFloat(bytes, index, maxDimensionValue, bitsPerDimension, readSign),
            ReadFloat(bytes, index + bitsPerDimension, maxDimensionValue, bitsPerDimension, readSign)
        );

    /// <summary>
    /// Stores the angle first and the length after it, rotationBits + magnitudeBits in all. With
    /// (3, 4), a maximum of 20 and 8 bits each, the angle of 36.87 degrees becomes step 26 and the
    /// length of 5 becomes step 64. They read back as about (3.00, 4.02).
    /// </summary>
    public static void Write(Span<byte> bytes, Vector2 value, int index, float maxMagnitudeValue, int rotationBits, int magnitudeBits)
    {
        GetUIntRotationMagnitudeForVector2(value, maxMagnitudeValue, rotationBits, magnitudeBits, out uint rotation, out uint magnitude);
        Write(bytes, rotation, index, rotationBits);
        Write(bytes, magnitude, index + rotationBits, magnitudeBits);
    }

    /// <summary>
    /// Scales the unit vector of the angle by the length. A zero vector is stored as two zeros, so
    /// it reads as up times 0, which is zero again.
    /// </summary>
    public static Vector2 ReadDirection(
        ReadOnlySpan<byte> bytes,
        int index,
        float maxMagnitudeValue,
        int rotationBits,
        int magnitudeBits
    ) =>
        ReadNormalizedDirection(bytes, index, rotationBits)
        * ReadFloat(bytes, index + rotationBits, maxMagnitudeValue, magnitudeBits, readSign: false);

    /// <summary>Writes only the angle of a normalised direction.</summary>
    public static void Write(Span<byte> bytes, Vector2 value, int index, int rotationBits) =>
        Write(bytes, GetUIntRotationForNormalizedVector2(value, rotationBits), index, rotationBits);

    public static Vector2 ReadNormalizedDirection(ReadOnlySpan<byte> bytes, int index, int rotationBits) =>
        GetDirection(ReadRotation(bytes, index, rotationBits, readSign: false));

    // Strings: their characters, then a null character.

    public static void Write(Span<byte> bytes, string? value, int index) => Write(bytes, value, index, unicode: false);

    public static void Write(Span<byte> bytes, string? value, int index, bool unicode)
    {
        int count = GetWrittenLength(value, unicode);
        // A null string has a count of 0, so the loop never touches it and only the terminator is
        // written, just as for an empty string. The whole takes count + 1 characters, or 24 bits
        // for "hi" without unicode.
        for (int i = 0; i < count; i++, index += GetCharacterBits(unicode))
            Write(bytes, value![i], index, unicode);
        Write(bytes, '\0', index, unicode);
    }

    /// <summary>
    /// The number of characters that are sent. The string is cut before a character that would be sent as 0, because
    /// readers would take it for the end and misread everything after it.
    /// </summary>
    public static int GetWrittenLength(string? value, bool unicode)
    {
        int count = 0;
        // For null the comparison with the missing length is false, so the count stays 0. U+0100
        // has a low byte of 0 and therefore ends an 8-bit string, while a 16-bit string includes
        // it.
        while (count < value?.Length && (unicode ? value[count] : (byte)value[count]) != 0)
            count++;
        return count;
    }

    public static string ReadString(ReadOnlySpan<byte> bytes, int index) => ReadString(bytes, index, unicode: false);

    public static string ReadString(ReadOnlySpan<byte> bytes, int index, bool unicode)
    {
        int count = 0,
            characterBits = GetCharacterBits(unicode);
        // The stream carries no length, so a first pass looks for the null character. If there is
        // none, ReadChar throws at the end of the buffer. To move on, a caller must skip the
        // terminator as well as the returned characters.
        while (ReadChar(bytes, index + count * characterBits, unicode) != 0)
            count++;

        // The count depends on the data received, so only short strings go on the stack, which a
        // long one could overflow.
        Span<char> text = count <= 256 ? stackalloc char[count] : new char[count];
        for (int i = 0; i < count; i++)
            text[i] = ReadChar(bytes, index + i * characterBits, unicode);
        return new string(text);
    }

    internal static int GetCharacterBits(bool unicode) => unicode ? 16 : 8;

    // Bit arrays.

    /// <summary>Copies the first bits of an array.</summary>
    public static void Write(Span<byte> bytes, ReadOnlySpan<byte> value, int index, int bits)
    {
        // Works in chunks of up to 64 bits, the most that BitField takes at once: 100 bits go as
        // 64 and 36. Ranges are checked chunk by chunk, so an exception can leave earlier chunks
        // written.
        for (int done = 0; done < bits; done += 64)
        {
            int count = Math.Min(bits - done, 64);
            BitField.Write(bytes, BitField.Read(value, done, count), index + done, count);
        }
    }

    /// <summary>Moves the first bits to a higher index in place. The lowest bits keep their old values.</summary>
    public static void Shift(Span<byte> bytes, int bits, int shiftBits)
    {
        if (shiftBits < 1)
            return;
        for (int left = bits; left > 0; left -= 64) // from the end, so that nothing is overwritten before it is moved
        {
            // Moving 100 bits by 8 copies bits 36 to 99 to index 44, then bits 0 to 35 to index 8.
            // A chunk may overlap its own target, since it is read whole before it is written. The
            // buffer needs room for bits + shiftBits.
            int count = Math.Min(left, 64),
                start = left - count;
            BitField.Write(bytes, BitField.Read(bytes, start, count), start + shiftBits, count);
        }
    }

    // Conversions between values and quantised steps.

    public static uint GetUIntForFloat(float value, float maxValue, int bits) =>
        (uint)Maths.RoundToInt(GetSteps(bits) * (MathF.Abs(value) / maxValue));

    /// <summary>
    /// Does not clamp, so the caller must keep the magnitude within 1 for the result to fit the
    /// field. With 8 bits the steps run from 0 to 255.
    /// </summary>
    public static uint GetUIntForNormalizedFloat(float value, int bits) => (uint)Maths.RoundToInt(GetSteps(bits) * MathF.Abs(value));

    /// <summary>
    /// Keeps the sign, unlike the unsigned variants, so bits counts the magnitude alone: -90 of 360
    /// in 8 bits is -63.75, rounded to -64.
    /// </summary>
    public static int GetIntForFloat(float value, float maxValue, int bits) => Maths.RoundToInt(value / maxValue * GetSteps(bits));

    public static int GetIntForNormalizedFloat(float value, int bits) => Maths.RoundToInt(GetSteps(bits) * value);

    public static uint GetUIntForRotation(float rotation, int bits) => GetUIntForFloat(rotation, rotationMaxValue, bits);

    /// <summary>
    /// Reverses GetUIntForFloat up to the rounding, and the top step gives the maximum. With 0 bits
    /// it computes 0 / 0, which is NaN, and Min replaces that by the maximum.
    /// </summary>
    public static float GetFloatForUInt(uint value, int bits, float maxValue) => Min(value / GetSteps(bits) * maxValue, maxValue);

    /// <summary>
    /// Signs are lost, because each component goes through an absolute value; the IntVector2
    /// methods keep them.
    /// </summary>
    public static UIntVector2 GetUIntVector2ForVector2(Vector2 value, float maxValue, int bits) =>
        new(GetUIntForFloat(value.X, maxValue, bits), GetUIntForFloat(value.Y, maxValue, bits));

    public static UIntVector2 GetUIntVector2ForNormalizedVector2(Vector2 value, int bits) =>
        new(GetUIntForNormalizedFloat(value.X, bits), GetUIntForNormalizedFloat(value.Y, bits));

    public static IntVector2 GetIntVector2ForVector2(Vector2 value, float maxValue, int bits) =>
        new(GetIntForFloat(value.X, maxValue, bits), GetIntForFloat(value.Y, maxValue, bits));

    public static IntVector2 GetIntVector2ForNormalizedVector2(Vector2 value, int bits) =>
        new(GetIntForNormalizedFloat(value.X, bits), GetIntForNormalizedFloat(value.Y, bits));

    /// <summary>
    /// Normalises first because the angle is taken from Y as a cosine, which holds only at length
    /// 1.
    /// </summary>
    public static uint GetUIntRotationForVector2(Vector2 value, int rotationBits) =>
        GetUIntRotationForNormalizedVector2(Maths.Normalize(value), rotationBits);

    public static uint GetUIntRotationForNormalizedVector2(Vector2 value, int rotationBits)
    {
        // Rounding can make a direction slightly longer than 1, where the arc cosine is undefined.
        float angle = MathF.Acos(Clamp(value.Y, -1, 1)) * degreesPerRadian;
        // The arc cosine of Y is the angle from up, but it covers only 0 to 180 and is the same
        // for left and right. A negative X mirrors it: (1, 0) gives 90, and (-1, 0) gives 360 - 90
        // = 270.
        return GetUIntForRotation(value.X < 0 ? rotationMaxValue - angle : angle, rotationBits);
    }

    public static void GetUIntRotationMagnitudeForVector2(
        Vector2 value,
        float maxMagnitudeValue,
        int rotationBits,
        int magnitudeBits,
        out uint rotation,
        out uint magnitude
    )
    {
        rotation = magnitude = 0;
        float length = GetLength(value);
        // A vector of almost no length has no usable direction, and dividing by 0 would give NaN,
        // so both outputs stay 0.
        if (Maths.Approximately(length, 0))
            return;
        rotation = GetUIntRotationForNormalizedVector2(value / length, rotationBits);
        // GetUIntForFloat does not clamp, so the length is limited here. The rotation is computed
        // from the full length, so a vector that is too long gets shorter but keeps its direction.
        magnitude = GetUIntForFloat(Min(length, maxMagnitudeValue), maxMagnitudeValue, magnitudeBits);
    }

    /// <summary>
    /// Does for separate steps what ReadDirection does for a stream, and so reverses
    /// GetUIntRotationMagnitudeForVector2 up to the rounding.
    /// </summary>
    public static Vector2 GetVector2ForRotation(
        uint rotation,
        uint magnitude,
        float maxMagnitudeValue,
        int rotationBits,
        int magnitudeBits
    ) => GetNormalizedVector2ForRotation(rotation, rotationBits) * GetFloatForUInt(magnitude, magnitudeBits, maxMagnitudeValue);

    public static Vector2 GetNormalizedVector2ForRotation(uint rotation, int rotationBits) =>
        GetDirection(GetFloatForUInt(rotation, rotationBits, rotationMaxValue));

    /// <summary>
    /// Sine goes to X and cosine to Y because angles count clockwise from up: 0 gives (0, 1), and
    /// 90 gives (1, 0) up to rounding.
    /// </summary>
    private static Vector2 GetDirection(float rotation)
    {
        (float sin, float cos) = MathF.SinCos(rotation * radiansPerDegree);
        return new Vector2(sin, cos);
    }

    private static float GetLength(Vector2 value) => MathF.Sqrt(value.X * value.X + value.Y * value.Y);

    /// <summary>
    /// The number of the highest step, 255 for 8 bits. The shift needs a long, because 1 &lt;&lt;
    /// 32 on an int is 1. As a float the result is exact up to 24 bits; with 25, 2^25 - 1 rounds to
    /// 2^25.
    /// </summary>
    private static float GetSteps(int bits) => (1L << bits) - 1;

    // Unlike the standard ones, these accept any maximum, and return the maximum for NaN.
    private static float Clamp(float value, float min, float max) =>
        value < min ? min
        : value > max ? max
        : value;

    /// <summary>
    /// With NaN on the left the comparison is false and right is returned, so callers pass the
    /// maximum on the right. Swapping the arguments would let NaN through.
    /// </summary>
    private static float Min(float left, float right) => left < right ? left : right;
}
