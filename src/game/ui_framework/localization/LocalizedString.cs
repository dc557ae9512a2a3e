namespace Game;

/// <summary>
/// A text in the player's language. Sheets write the key of its term, or the text itself if it has no words, such as
/// "{0:n0}".
/// </summary>
public sealed class LocalizedString : IAuthoredValue, ILocalizedObject
{
    public string key = "";

    /// <summary>Used when there is no term for the key.</summary>
    public string defaultText = "";

    public string text => TermKeys.Translate(key, defaultText);

    public void LogTerms(IDictionary<string, string> terms)
    {
        if (string.IsNullOrEmpty(key))
            Log.Warning("Empty key on localized string: " + defaultText);
        else if (!terms.TryGetValue(key, out var known))
            terms.Add(key, defaultText);
        else if (known != defaultText)
            Log.Warning($"Duplicate key on object localized string: {key}: {defaultText}");
    }

    /// <summary>Like LogTerms, but for optional texts: without a key it logs nothing.</summary>
    public void LogKey(IDictionary<string, string> terms)
    {
        if (key != "")
            LogTerms(terms);
    }

    public bool Read(SheetValue value, SheetScope scope)
    {
        switch (value.kind)
        {
            case ValueKind.Word:
                key = value.text;
                return true;
            case ValueKind.Text when !HasWords(value.text):
                defaultText = value.text;
                return true;
            default:
                scope.Error(value, "the key of a term expected: words stand in the spreadsheet of all terms");
                return false;
        }
    }

    public void Write(SheetWriter writer)
    {
        if (key != "")
            writer.AppendName(key);
        else
            writer.AppendValue(defaultText, typeof(string));
    }

    /// <summary>Letters outside of braces are words.</summary>
    private static bool HasWords(string text)
    {
        int depth = 0;
        foreach (char letter in text)
        {
            if (letter == '{')
                depth++;
            else if (letter == '}')
                depth--;
            else if (depth == 0 && char.IsLetter(letter))
                return true;
        }
        return false;
    }
}
