using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Desktop;

/// <summary>One font file: its letters' places and their outlines.</summary>
internal sealed class Typeface
{
    private static int _count;

    private readonly SKFont _outlines;

    public readonly Font shapes;
    public readonly float unitsPerEm;

    /// <summary>Stands for letters that nobody can draw.</summary>
    public readonly ushort questionMark;

    /// <summary>Tells it from all others.</summary>
    public readonly int number;

    public Typeface(SKTypeface typeface)
    {
        using var data = typeface.OpenStream(out int index).ToHarfBuzzBlob(); // closes the stream when it needs it no longer
        using var face = new Face(data, index);
        unitsPerEm = face.UnitsPerEm;
        shapes = new(face);
        shapes.SetFunctionsOpenType();
        shapes.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        _outlines = new(typeface, unitsPerEm) { Hinting = SKFontHinting.None, LinearMetrics = true };
        questionMark = shapes.TryGetNominalGlyph('?', out uint glyph) ? (ushort)glyph : default;
        number = _count++;
    }

    public bool Has(System.Text.Rune letter) => shapes.TryGetNominalGlyph((uint)letter.Value, out _);

    /// <summary>In the font's own units, with y downwards; null for a blank.</summary>
    public SKPath? GetOutline(ushort glyph) => _outlines.GetGlyphPath(glyph);
}
