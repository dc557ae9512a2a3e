/*
 * Checks the bit format shared by BitWriter and BitReader from both sides. The table _encodings
 * fixes single fields bit by bit, and a round trip then sends a long mixed sequence through writer
 * and reader, which must agree on order, widths and sign flags because the stream records none of
 * them. The remaining tests cover the ends of the buffer, terminators inside texts, the width
 * BitUtilities gives a value, and BitPacker.Shift on overlapping bits.
 */
using System.Numerics;

namespace Tests.Core;

/// <summary>The exact bits of each encoding, computed by hand.</summary>
public class BitStreamTests
{
    /// <summary>
    /// Bits fill from the lowest bit of the first byte upwards, so the expected bytes list the low
    /// part first. A signed field spends its lowest bit on the sign: -5 in 6 bits is 1, then 5 in
    /// five bits. Fractions become steps of 2^n - 1: -1.25 of 2 in 8 bits has 7 for the magnitude,
    /// 1.25 / 2 * 127 = 79.4, stored as 79. Directions turn clockwise from up, so left is 270 / 360
    /// * 511, about 383. Ł, U+0141, loses its high byte in 8 bits and becomes 65.
    /// </summary>
    private static readonly TestCaseData[] _encodings =
    [
        Case("a flag", 1, w => w.Write(true), 0b1),
        Case("low bits", 3, w => w.Write((byte)13, 3), 0b101),
        Case("a byte is never wider than 8", 8, w => w.Write((byte)200, 12), 200),
        Case("a whole number, low byte first", 32, w => w.Write(0x01020304), 4, 3, 2, 1),
        Case("a float", 32, w => w.Write(1f), 0, 0, 128, 63),
        Case("sign, then magnitude", 6, w => w.Write(-5, 6), 0b00101_1),
        Case("magnitude alone", 6, w => w.Write(-5, 6, writeSign: false), 5),
        Case("the plain value in full width", 32, w => w.Write(-5, 32), 251, 255, 255, 255),
        Case("lost high bits", 3, w => w.Write((short)13, 3, writeSign: false), 0b101),
        Case("half of 127 steps rounds to the even 64", 7, w => w.Write(0.5f, 1, 7, writeSign: false), 64),
        Case("0.3 of 255 steps rounds to the even 76", 8, w => w.Write(0.3f, 1, 8, writeSign: false), 76),
        Case("a negative fraction", 8, w => w.Write(-1.25f, 2, 8), 79 << 1 | 1),
        Case("a fraction beyond its maximum", 8, w => w.Write(1.7f, 1, 8, writeSign: false), 255),
        Case("a negative fraction without sign", 8, w => w.Write(-0.4f, 1, 8, writeSign: false), 0),
        Case("a fraction of 1", 8, w => w.Write(0.3f, 8), 76),
        Case("180 of 360 degrees in 511 steps", 9, w => w.WriteRotation(180, 9, writeSign: false), 0, 1),
        Case("a vector, x first", 16, w => w.Write(new Vector2(-2, 1.25f), 2, 8), 255, 79 << 1),
        Case("a direction: 256 of 511, then 38 of 127", 16, w => w.Write(new Vector2(0, -3), 10, 9, 7), 0, 38 << 1 | 1),
        Case("no direction", 16, w => w.Write(Vector2.Zero, 10, 9, 7), 0, 0),
        Case("an angle to the left: 383 of 511", 9, w => w.Write(new Vector2(-1, 0), 9), 127, 1),
        Case("an angle down, a trace too long", 9, w => w.Write(new Vector2(0, -1.0000001f), 9), 0, 1),
        Case("a text in 8 bits", 32, w => w.Write("AéŁ"), 65, 233, 65, 0),
        Case("a text in 16 bits", 48, w => w.Write("AŁ", unicode: true), 65, 0, 65, 1, 0, 0),
        Case("no text", 8, w => w.Write((string?)null), 0),
        Case("the first bits of an array", 11, w => w.Write([0xff, 0xff], 11), 255, 7),
    ];

    /// <summary>
    /// The order write, bits, bytes must match the parameters of AFieldHasExactlyTheseBits. The
    /// bytes have to cover the given number of bits, or the check there runs past their end.
    /// </summary>
    private static TestCaseData Case(string name, int bits, Action<BitWriter> write, params byte[] bytes) =>
        new TestCaseData(write, bits, bytes).SetArgDisplayNames(name);

