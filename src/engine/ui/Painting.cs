using System.Numerics;

namespace Engine;

/// <summary>All that a window offers the interface. A place leads from the units of what is drawn to those of the canvas.</summary>
public interface IPainter
{
    /// <summary>
    /// A picture in a rectangle; without one the rectangle is plain. Fill counts for Horizontal, from the left, Vertical,
    /// from below, and Radial, clockwise from the top. Edges that are too wide for the rectangle together shrink with it.
    /// </summary>
    void DrawImage(Sprite? sprite, in Matrix4x4 place, Rect rect, ImageMode mode, float fill, Color color, Material? material);

    /// <summary>Letters, moved by a step. With an outline their shapes grow by so many units on every side, to lie under the letters themselves.</summary>
    void DrawText(TextRun run, in Matrix4x4 place, Vector2 step, float outline, Color color);

    void DrawMesh(
        ReadOnlySpan<Vector2> vertices,
        ReadOnlySpan<Color32> colors,
        ReadOnlySpan<int> triangles,
        in Matrix4x4 place,
        Color color
    );

    /// <summary>Until it is taken back, nothing is drawn outside the rectangle, nor outside those before it.</summary>
    void PushClip(in Matrix4x4 place, Rect rect);
    void PopClip();
}

/// <summary>Knows how wide letters are, also without a window.</summary>
public interface ITextMetrics
{
    float GetWidth(ReadOnlySpan<char> letters, TextStyle style);
}

/// <summary>Without a font file every letter is half an em wide.</summary>
public sealed class PlainTextMetrics : ITextMetrics
{
    public float GetWidth(ReadOnlySpan<char> letters, TextStyle style) => letters.Length * style.size / 2;
}

/// <summary>The face of letters: sentences are plain, labels bold, headlines bold and slanted.</summary>
public readonly record struct TextStyle(float size, bool bold, bool slanted);

/// <summary>Letters that stand together in one line, one face and one colour. A label keeps its runs as long as they last.</summary>
public sealed class TextRun
{
    public ReadOnlySpan<char> letters => _source.AsSpan(_from, _length);
    public TextStyle style { get; private set; }

    /// <summary>Where the base line of the first letter begins, in the label's own units.</summary>
    public Vector2 start { get; private set; }

    /// <summary>A colour of their own in place of the label's.</summary>
    public Color? color { get; private set; }

    /// <summary>Grows when letters or face change: until then a painter may keep what it made of them.</summary>
    public int version { get; private set; }

    /// <summary>The painter's own.</summary>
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
