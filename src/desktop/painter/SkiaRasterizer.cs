using SkiaSharp;

namespace Desktop;

/// <summary>Rasterises with Skia into a shared buffer.</summary>
internal static class SkiaRasterizer
{
    private static byte[] _pixels = [];
    private static int _width;

    /// <summary>The pixels, in rows from the top, with premultiplied alpha and a transparent margin. Valid until the next call.</summary>
    public static unsafe ReadOnlySpan<byte> Paint(int width, int height, int margin, Action<SKCanvas> paint)
    {
        _width = width;
        if (_pixels.Length < width * height * 4)
            _pixels = new byte[width * height * 4];
        fixed (byte* data = _pixels)
        {
            using var surface = SKSurface.Create(
                new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul),
                (nint)data,
                width * 4
            );
            surface.Canvas.Clear();
            surface.Canvas.ClipRect(new(margin, margin, width - margin, height - margin));
            surface.Canvas.Translate(margin, margin);
            paint(surface.Canvas);
            surface.Canvas.Flush();
        }
        return _pixels;
    }

    /// <summary>Whether an area of the last image is transparent.</summary>
    public static bool IsClear(int left, int top, int right, int bottom)
    {
        for (int y = top; y < bottom; y++)
            if (_pixels.AsSpan((y * _width + left) * 4, (right - left) * 4).ContainsAnyExcept((byte)0))
                return false;
        return true;
    }
}
