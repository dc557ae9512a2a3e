using System.IO.Compression;
using System.Runtime.InteropServices;
using Desktop;
using Raylib_cs;

namespace Tests.DesktopWindow;

public sealed class StoredPictureTests
{
    [Test]
    public unsafe void APictureIsReadAsItWasWritten()
    {
        Color32[] pixels = [new(1, 2, 3, 4), new(5, 6, 7, 8), new(9, 10, 11, 12), new(255, 0, 255, 0), default, default];
        var path = Path.GetTempFileName();
        StoredPicture.Write(path, pixels, width: 3);
        var image = StoredPicture.Read(path);
        File.Delete(path);
        var read = new ReadOnlySpan<Color32>(image.Data, pixels.Length).ToArray();
        Assert.That((image.Width, image.Height), Is.EqualTo((3, 2)));
        Assert.That(read, Is.EqualTo(pixels));
        Raylib.UnloadImage(image);
    }

    [Test]
    public void ADamagedPictureIsEmpty()
    {
        var path = Path.Combine(TestContext.CurrentContext.WorkDirectory, "Damaged" + StoredPicture.extension);
        File.WriteAllBytes(path, [.. Enumerable.Repeat((byte)0xff, 100)]);
        Assert.That(GpuTexture.ReadFile(path).Width, Is.Zero);
        File.Delete(path);
    }

    [TestCase(-64, 64)]
    [TestCase(int.MaxValue, int.MaxValue)]
    [TestCase(64, 65)]
    public void APictureWithADamagedSizeIsEmpty(int width, int height)
    {
        var path = Path.Combine(TestContext.CurrentContext.WorkDirectory, "DamagedSize" + StoredPicture.extension);
        using (var stream = new BrotliStream(File.Create(path), CompressionLevel.Fastest))
            stream.Write(MemoryMarshal.AsBytes<int>([width, height, .. new int[64 * 64]]));
        Assert.That(GpuTexture.ReadFile(path).Width, Is.Zero);
        File.Delete(path);
    }
}
