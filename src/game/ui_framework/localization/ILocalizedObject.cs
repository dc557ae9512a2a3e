namespace Game;

/// <summary>Something with texts that are translated.</summary>
public interface ILocalizedObject
{
    /// <summary>Adds the keys of its terms, each with the text that stands in for it.</summary>
    void LogTerms(IDictionary<string, string> terms);
}
