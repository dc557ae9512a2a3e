using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

namespace Desktop;

/// <summary>One font: HarfBuzz shapes it, and Skia provides the outlines.</summary>
internal sealed class Typeface
{
    private static int _count;

    private readonly SKFont _outlines;

    public readonly Font shapes;
    public readonly float unitsPerEm;

    /// <summary>The glyph that replaces characters which no font has.</summary>
    public readonly ushort questionMark;

    /// <summary>A unique number, for cache keys.</summary>
    public readonly int number;

    public Typeface(SKTypeface typeface)
    {
        using var data = typeface.OpenStream(out int index).ToHarfBuzzBlob(); // disposes the stream itself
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

    /// <summary>The outline in font units, with y down; null for a blank.</summary>
    public SKPath? GetOutline(ushort glyph) => _outlines.GetGlyphPath(glyph);
}
