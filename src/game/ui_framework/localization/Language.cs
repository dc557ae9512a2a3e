namespace Game;

/// <summary>The texts of one language, in the order of the term keys.</summary>
public sealed class Language : Asset
{
    public LanguageCode language;

    /// <summary>
    /// Null or empty where the language lacks a term. Not serialized, so that a hot reload of the sheet does not clear
    /// them.
    /// </summary>
    [NonSerialized]
    public string?[] terms = [];

    /// <summary>Reads the column of the language. A later spreadsheet overrides earlier ones, except with empty cells.</summary>
    public void PopulateTerms(LanguageCode code, IReadOnlyList<string> termKeys, IReadOnlyList<KeyedSpreadsheet> spreadsheets)
    {
        language = code;
        terms = new string?[termKeys.Count];
        var column = code.ToString();
        foreach (var spreadsheet in spreadsheets)
            for (int i = 0; i < termKeys.Count; i++)
                if (spreadsheet[termKeys[i], column] is { Length: > 0 } term)
                    terms[i] = term;
    }
}
