using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;

namespace Engine;

/// <summary>Line breaking: splits a label's text into lines and runs, cached until text, style or size change.</summary>
internal sealed class TextLayout
{
    private const float lineHeight = 1.3f;
    private const float capitalHeight = 0.714f;
    private const float tolerance = 0.01f; // so that text always fits a rectangle made to its own width
    private const string end = "…";

    /// <summary>The text between two tags of a rich text.</summary>
    private readonly record struct Piece(int from, int to, bool bold, Color? color);

    private readonly record struct Line(int from, int to, float width, bool cut);

    public ReadOnlySpan<TextRun> runs => CollectionsMarshal.AsSpan(_runs)[.._runCount];
    public Vector2 size { get; private set; }

    private readonly List<TextRun> _runs = [];
    private readonly List<Piece> _pieces = [];
    private readonly List<Line> _lines = [];
    private int _runCount;
    private string _letters = "";
    private float _fontSize;
    private bool _slanted;
    private bool _known;
    private Rect _rect;
    private float _left;

    public void Forget() => _known = false;

    public void Update(Text text, Rect rect)
    {
        if (_known && rect == _rect)
            return;
        _known = true;
        _rect = rect;
        _slanted = text.slanted;
        ReadPieces(text);
        Break(text, rect);
        PlaceRuns(text, rect);
    }

    public float GetCaret(int letter) => _left + Measure(0, Math.Clamp(letter, 0, _letters.Length));

    private void ReadPieces(Text text)
    {
        _pieces.Clear();
        if (text.rich && text.text.Contains('<'))
            ReadMarks(text.text, text.bold);
        else
        {
            _letters = text.text;
            _pieces.Add(new(0, _letters.Length, text.bold, null));
        }
        if (text.capitals)
            _letters = _letters.ToUpperInvariant();
    }

