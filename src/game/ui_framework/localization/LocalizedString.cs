namespace Game;

/// <summary>
/// A text in the player's language. Sheets write the key of its term; only texts without words, such as "{0:n0}", may
/// stand there themselves.
/// </summary>
public sealed class LocalizedString : IAuthoredValue, ILocalizedObject
{
    public string key = "";

    /// <summary>Stands in where there is no term.</summary>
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

    /// <summary>For texts that may be missing: without a key there is nothing to log.</summary>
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
