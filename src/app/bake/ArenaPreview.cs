using System.Numerics;
using System.Runtime.InteropServices;
using Engine;
using Game;
using SkiaSharp;

namespace App;

/// <summary>Saves a picture of a whole arena for its designer: the floors with the baked light, and the lines of the floor plan.</summary>
internal static class ArenaPreview
{
    private const int texelsPerPixel = 3;
    private const float sunHeight = 0.81f;
    private static readonly Color _cream = new Color32(246, 231, 200);

    public static void Save(LevelGeometry plan, ArenaRaster raster, Scenery scenery, Color32[] light, string path)
    {
        var battleLight = new SceneLight();
        using var picture = new SKBitmap(
            new SKImageInfo(raster.width / texelsPerPixel, raster.height / texelsPerPixel, SKColorType.Rgba8888, SKAlphaType.Opaque)
        );
        var pixels = MemoryMarshal.Cast<byte, Color32>(picture.GetPixelSpan());
        for (int i = 0; i < pixels.Length; i++)
        {
            int texel = (i / picture.Width * raster.width + i % picture.Width) * texelsPerPixel;
            pixels[i] = GetColor(plan, raster.sectors[texel], light[texel]) * GetLight(battleLight, light[texel]);
        }
        using var canvas = new SKCanvas(picture);
        canvas.Save();
        scenery.Draw(canvas, raster.area, raster.texelsPerUnit / (float)texelsPerPixel);
        canvas.Restore();
        DrawPlan(plan, raster, canvas);
        using var file = File.Create(path);
        picture.Encode(file, SKEncodedImageFormat.Png, 90);
    }

    private static Color GetColor(LevelGeometry plan, int sector, Color baked)
    {
        if (plan.GetSector(sector)?.sceneSector!.GetFloorMaterial() is not { } material)
            return Color.black;
        return Color.Lerp(material.color, material.colors.GetValueOrDefault("_Print", _cream), baked.a);
    }

    /// <summary>The same formula as in the shader for flat ground.</summary>
    private static Color GetLight(SceneLight light, Color baked)
    {
        float sun = baked.r * 1.25f * sunHeight;
        return new(
            light.sky.r * baked.g + light.sun.r * sun,
            light.sky.g * baked.g + light.sun.g * sun,
            light.sky.b * baked.g + light.sun.b * sun
        );
    }

    private static void DrawPlan(LevelGeometry plan, ArenaRaster raster, SKCanvas canvas)
    {
        EditorView.Clear();
        plan.Draw();
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke };
        foreach (var (from, to, color) in EditorView.lines)
        {
            paint.Color = new((byte)(color.r * 255), (byte)(color.g * 255), (byte)(color.b * 255), (byte)(color.a * 255));
            canvas.DrawLine(ToPixels(from), ToPixels(to), paint);
        }
        EditorView.Clear();

        SKPoint ToPixels(Vector3 place) =>
            new(
                (place.X - raster.area.x) * raster.texelsPerUnit / texelsPerPixel,
                (raster.area.yMax - place.Y) * raster.texelsPerUnit / texelsPerPixel
            );
    }
}
