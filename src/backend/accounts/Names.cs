using System.Globalization;
using ICU4N.Text;

namespace Backend;

/// <summary>The names under which players are seen. No two players have names that look alike.</summary>
internal sealed class Names(Accounts accounts)
{
    private const int minLength = 3;
    private const int maxLength = 25;

    /// <summary>The one blank that Unicode takes for a symbol.</summary>
    private const int brailleBlank = 0x2800;

    // Capitals of other alphabets, and the Latin ones that look the same
    private const string cyrillicAndGreek = "АВЕЅІЈКМНОРСТУХΑΒΕΖΗΙΚΜΝΟΡΤΥΧ";
    private const string latin = "ABESIJKMHOPCTYXABEZHIKMNOPTYX";

    public Result<DisplayNameMessage> Change(Account account, DisplayNameMessage request)
    {
        var name = request.displayName;
        // GetLook takes up to a second for a long text, so the length is checked first.
        if (name.Length is < minLength or > maxLength || GetLook(name) is not { Length: >= minLength } look)
            return Refusal.Because(string.Format(CultureInfo.InvariantCulture, PlayerMessages.nameLength, minLength, maxLength));
        if (name != name.Trim())
            return Refusal.Because(PlayerMessages.nameWithBlankAtItsEnd);
        if (!name.EnumerateRunes().All(static letter => IsAllowed(letter)))
            return Refusal.Because(PlayerMessages.nameWithBadCharacter);
        if (!accounts.Rename(account, name, look))
            return Refusal.Because(PlayerMessages.nameTaken);
        return request;
    }

    /// <summary>Equal for names that only differ in case, blanks, invisible characters, or variants of letters.</summary>
    public static string GetLook(string name)
    {
        var letters = Normalizer2.NFKCCaseFoldInstance.Normalize(name).ToUpperInvariant().ToCharArray();
        foreach (ref char letter in letters.AsSpan())
            if (cyrillicAndGreek.IndexOf(letter) is >= 0 and int place)
                letter = latin[place];
        return string.Join(' ', new string(letters).Split(' ', StringSplitOptions.RemoveEmptyEntries));
    }

    /// <summary>Tags of rich text, and characters that nobody sees, would let one name pass for another.</summary>
    private static bool IsAllowed(System.Text.Rune letter) =>
        letter.Value is not ('<' or '>' or brailleBlank)
        && System.Text.Rune.GetUnicodeCategory(letter)
            is not (
                UnicodeCategory.Control
                or UnicodeCategory.Format
                or UnicodeCategory.LineSeparator
                or UnicodeCategory.ParagraphSeparator
            );
}
