using SkiaSharp;

namespace Desktop;

/// <summary>A letter in the atlas, and where its picture lies from the point at which the letter begins, in pixels upwards.</summary>
internal readonly record struct CachedGlyph(AtlasPlace place, int left, int top);

/// <summary>Letters in the atlas, in each size, thickness of outline and quarter of a pixel in which they are shown.</summary>
internal sealed class GlyphCache(Atlas atlas)
{
    /// <summary>Parts of a pixel in which a letter may begin.</summary>
    public const int steps = 4;

    /// <summary>Pixels; still larger letters are stretched.</summary>
    public const float largestSize = 600;

    private const float partsOfPixel = 8;

    /// <summary>Small letters lose weight on the way to the screen, where a stem is hardly a pixel wide, so they get a little more of it.</summary>
    private const float darkenedBelow = 24;
    private const float mostDarkened = 0.12f;

    private readonly record struct Look(int face, ushort glyph, short size, short outline, byte step);

    private readonly Dictionary<Look, CachedGlyph> _painted = [];
    private int _generation;

    /// <param name="step">How far into its pixel the letter begins.</param>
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
                thickness = outline + mostDarkened * Math.Clamp((darkenedBelow - size) / (darkenedBelow - 12), 0, 1);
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
