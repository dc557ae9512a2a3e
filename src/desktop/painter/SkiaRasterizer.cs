using SkiaSharp;

namespace Desktop;

/// <summary>Paints with Skia into memory.</summary>
internal static class SkiaRasterizer
{
    private static byte[] _pixels = [];
    private static int _width;

    /// <summary>Rows from the top, colours darkened by their alpha, and a clear margin; they last until the next picture.</summary>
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

    /// <summary>Whether a part of the last picture was left clear.</summary>
    public static bool IsClear(int left, int top, int right, int bottom)
    {
        for (int y = top; y < bottom; y++)
            if (_pixels.AsSpan((y * _width + left) * 4, (right - left) * 4).ContainsAnyExcept((byte)0))
                return false;
        return true;
    }
}
