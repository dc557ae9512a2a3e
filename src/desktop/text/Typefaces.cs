using System.Text;
using SkiaSharp;

namespace Desktop;

/// <summary>The fonts of the interface, with the system's fonts as fallback.</summary>
internal static class Typefaces
{
    private static readonly Typeface _sentence = Open("SemiCondensed-Bold");
    private static readonly Typeface _slantedSentence = Open("SemiCondensed-BoldItalic");
    private static readonly Typeface _label = Open("Condensed-ExtraBold");
    private static readonly Typeface _headline = Open("Condensed-ExtraBoldItalic");

    private static readonly Dictionary<Rune, Typeface> _strangers = [];
    private static readonly Dictionary<string, Typeface> _systemFaces = [];
    private static List<SKFont>? _listed;

    public static Typeface Get(in TextStyle style) =>
        style.bold
            ? style.slanted
                ? _headline
                : _label
            : style.slanted
                ? _slantedSentence
                : _sentence;

    /// <summary>A font with this character: the preferred one, another of ours or of the system. Without any, the preferred one.</summary>
    public static Typeface GetFor(Rune letter, Typeface preferred)
    {
        if (preferred.Has(letter))
            return preferred;
        if (_strangers.TryGetValue(letter, out var known))
            return known;
        return _strangers[letter] = FindInSystem(letter) ?? preferred;
    }

    private static Typeface? FindInSystem(Rune letter)
    {
        var found = SKFontManager.Default.MatchCharacter(letter.Value);
        if (found is null || !CanDraw(new(found), letter))
            found = ListFaces().Find(face => CanDraw(face, letter))?.Typeface;
        if (found is null)
            return null;
        var name = $"{found.FamilyName} {found.FontWeight} {found.FontSlant}";
        return _systemFaces.TryGetValue(name, out var known) ? known : _systemFaces[name] = new(found);
    }

    /// <summary>Colour fonts have bitmaps in place of outlines. Their emojis would leave a gap, and an invisible name.</summary>
    private static bool CanDraw(SKFont face, Rune letter)
    {
        if (!face.ContainsGlyph(letter.Value))
            return false;
        using var outline = face.GetGlyphPath(face.GetGlyph(letter.Value));
        return outline is not null;
    }

    /// <summary>All system fonts, for systems that cannot search by character. Those that look like ours come first.</summary>
    private static List<SKFont> ListFaces() =>
        _listed ??= [
            .. from family in SKFontManager.Default.FontFamilies
            orderby family.Contains("Mono"), !family.Contains("Sans")
            let face = SKFontManager.Default.MatchFamily(family, SKFontStyle.Bold)
            where face is not null
            select new SKFont(face),
        ];

    private static Typeface Open(string name) =>
        new(SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "fonts", $"OpenSans_{name}.ttf")));
}
