using System.IO.Compression;
using System.Runtime.InteropServices;
using Image = Raylib_cs.Image;

namespace Desktop;

/// <summary>A compressed picture in a format of our own: smaller than a PNG, and read in a fraction of the time.</summary>
public static unsafe class StoredPicture
{
    public const string extension = ".pixels";

    /// <param name="pixels">In rows from the top.</param>
    public static void Write(string path, ReadOnlySpan<Color32> pixels, int width)
    {
        using var stream = new BrotliStream(File.Create(path), CompressionLevel.Optimal);
        stream.Write(MemoryMarshal.AsBytes<int>([width, pixels.Length / width]));
        stream.Write(MemoryMarshal.AsBytes(pixels));
    }

    public static Image Read(string path)
    {
        using var stream = new BrotliStream(File.OpenRead(path), CompressionMode.Decompress);
        Span<int> size = stackalloc int[2];
        stream.ReadExactly(MemoryMarshal.AsBytes(size));
        int length = size[0] * size[1] * sizeof(Color32);
        var pixels = Raylib.MemAlloc((uint)length);
        stream.ReadExactly(new Span<byte>(pixels, length));
        return GpuTexture.DescribeImage(pixels, size[0], size[1]);
    }
}