    [TestCaseSource(nameof(_encodings))]
    public void AFieldHasExactlyTheseBits(Action<BitWriter> write, int bits, byte[] bytes)
    {
        foreach (int start in new[] { 0, 5 }) // aligned and unaligned; bits outside the field must stay as they were
        {
            var writer = new BitWriter(16);
            // With ones everywhere, a zero bit of the field shows up only if the writer really
            // clears it, and a cleared neighbour is noticed too.
            Array.Fill(writer.buffer, (byte)255);
            writer.bitIndex = start;
            write(writer);

            Assert.That(writer.bitIndex, Is.EqualTo(start + bits));
            for (int i = 0; i < 128; i++)
            {
                int inField = i - start;
                // The two range checks come first because bytes holds nothing for bits outside the
                // field; those must still be 1. Inside, bit 9 of the field is bit 1 of bytes[1].
                bool expected = inField < 0 || inField >= bits || (bytes[inField / 8] >> inField % 8 & 1) != 0;
                Assert.That((writer.buffer[i / 8] >> i % 8 & 1) != 0, Is.EqualTo(expected), $"bit {inField} of the field at {start}");
            }
        }
    }

    [Test]
    public void FieldsAreReadAsTheyWereWritten()
    {
        var writer = new BitWriter(128);
        for (int i = 0; i < 31; i++)
            writer.Write(true);
        writer.Write(31);
        // 31 flags and one int make 63 bits, which byteCount rounds up to 8 bytes. The long that
        // follows therefore starts at the last bit of a byte.
        Assert.That((writer.bitIndex, writer.byteCount), Is.EqualTo((63, 8)));
        writer.Write(long.MinValue + 1);
        writer.Write(-5, 6);
        writer.Write((short)-300, 10);
        writer.Write((sbyte)-128, 8);
        writer.Write(-5, 32);
        writer.Write(-1.25f, 2, 8);
        writer.Write(-12f, 10, 32);
        writer.WriteRotation(90, 9, writeSign: false);
        writer.Write(new Vector2(0, -3), 10, 9, 7);
        writer.Write(new Vector2(1, -2), 2, 12);
        writer.Write("Aé");
        writer.Write("Żółw", unicode: true);
        writer.Write(ulong.MaxValue - 1, 61);

        // The reads below repeat the order and widths of the writes; one wrong width would shift
        // the fields after it.
        var reader = new BitReader(writer.buffer) { length = writer.byteCount };
        for (int i = 0; i < 31; i++)
            Assert.That(reader.ReadBool());
        Assert.That(reader.ReadInt(), Is.EqualTo(31));
        Assert.That(reader.ReadLong(), Is.EqualTo(long.MinValue + 1));
        Assert.That(reader.ReadInt(6), Is.EqualTo(-5));
        Assert.That(reader.ReadShort(10), Is.EqualTo(-300));
        // Eight bits are the full width of an sbyte. Seven bits of magnitude beside a sign could
        // not hold 128.
        Assert.That(reader.ReadSByte(8), Is.EqualTo(-128));
        Assert.That(reader.ReadInt(32, readSign: false), Is.EqualTo(5));
        // The value comes back as the nearest step: 79 / 127 * 2 = 1.244094. Likewise 90 degrees
        // become step 128 of 511 below, which reads as 90.17613.
        Assert.That(reader.ReadFloat(2, 8), Is.EqualTo(-1.244094f).Within(1e-6f));
        // -12 lies beyond the maximum of 10, so its magnitude is cut to 10, and the sign is
        // dropped on request.
        Assert.That(reader.ReadFloat(10, 32, readSign: false), Is.EqualTo(10));
        Assert.That(reader.ReadRotation(9, readSign: false), Is.EqualTo(90.17613f).Within(1e-5f));
        Assert.That(Vector2.Distance(reader.ReadDirection(10, 9, 7), new Vector2(0, -3)), Is.LessThan(0.03f));
        Assert.That(Vector2.Distance(reader.ReadVector2(2, 12), new Vector2(1, -2)), Is.LessThan(0.001f));
        Assert.That(reader.ReadString(), Is.EqualTo("Aé"));
        Assert.That(reader.ReadString(unicode: true), Is.EqualTo("Żółw"));
        // The low 61 bits of 2^64 - 2 are kept, which gives 2^61 - 2.
        Assert.That(reader.ReadULong(61), Is.EqualTo((1ul << 61) - 2));
        Assert.That(reader.bitIndex, Is.EqualTo(writer.bitIndex));
    }

