using System.Buffers.Binary;
using Engine;

namespace App;

/// <summary>
/// Writes a picture as QOI. Raylib can do that too, but it opens the file itself, which fails on Windows when the path has letters
/// outside the system's code page.
/// </summary>
internal sealed class QoiWriter
{
    // The first bits of a chunk say how it stores a pixel. The place in the list of recent pixels has none.
    private const int smallDifference = 0x40;
    private const int difference = 0x80;
    private const int run = 0xC0;
    private const byte opaquePixel = 0xFE;
    private const byte pixel = 0xFF;

    private const int longestRun = 62;

    private readonly Stream _stream;
    private readonly Color32[] _recent = new Color32[64];
    private Color32 _last = new(0, 0, 0);
    private int _runLength;

    private QoiWriter(Stream stream) => _stream = stream;

    /// <param name="pixels">In rows from the top.</param>
    public static void Write(Stream stream, ReadOnlySpan<Color32> pixels, int width)
    {
        Span<byte> size = stackalloc byte[8];
        BinaryPrimitives.WriteInt32BigEndian(size, width);
        BinaryPrimitives.WriteInt32BigEndian(size[4..], pixels.Length / width);
        stream.Write("qoif"u8);
        stream.Write(size);
        stream.Write([4, 0]); // channels; colours as on a screen
        var writer = new QoiWriter(stream);
        foreach (var next in pixels)
            writer.Add(next);
        writer.EndRun();
        stream.Write([0, 0, 0, 0, 0, 0, 0, 1]);
    }

    private void Add(Color32 next)
    {
        if (next == _last)
        {
            if (++_runLength == longestRun)
                EndRun();
            return;
        }
        EndRun();
        int place = (next.r * 3 + next.g * 5 + next.b * 7 + next.a * 11) % _recent.Length;
        if (_recent[place] == next)
            _stream.WriteByte((byte)place);
        else if (next.a != _last.a)
            _stream.Write([pixel, next.r, next.g, next.b, next.a]);
        else
            AddDifference(next);
        _recent[place] = next;
        _last = next;
    }

    private void EndRun()
    {
        if (_runLength > 0)
            _stream.WriteByte((byte)(run | (_runLength - 1)));
        _runLength = 0;
    }

    /// <summary>Differences wrap around: from 255 to 1 it is 2.</summary>
    private void AddDifference(Color32 next)
    {
        int red = (sbyte)(next.r - _last.r);
        int green = (sbyte)(next.g - _last.g);
        int blue = (sbyte)(next.b - _last.b);
        int redToGreen = red - green;
        int blueToGreen = blue - green;
        if (Fits(red, 2) && Fits(green, 2) && Fits(blue, 2))
            _stream.WriteByte((byte)(smallDifference | ((red + 2) << 4) | ((green + 2) << 2) | (blue + 2)));
        else if (Fits(green, 32) && Fits(redToGreen, 8) && Fits(blueToGreen, 8))
            _stream.Write([(byte)(difference | (green + 32)), (byte)(((redToGreen + 8) << 4) | (blueToGreen + 8))]);
        else
            _stream.Write([opaquePixel, next.r, next.g, next.b]);
    }

    private static bool Fits(int value, int limit) => value >= -limit && value < limit;
}
