using System.IO.Compression;
using System.Runtime.InteropServices;
using Image = Raylib_cs.Image;

namespace Desktop;

/// <summary>A compressed picture in a format of our own: smaller than a PNG, and read in a fraction of the time.</summary>
public static unsafe class StoredPicture
{
    public const string extension = ".pixels";

    private const int longestSide = 16384; // of a texture on common graphics cards

    /// <param name="pixels">In rows from the top.</param>
    public static void Write(string path, ReadOnlySpan<Color32> pixels, int width)
    {
        using var stream = new BrotliStream(File.Create(path), CompressionLevel.Optimal);
        stream.Write(MemoryMarshal.AsBytes<int>([width, pixels.Length / width]));
        stream.Write(MemoryMarshal.AsBytes(pixels));
    }

    /// <summary>Throws for a damaged file, as the streams do.</summary>
    public static Image Read(string path)
    {
        using var stream = new BrotliStream(File.OpenRead(path), CompressionMode.Decompress);
        Span<int> size = stackalloc int[2];
        stream.ReadExactly(MemoryMarshal.AsBytes(size));
        if (size[0] is < 1 or > longestSide || size[1] is < 1 or > longestSide)
            throw new IOException($"Damaged Size Of A Picture: {size[0]}, {size[1]}");
        int length = size[0] * size[1] * sizeof(Color32);
        var pixels = Raylib.MemAlloc((uint)length);
        try
        {
            stream.ReadExactly(new Span<byte>(pixels, length));
        }
        catch
        {
            Raylib.MemFree(pixels);
            throw;
        }
        return GpuTexture.DescribeImage(pixels, size[0], size[1]);
    }
}
