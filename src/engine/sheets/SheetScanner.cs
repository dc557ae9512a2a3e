using System.Buffers;
using System.Globalization;
using System.Text;

namespace Engine;

/// <summary>The lexer of sheets: words, texts, numbers and line ends.</summary>
internal sealed class SheetScanner(string file, string text, SheetErrors errors)
{
    /// <summary>The characters that a text must escape.</summary>
    public const string escapes = "\n\t\r\"\\";

    /// <summary>The letters that stand for them after a backslash, in the same order.</summary>
    public const string escapeLetters = "ntr\"\\";

    // A double holds any number of so many digits exactly.
    private const int digitsOfDouble = 15;

    private static readonly SearchValues<char> _usualLetters = SearchValues.Create(
        "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_."
    );

    // A cache of recent words, because most occur many times: saves allocating their strings again.
    private readonly string?[] _lastWords = new string?[1024];
    private int _at;
    private int _lineStart;

    public int line { get; private set; } = 1;
    public SheetPlace place => new(file, line, _at - _lineStart + 1);

    public char current => _at < text.Length ? text[_at] : '\n';
    public bool atEnd => _at >= text.Length;
    public bool atLineEnd => current is '\n' or '\r' || atComment;

    private char next => _at + 1 < text.Length ? text[_at + 1] : '\n';
    private bool atComment => current == '/' && next == '/';

    /// <summary>Whether a word with an equals sign follows.</summary>
    public bool atField
    {
        get
        {
            int end = SkipLetters(_at);
            while (end < text.Length && IsOfWord(text[end]))
                end = SkipLetters(end + 1);
            return end > _at && end < text.Length && text[end] == '=';
        }
    }

    public static bool IsOfWord(char letter) => char.IsLetterOrDigit(letter) || letter is '_' or '.' or '/';

    public void Skip() => _at++;

    /// <summary>Returns how many there were.</summary>
    public int SkipBlanks()
    {
        int count = text.AsSpan(_at).IndexOfAnyExcept(' ');
        if (count < 0)
            count = text.Length - _at;
        _at += count;
        return count;
    }

    /// <summary>Within brackets commas, line breaks and comments are blanks.</summary>
    public void SkipSpace()
    {
        while (!atEnd)
            if (current == '\n')
                SkipLine();
            else if (current is ' ' or ',' or '\r' or '\t')
                _at++;
            else if (atComment)
                SkipToLineEnd();
            else
                return;
    }

    public void SkipToLineEnd()
    {
        int count = text.AsSpan(_at).IndexOf('\n');
        _at = count < 0 ? text.Length : _at + count;
    }

    public void SkipLine()
    {
        SkipToLineEnd();
        if (atEnd)
            return;
        _at++;
        line++;
        _lineStart = _at;
    }

    /// <summary>Moves back to an earlier place.</summary>
    public void Return(SheetPlace passed)
    {
        for (; line > passed.line; line--)
            _lineStart = text.LastIndexOf('\n', _lineStart - 2) + 1;
        _at = _lineStart + passed.column - 1;
    }

    /// <summary>A word, or anything in quotes. Empty after a mistake.</summary>
    public string ReadName(string wanted) => current == '"' ? ReadText() : ReadWord(wanted);

    public SheetValue ReadNumber()
    {
        var start = place;
        int from = _at;
        do _at = SkipLetters(_at + 1);
        while (current is '-' or '+' && text[_at - 1] is 'e' or 'E');
        var digits = text.AsSpan(from, _at - from);
        if (double.TryParse(digits, NumberStyles.Float, CultureInfo.InvariantCulture, out double number))
            return new(ValueKind.Number, start) { number = number, text = digits.Length > digitsOfDouble ? digits.ToString() : "" };
        Error($"'{digits}' is no number; a name that begins like one stands in quotes", start);
        return new(ValueKind.Broken, start);
    }

    public SheetValue ReadColor()
    {
        var start = place;
        int from = _at + 1;
        _at = SkipLetters(from);
        var digits = text.AsSpan(from, _at - from);
        if (digits.Length is 6 or 8 && uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint color))
            return new(ValueKind.Color, start) { number = digits.Length == 8 ? color : color << 8 | 0xff };
        Error($"a colour is #rrggbb or #rrggbbaa, not '#{digits}'", start);
        return new(ValueKind.Broken, start);
    }

    public void Error(string message) => Error(message, place);

    public void Error(string message, SheetPlace at) => errors.Add(at, message);

    /// <summary>Letters, digits, '_', '.' and '/', and [something] within.</summary>
    private string ReadWord(string wanted)
    {
        int start = _at,
            depth = 0;
        for (; ; _at++)
        {
            _at = SkipLetters(_at);
            if (IsOfWord(current) && !atComment)
                continue;
            if (current == '[' && _at > start)
                depth++;
            else if (current == ']' && depth > 0)
                depth--;
            else
                break;
        }
        if (_at > start)
            return Share(text.AsSpan(start, _at - start));
        Error(atLineEnd ? $"{wanted} is missing" : $"{wanted} expected, not '{current}'");
        return "";
    }

    private string Share(ReadOnlySpan<char> word)
    {
        ref var known = ref _lastWords[string.GetHashCode(word) & (_lastWords.Length - 1)];
        if (!word.SequenceEqual(known))
            known = word.ToString();
        return known!;
    }

    private string ReadText()
    {
        var start = place;
        int from = ++_at;
        bool escaped = false;
        for (; current != '"'; _at++)
        {
            if (current is '\n' or '\r')
            {
                Error("the closing quote is missing", start);
                return "";
            }
            if (current != '\\' || next is '\n' or '\r')
                continue;
            escaped = true;
            _at++;
        }
        var raw = text.AsSpan(from, _at++ - from);
        return escaped ? Unescape(raw, start) : raw.ToString();
    }

    private string Unescape(ReadOnlySpan<char> raw, SheetPlace start)
    {
        var meant = new StringBuilder(raw.Length);
        for (int i = 0; i < raw.Length; i++)
        {
            if (raw[i] != '\\')
            {
                meant.Append(raw[i]);
                continue;
            }
            int escape = escapeLetters.IndexOf(raw[++i]);
            if (escape < 0)
                Error($"'\\{raw[i]}' means nothing; there are \\n \\t \\r \\\" \\\\", start);
            else
                meant.Append(escapes[escape]);
        }
        return meant.ToString();
    }

    /// <summary>Past the usual letters of a word, many at a time.</summary>
    private int SkipLetters(int from)
    {
        int count = text.AsSpan(from).IndexOfAnyExcept(_usualLetters);
        return count < 0 ? text.Length : from + count;
    }
}
