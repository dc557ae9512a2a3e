using System.Numerics;
using System.Xml;
using Raylib_cs;
using SkiaSharp;
using Svg.Skia;

namespace Desktop;

/// <summary>
/// The picture in a new window while the game still reads its content, and the window's icon. Other threads paint them while the system
/// opens the window, so that it is never black.
/// </summary>
/// <param name="picture">A file that is shown as high as the window.</param>
/// <param name="icon">A drawing in SVG.</param>
public sealed class SplashScreen(string picture, string icon)
{
    private const int iconSize = 128;

    // Null for a file that is missing or damaged, which the content's own check reports.
    private readonly Task<Pixels?> _picture = Task.Run(() => File.Exists(picture) ? Decode(picture) : null);
    private readonly Task<Pixels?> _icon = Task.Run(() => File.Exists(icon) ? Draw(icon) : null);

    /// <summary>Pixels as OpenGL and the system take them, in rows from the top.</summary>
    private readonly record struct Pixels(byte[] data, int width, int height);

    internal unsafe void ShowPicture()
    {
        if (_picture.Result is not { } pixels)
            return;
        var (data, width, height) = pixels;
        Texture2D texture;
        fixed (byte* start = data)
            texture = GpuTexture.Describe(Rlgl.LoadTexture(start, width, height, PixelFormat.UncompressedR8G8B8A8, 1), width, height);
        GpuTexture.SetSampling(texture);
        var window = new Vector2(Raylib.GetScreenWidth(), Raylib.GetScreenHeight());
        var size = new Vector2(width, height) * window.Y / height;
        var corner = (window - size) / 2;
        Raylib.BeginDrawing();
        Raylib.DrawTexturePro(texture, new(0, 0, width, height), new(corner, size), default, 0, Raylib_cs.Color.White);
        Raylib.EndDrawing();
        Raylib.UnloadTexture(texture);
    }

    internal unsafe void ShowIcon()
    {
        if (_icon.Result is not { } pixels)
            return;
        var (data, width, height) = pixels;
        fixed (byte* start = data)
            Raylib.SetWindowIcon(GpuTexture.DescribeImage(start, width, height));
    }

    private static Pixels? Decode(string file)
    {
        using var image = SKImage.FromEncodedData(file);
        return image == null ? null : Read(image);
    }

    private static Pixels? Draw(string file)
    {
        using var svg = new SKSvg();
        using var drawing = Load(svg, file);
        if (drawing == null)
            return null;
        using var surface = SKSurface.Create(new SKImageInfo(iconSize, iconSize));
        surface.Canvas.Scale(iconSize / drawing.CullRect.Width);
        surface.Canvas.DrawPicture(drawing);
        using var image = surface.Snapshot();
        return Read(image);
    }

    private static SKPicture? Load(SKSvg svg, string file)
    {
        try
        {
            return svg.Load(file);
        }
        catch (XmlException)
        {
            return null;
        }
    }

    private static unsafe Pixels Read(SKImage image)
    {
        var data = new byte[image.Width * image.Height * 4];
        fixed (byte* start = data)
            image.ReadPixels(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)start);
        return new(data, image.Width, image.Height);
    }
}
