using System.Numerics;

namespace Engine;

/// <summary>The drawing operations that a window provides for the UI. A place is the matrix from local to canvas units.</summary>
public interface IPainter
{
    /// <summary>Bends all that is drawn until it is null again.</summary>
    IMeshModifier? modifier { get; set; }

    /// <summary>
    /// Draws a sprite, or a plain rectangle without one. Fill is used by Horizontal (from the left), Vertical (from below) and
    /// Radial (clockwise from the top). Nine-slice borders that are too wide for the rectangle shrink.
    /// </summary>
    void DrawImage(Sprite? sprite, in Matrix4x4 place, Rect rect, ImageMode mode, float fill, Color color, Material? material);

    /// <summary>Draws text, offset by step. The outline thickens the letters on every side, to be drawn under the text itself.</summary>
    void DrawText(TextRun run, in Matrix4x4 place, Vector2 step, float outline, Color color);

    /// <summary>Clips all drawing to the rectangle until PopClip. Nested clips intersect.</summary>
    void PushClip(in Matrix4x4 place, Rect rect);
    void PopClip();
}

/// <summary>Measures the width of letters, also without a window.</summary>
public interface ITextMetrics
{
    float GetWidth(ReadOnlySpan<char> letters, TextStyle style);
}

/// <summary>The fallback without a font file: every letter is half an em wide.</summary>
public sealed class PlainTextMetrics : ITextMetrics
{
    public float GetWidth(ReadOnlySpan<char> letters, TextStyle style) => letters.Length * style.size / 2;
}

/// <summary>Font size and style: sentences are regular, labels bold, headlines bold italic.</summary>
public readonly record struct TextStyle(float size, bool bold, bool slanted);

/// <summary>A piece of text in one line, style and colour. Runs are reused when the text changes.</summary>
public sealed class TextRun
{
    public ReadOnlySpan<char> letters => _source.AsSpan(_from, _length);
    public TextStyle style { get; private set; }

    /// <summary>The start of the baseline, in the label's local units.</summary>
    public Vector2 start { get; private set; }

    /// <summary>Overrides the label's colour.</summary>
    public Color? color { get; private set; }

    /// <summary>Counts changes of text and style, so that a painter can cache its glyphs.</summary>
    public int version { get; private set; }

    /// <summary>The painter's cache.</summary>
    public object? painted { get; set; }

    private string _source = "";
    private int _from;
    private int _length;

    internal void Set(string source, int from, int length, TextStyle face, Vector2 place, Color? ownColor)
    {
        if (face != style || !letters.SequenceEqual(source.AsSpan(from, length)))
            version++;
        _source = source;
        _from = from;
        _length = length;
        style = face;
        start = place;
        color = ownColor;
    }
}
