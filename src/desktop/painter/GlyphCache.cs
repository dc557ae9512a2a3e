using SkiaSharp;

namespace Desktop;

/// <summary>A glyph in the atlas, and the offset of its bitmap from the glyph's origin, in pixels with y up.</summary>
internal readonly record struct CachedGlyph(AtlasPlace place, int left, int top);

/// <summary>Cache of rasterised glyphs in the atlas, for each size, outline width and sub-pixel offset.</summary>
internal sealed class GlyphCache(Atlas atlas)
{
    /// <summary>Sub-pixel positions for each pixel.</summary>
    public const int steps = 4;

    /// <summary>The largest font size that is rasterised, in pixels. Larger text is scaled up.</summary>
    public const float largestSize = 600;

    private const float partsOfPixel = 8;

    /// <summary>Glyphs below this size, in pixels, are emboldened, because anti-aliasing makes their thin stems look pale.</summary>
    private const float emboldenedBelow = 24;

    /// <summary>The most that small glyphs are emboldened on each side, in pixels.</summary>
    private const float mostEmboldened = 0.12f;

    private readonly record struct Look(int face, ushort glyph, short size, short outline, byte step);

    private readonly Dictionary<Look, CachedGlyph> _painted = [];
    private int _generation;

    /// <param name="step">The sub-pixel offset, from 0 to <see cref="steps"/> - 1.</param>
    public CachedGlyph Get(in Glyph glyph, float size, float outline, int step)
    {
        ForgetInvalid();
        var look = new Look(
            glyph.face.number,
            glyph.id,
            (short)MathF.Round(size * partsOfPixel),
            (short)MathF.Round(outline * partsOfPixel),
            (byte)step
        );
        return _painted.TryGetValue(look, out var known) ? known : Paint(glyph.face, look);
    }

    private CachedGlyph Paint(Typeface face, Look look)
    {
        using var path = face.GetOutline(look.glyph);
        var picture = default(CachedGlyph);
        if (path is { IsEmpty: false })
        {
            float scale = look.size / partsOfPixel / face.unitsPerEm,
                outline = look.outline / partsOfPixel,
                shift = (float)look.step / steps;
            float size = look.size / partsOfPixel,
                thickness = outline + mostEmboldened * Math.Clamp((emboldenedBelow - size) / (emboldenedBelow - 12), 0, 1);
            var bounds = path.TightBounds;
            int left = (int)MathF.Floor(bounds.Left * scale + shift - thickness),
                right = (int)MathF.Ceiling(bounds.Right * scale + shift + thickness);
            int top = (int)MathF.Floor(bounds.Top * scale - thickness),
                bottom = (int)MathF.Ceiling(bounds.Bottom * scale + thickness);
            var place = atlas.Add(
                right - left,
                bottom - top,
                canvas =>
                {
                    canvas.Translate(shift - left, -top);
                    canvas.Scale(scale);
                    using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
                    if (thickness > 0)
                    {
                        paint.Style = SKPaintStyle.StrokeAndFill;
                        paint.StrokeWidth = 2 * thickness / scale;
                        paint.StrokeJoin = SKStrokeJoin.Round;
                    }
                    canvas.DrawPath(path, paint);
                }
            );
            picture = new(place, left, -top);
        }
        ForgetInvalid();
        return _painted[look] = picture;
    }

    private void ForgetInvalid()
    {
        if (_generation == atlas.generation)
            return;
        _painted.Clear();
        _generation = atlas.generation;
    }
}
