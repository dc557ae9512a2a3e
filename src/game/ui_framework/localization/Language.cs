namespace Game;

/// <summary>The texts of one language, in the order of the term keys.</summary>
public sealed class Language : Asset
{
    public LanguageCode language;

    /// <summary>Null or empty where the language lacks a term. No sheet holds them, so a saved sheet does not empty them.</summary>
    [NonSerialized]
    public string?[] terms = [];

    /// <summary>Takes the column of the language. A later spreadsheet overrides those before it, but not with empty cells.</summary>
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
