using App;
using Raylib_cs;

namespace Tests;

public sealed class QoiWriterTests
{
    private const int width = 100;

    [Test]
    public unsafe void RaylibReadsTheSamePixelsThatWereWritten()
    {
        using var stream = new MemoryStream();
        QoiWriter.Write(stream, MakePixels(), width);
        var image = Raylib.LoadImageFromMemory(".qoi", stream.ToArray());
        var read = new ReadOnlySpan<Color32>(image.Data, image.Width * image.Height).ToArray();
        Raylib.UnloadImage(image);
        Assert.That(image.Width, Is.EqualTo(width));
        Assert.That(read, Is.EqualTo(MakePixels()));
    }

    /// <summary>Long runs, and differences of every size, also beyond 255 and in alpha.</summary>
    private static Color32[] MakePixels()
    {
        var random = new RandomGenerator(7);
        var pixels = new Color32[width * 60];
        int[] steps = [0, 1, 3, 12, 40, 255];
        for (int i = 1; i < pixels.Length; i++)
        {
            int step = steps[i / 1000];
            Color32 last = pixels[i - 1];
            pixels[i] = new(Change(last.r), Change(last.g), Change(last.b), i % 50 == 0 ? Change(last.a) : last.a);

            byte Change(byte part) => (byte)(part + random.Range(-step, step + 1));
        }
        return pixels;
    }
}
