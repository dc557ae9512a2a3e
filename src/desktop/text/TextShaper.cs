using System.Text;

namespace Desktop;

/// <summary>A glyph and its position in the line, in ems.</summary>
internal readonly record struct Glyph(Typeface face, ushort id, float x, float y);

/// <summary>Text shaping with HarfBuzz: turns characters into positioned glyphs, with kerning, ligatures and marks.</summary>
internal static class TextShaper
{
    private static readonly HarfBuzzSharp.Buffer _buffer = new();

    /// <summary>Appends the glyphs to <paramref name="into"/>, if given, and returns their width in ems.</summary>
    public static float Shape(ReadOnlySpan<char> letters, in TextStyle style, List<Glyph>? into = null)
    {
        var preferred = Typefaces.Get(style);
        float width = 0;
        while (letters.Length > 0)
        {
            int length = FindSameFace(letters, preferred, out var face);
            width += Shape(letters[..length], face, width, into);
            letters = letters[length..];
        }
        return width;
    }

    /// <summary>The length of the first run of characters that one font can draw.</summary>
    private static int FindSameFace(ReadOnlySpan<char> letters, Typeface preferred, out Typeface face)
    {
        Rune.DecodeFromUtf16(letters, out var rune, out int length);
        face = Typefaces.GetFor(rune, preferred);
        while (length < letters.Length)
        {
            Rune.DecodeFromUtf16(letters[length..], out rune, out int next);
            if (Typefaces.GetFor(rune, preferred) != face)
                break;
            length += next;
        }
        return length;
    }

    private static float Shape(ReadOnlySpan<char> letters, Typeface face, float start, List<Glyph>? into)
    {
        _buffer.ClearContents();
        _buffer.AddUtf16(letters);
        _buffer.GuessSegmentProperties();
        face.shapes.Shape(_buffer);
        var infos = _buffer.GetGlyphInfoSpan();
        var places = _buffer.GetGlyphPositionSpan();
        float width = 0;
        for (int i = 0; i < places.Length; i++)
        {
            ushort id = infos[i].Codepoint == 0 ? face.questionMark : (ushort)infos[i].Codepoint;
            into?.Add(new(face, id, start + (width + places[i].XOffset) / face.unitsPerEm, places[i].YOffset / face.unitsPerEm));
            width += places[i].XAdvance;
        }
        return width / face.unitsPerEm;
    }
}

/// <summary>Measures text, with or without a window.</summary>
public sealed class FontMetrics : ITextMetrics
{
    public float GetWidth(ReadOnlySpan<char> letters, TextStyle style) => TextShaper.Shape(letters, style) * style.size;
}