    /// <summary>Parses the tags b and color; anything else in angle brackets is plain text.</summary>
    private void ReadMarks(string source, bool labelBold)
    {
        var letters = new StringBuilder(source.Length);
        bool bold = labelBold;
        Color? color = null;
        int from = 0;
        for (int i = 0; i < source.Length; i++)
        {
            int close = source[i] == '<' ? source.IndexOf('>', i) : -1;
            if (close < 0 || !ReadMark(source.AsSpan(i + 1, close - i - 1), labelBold, out bool nextBold, out var nextColor))
            {
                letters.Append(source[i]);
                continue;
            }
            if (letters.Length > from)
                _pieces.Add(new(from, letters.Length, bold, color));
            from = letters.Length;
            bold = nextBold;
            color = nextColor;
            i = close;
        }
        _pieces.Add(new(from, letters.Length, bold, color));
        _letters = letters.ToString();

        bool ReadMark(ReadOnlySpan<char> mark, bool plain, out bool markBold, out Color? markColor)
        {
            markBold = bold;
            markColor = color;
            if (mark is "b")
                markBold = true;
            else if (mark is "/b")
                markBold = plain;
            else if (mark is "/color")
                markColor = null;
            else if (
                mark.StartsWith("color=#")
                && mark.Length == 13
                && uint.TryParse(mark[7..], NumberStyles.HexNumber, CultureInfo.InvariantCulture, out uint rgb)
            )
                markColor = new Color32((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb);
            else
                return false;
            return true;
        }
    }

    private void Break(Text text, Rect rect)
    {
        float smallest = text.smallestFontSize > 0 ? text.smallestFontSize : text.fontSize;
        for (_fontSize = text.fontSize; ; _fontSize = MathF.Max(smallest, _fontSize - 1))
        {
            BreakLines(text.wrap ? rect.width + tolerance : float.PositiveInfinity);
            bool fits = size.X <= rect.width + tolerance && (!text.wrap || size.Y <= rect.height + tolerance);
            if (fits || _fontSize <= smallest)
                break;
        }
        if (text.ellipsis)
            Shorten(rect, text.wrap ? Math.Max(1, (int)((rect.height + tolerance) / (lineHeight * _fontSize))) : _lines.Count);
    }

    private void BreakLines(float width)
    {
        _lines.Clear();
        for (int at = 0; at <= _letters.Length; )
        {
            int hardEnd = _letters.IndexOf('\n', at);
            if (hardEnd < 0)
                hardEnd = _letters.Length;
            while (at < hardEnd && Measure(at, hardEnd) > width)
            {
                int stop = FindBreak(at, hardEnd, width);
                AddLine(at, stop);
                for (at = stop; at < hardEnd && _letters[at] == ' '; )
                    at++;
            }
            if (at < hardEnd || hardEnd == 0 || _letters[hardEnd - 1] == '\n')
                AddLine(at, hardEnd);
            at = hardEnd + 1;
        }
        size = new(0, _lines.Count * lineHeight * _fontSize);
        foreach (var line in _lines)
            size = size with { X = MathF.Max(size.X, line.width) };
    }

    private void AddLine(int from, int to) => _lines.Add(new(from, to, Measure(from, to), false));

    /// <summary>The end of the last word that fits. A single word that is too long is broken.</summary>
    private int FindBreak(int from, int to, float width)
    {
        int found = -1;
        for (
            int space = _letters.IndexOf(' ', from + 1, to - from - 1);
            space >= 0 && Measure(from, space) <= width;
            space = _letters.IndexOf(' ', space + 1, to - space - 1)
        )
            found = space;
        return found > 0 ? found : FindLastFitting(from, to, width);
    }

    /// <summary>The end of the letters that fit: at least one, and never half a symbol.</summary>
    private int FindLastFitting(int from, int to, float width)
    {
        while (to > from + 1 && Measure(from, to) > width)
            to--;
        if (IsWithinPair(_letters, to))
            to += to > from + 1 ? -1 : 1;
        return to;
    }

    /// <summary>Between the two halves of a surrogate pair, which is one symbol.</summary>
    public static bool IsWithinPair(string letters, int index) =>
        index > 0 && index < letters.Length && char.IsSurrogatePair(letters[index - 1], letters[index]);

    private void Shorten(Rect rect, int lineCount)
    {
        bool dropped = _lines.Count > lineCount;
        if (dropped)
            _lines.RemoveRange(lineCount, _lines.Count - lineCount);
        float endWidth = Platform.textMetrics.GetWidth(end, StyleOf(_pieces[^1].bold));
        for (int i = 0; i < _lines.Count; i++)
        {
            var line = _lines[i];
            if (line.width <= rect.width + tolerance && !(dropped && i == _lines.Count - 1))
                continue;
            int to = FindLastFitting(line.from, line.to, rect.width - endWidth);
            while (to > line.from && _letters[to - 1] == ' ')
                to--;
            _lines[i] = new(line.from, to, Measure(line.from, to) + endWidth, true);
        }
    }

    private void PlaceRuns(Text text, Rect rect)
    {
        _runCount = 0;
        float height = lineHeight * _fontSize,
            capitals = capitalHeight * _fontSize;
        // The height between the centres of the first and the last line.
        float tall = (_lines.Count - 1) * height;
        float middle = text.anchor switch
        {
            TextAnchor.Top => rect.yMax - capitals / 2,
            TextAnchor.Bottom => rect.y + capitals / 2 + tall,
            _ => rect.center.Y + tall / 2,
        };
        for (int i = 0; i < _lines.Count; i++)
        {
            var line = _lines[i];
            float left = text.alignment switch
            {
                TextAlignment.Left => rect.x,
                TextAlignment.Right => rect.xMax - line.width,
                _ => rect.center.X - line.width / 2,
            };
            if (i == 0)
                _left = left;
            PlaceLine(line, new(left, middle - i * height - capitals / 2));
        }
    }

    private void PlaceLine(Line line, Vector2 at)
    {
        foreach (var piece in _pieces)
        {
            int from = Math.Max(line.from, piece.from),
                to = Math.Min(line.to, piece.to);
            if (from >= to)
                continue;
            NextRun().Set(_letters, from, to - from, StyleOf(piece.bold), at, piece.color);
            at.X += Measure(from, to);
        }
        if (line.cut)
            NextRun().Set(end, 0, end.Length, StyleOf(_pieces[^1].bold), at, null);
    }

    private TextRun NextRun()
    {
        if (_runCount == _runs.Count)
            _runs.Add(new());
        return _runs[_runCount++];
    }

    private float Measure(int from, int to)
    {
        float width = 0;
        foreach (var piece in _pieces)
        {
            int first = Math.Max(from, piece.from),
                last = Math.Min(to, piece.to);
            if (first < last)
                width += Platform.textMetrics.GetWidth(_letters.AsSpan(first, last - first), StyleOf(piece.bold));
        }
        return width;
    }

    private TextStyle StyleOf(bool bold) => new(_fontSize, bold, _slanted);
}
