using System.Globalization;

namespace Backend;

/// <summary>The names under which players are seen. No two players have the same one.</summary>
internal sealed class Names(Accounts accounts)
{
    private const int minLength = 3;
    private const int maxLength = 25;

    public Result<DisplayNameMessage> Change(Account account, DisplayNameMessage request)
    {
        var name = request.displayName;
        if (name.Length is < minLength or > maxLength)
            return Refusal.Because($"A name has {minLength} to {maxLength} characters.");
        if (name != name.Trim())
            return Refusal.Because("A name neither begins nor ends with a blank.");
        if (!name.EnumerateRunes().All(static letter => IsAllowed(letter)))
            return Refusal.Because("The name has a character that names cannot have.");
        if (!accounts.Rename(account, name))
            return Refusal.Because("Somebody else has this name.");
        return request;
    }

    /// <summary>Tags of rich text, and characters that nobody sees, would let one name pass for another.</summary>
    private static bool IsAllowed(System.Text.Rune letter) =>
        letter.Value is not ('<' or '>')
        && System.Text.Rune.GetUnicodeCategory(letter)
            is not (
                UnicodeCategory.Control
                or UnicodeCategory.Format
                or UnicodeCategory.LineSeparator
                or UnicodeCategory.ParagraphSeparator
            );
}
