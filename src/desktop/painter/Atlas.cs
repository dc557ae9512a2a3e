using Raylib_cs;
using SkiaSharp;

namespace Desktop;

/// <summary>
/// The texture atlas of all glyphs and small sprites, so that a canvas needs few draw calls. When it is full it is cleared, and
/// what is still shown is drawn again.
/// </summary>
internal sealed unsafe class Atlas
{
    private const int firstSize = 2048;
    private const int largestSize = 8192;
    private const int framesOfGoodFit = 600;

    /// <summary>Transparent pixels around every entry, so that rotated edges can fade out.</summary>
    public const int margin = 1;

    private readonly PaintBatch _batch;
    private SkylinePacker _packer = null!;
    private int _fullAt = -framesOfGoodFit;

    public uint texture { get; private set; }
    public int size { get; private set; }

    /// <summary>Grows whenever the atlas is cleared, which makes all earlier places invalid.</summary>
    public int generation { get; private set; }

    /// <summary>The centre of a white pixel, for shapes without a texture.</summary>
    public Rect white { get; private set; }

    public Atlas(PaintBatch batch)
    {
        _batch = batch;
        Open(firstSize);
    }

    /// <summary>Allocates an entry and draws it. Width and height exclude the margin.</summary>
    public AtlasPlace Add(int width, int height, Action<SKCanvas> paint)
    {
        if (!TryFindRoom(width + 2 * margin, height + 2 * margin, out var place))
            place = BeginAnew(width, height);
        Paint(place, paint);
        return place;
    }

    public void Paint(in AtlasPlace place, Action<SKCanvas> paint)
    {
        int width = place.width + 2 * margin,
            height = place.height + 2 * margin;
        fixed (byte* data = SkiaRasterizer.Paint(width, height, margin, paint))
            Rlgl.UpdateTexture(texture, place.x - margin, place.y - margin, width, height, PixelFormat.UncompressedR8G8B8A8, data);
    }

    /// <summary>The texture coordinates of an entry.</summary>
    public Rect GetArea(in AtlasPlace place)
    {
        float pixel = 1f / size;
        return new(place.x * pixel, place.y * pixel, place.width * pixel, place.height * pixel);
    }

    private bool TryFindRoom(int width, int height, out AtlasPlace place)
    {
        place = default;
        if (!_packer.TryAdd(width, height, out int x, out int y))
            return false;
        place = new(x + margin, y + margin, width - 2 * margin, height - 2 * margin);
        return true;
    }

    private AtlasPlace BeginAnew(int width, int height)
    {
        _batch.Flush();
        bool tooSmall = Time.frame - _fullAt < framesOfGoodFit && size < largestSize;
        _fullAt = Time.frame;
        Rlgl.UnloadTexture(texture);
        Open(tooSmall ? size * 2 : size);
        if (!TryFindRoom(width + 2 * margin, height + 2 * margin, out var place))
            throw new ArgumentException($"Picture too large to be painted: {width} x {height}");
        return place;
    }

    private void Open(int newSize)
    {
        size = newSize;
        generation++;
        _packer = new(size);
        texture = Rlgl.LoadTexture(null, size, size, PixelFormat.UncompressedR8G8B8A8, 1);
        GpuTexture.SetSampling(GpuTexture.Describe(texture, size, size));
        var middle = GetArea(Add(1, 1, static canvas => canvas.Clear(SKColors.White))).center;
        white = new(middle.X, middle.Y, 0, 0);
    }
}

/// <summary>The position and size of an entry of the atlas, in pixels.</summary>
internal readonly record struct AtlasPlace(int x, int y, int width, int height);
