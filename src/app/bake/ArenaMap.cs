using System.Runtime.InteropServices;
using Engine;
using Game;
using SkiaSharp;

namespace App;

/// <summary>Draws the map that players see in a match: floors, blocks and trenches in flat colours, with their water and rocks.</summary>
internal static class ArenaMap
{
    private const int pixelsPerUnit = 6;
    private const float blockBrightness = 0.35f;
    private const float floorUniformity = 0.72f;
    private const float trenchDarkness = 0.85f;
    private static readonly Color _ink = new Color32(0x1b, 0x1f, 0x3b);
    private static readonly Color _floor = new Color32(0x2f, 0x55, 0x6b);

    public static void Save(LevelGeometry plan, ArenaRaster raster, Scenery scenery, string path)
    {
        int texels = raster.texelsPerUnit / pixelsPerUnit;
        Color[] colors = [.. plan.sectors.Select(GetColor)];
        using var picture = new SKBitmap(
            new SKImageInfo(raster.width / texels, raster.height / texels, SKColorType.Rgba8888, SKAlphaType.Opaque)
        );
        Span<Color32> pixels = MemoryMarshal.Cast<byte, Color32>(picture.GetPixelSpan());
        for (int i = 0; i < pixels.Length; i++)
            pixels[i] = GetMean(raster, colors, i % picture.Width * texels, i / picture.Width * texels, texels);
        using (var canvas = new SKCanvas(picture))
            scenery.Draw(canvas, raster.area, pixelsPerUnit);
        using FileStream file = File.Create(path);
        picture.Encode(file, SKEncodedImageFormat.Png, 100);
    }

    /// <summary>Blocks light, floors dim and nearly of one colour, trenches dark: so the outlines of the toys stand out.</summary>
    public static Color GetColor(Color own, int height) =>
        height switch
        {
            > 0 => Color.Lerp(own, Color.white, blockBrightness),
            0 => Color.Lerp(own, _floor, floorUniformity),
            _ => Color.Lerp(own, _ink, trenchDarkness),
        };

    private static Color GetColor(LevelSector sector) =>
        GetColor(sector.sceneSector!.GetFloorMaterial() is { } material ? material.color : _ink, sector.floorHeight);

    private static Color GetMean(ArenaRaster raster, Color[] colors, int left, int top, int size)
    {
        Color sum = Color.clear;
        for (int row = top; row < top + size; row++)
        for (int column = left; column < left + size; column++)
        {
            short sector = raster.sectors[row * raster.width + column];
            Color color = sector < 0 ? _ink : colors[sector];
            sum = new(sum.r + color.r, sum.g + color.g, sum.b + color.b);
        }
        float share = 1f / (size * size);
        return new(sum.r * share, sum.g * share, sum.b * share);
    }
}