    [Test]
    public void ReadingPastTheEndThrows()
    {
        // The length of 3 ends the message inside the array. The bytes behind it look like the
        // rest of a text with its terminator, which a reader that ignores length would accept.
        var reader = new BitReader([1, 2, 3, 65, 65, 65, 65, 65, 65, 0]) { length = 3 };
        reader.ReadShort();
        Assert.That(() => reader.ReadShort(), Throws.InstanceOf<ArgumentOutOfRangeException>());
        // A failed read leaves the position alone: the second short needs 16 bits where 8 are
        // left, and byte 3 can still be read after the failed text.
        Assert.That(reader.bitIndex, Is.EqualTo(16));
        Assert.That(() => reader.ReadString(), Throws.InstanceOf<ArgumentOutOfRangeException>(), "its end came with an earlier message");
        Assert.That(reader.ReadByte(), Is.EqualTo(3));
        Assert.That(() => reader.ReadBool(), Throws.InstanceOf<ArgumentOutOfRangeException>());
    }

    [TestCase(4096), TestCase(8), TestCase(3)]
    public void AFullBufferTakesItsLastBitAndNoMore(int size)
    {
        // The size counts bytes and bitIndex counts bits, so this is the last bit of the buffer,
        // worth 128 in its byte.
        var writer = new BitWriter(size) { bitIndex = size * 8 - 1 };
        writer.Write(true);
        Assert.That(writer.buffer[^1], Is.EqualTo(128));
        // These are the first index past the end, one so large that adding to it overflows, and a
        // negative one.
        foreach (int index in new[] { size * 8, int.MaxValue, -1 })
        {
            writer.bitIndex = index;
            Assert.That(() => writer.Write(true), Throws.InstanceOf<ArgumentOutOfRangeException>());
            Assert.That(writer.bitIndex, Is.EqualTo(index));
        }
    }

    /// <summary>
    /// Ā is U+0100, so its low byte is 0. Written in 8 bits it would end the text early, whereas in
    /// 16 bits it is an ordinary character. The int behind the text shows that the writer stopped
    /// at the same terminator as the reader.
    /// </summary>
    [
        TestCase("Ann\0gate", false, "Ann"),
        TestCase("Ann\0gate", true, "Ann"),
        TestCase("AnnĀgate", false, "Ann"),
        TestCase("AnnĀ", true, "AnnĀ")
    ]
    public void ATextWithATerminatorInsideLeavesLaterFieldsReadable(string text, bool unicode, string arrives)
    {
        var writer = new BitWriter(64);
        writer.Write(text, unicode);
        writer.Write(1234);
        var reader = new BitReader(writer.buffer);
        Assert.That((reader.ReadString(unicode), reader.ReadInt()), Is.EqualTo((arrives, 1234)));
    }

    [
        TestCase(-5, 1),
        TestCase(0, 1),
        TestCase(1, 1),
        TestCase(2, 2),
        TestCase(3, 2),
        TestCase(255, 8),
        TestCase(256, 9),
        TestCase(4095, 12),
        TestCase(4096, 13)
    ]
    [TestCase((1 << 21) - 2, 21), TestCase((1 << 21) - 1, 22)]
    public void AFieldIsAsWideAsItsLargestValue(int value, int bits) => Assert.That(BitUtilities.GetBitsForValue(value), Is.EqualTo(bits));

    [Test]
    public void BitWidthsAreExactBelowTwoMillion()
    {
        // The limit is exclusive because 2^21 - 1 gets 22 bits, as the case above expects, while
        // the logarithm gives 21. Assert is called only on a mismatch, which keeps two million
        // rounds quick.
        for (int value = 1; value < (1 << 21) - 1; value++)
            if (BitUtilities.GetBitsForValue(value) != BitOperations.Log2((uint)value) + 1)
                Assert.Fail($"{value} gets {BitUtilities.GetBitsForValue(value)} bits");
    }

    [Test]
    public void ShiftedBitsMayOverlapTheirOldPlace()
    {
        // The four low bits 1011 move up by two, partly onto themselves, and the two lowest bits
        // keep their old value: 101100 | 11 = 101111.
        byte[] bytes = [0b00001011];
        BitPacker.Shift(bytes, 4, 2);
        Assert.That(bytes[0], Is.EqualTo(0b00101111));

        // The spare byte at the end takes the last of the 160 bits. Moving by 8 bits repeats the
        // first byte and puts 1 to 20 behind it.
        byte[] many = [.. Enumerable.Range(1, 20).Select(i => (byte)i), 0];
        BitPacker.Shift(many, 160, 8);
        Assert.That(many, Is.EqualTo(Enumerable.Range(1, 20).Prepend(1)));
    }
}
