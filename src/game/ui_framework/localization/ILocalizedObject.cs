namespace Game;

/// <summary>Something with texts that are translated.</summary>
public interface ILocalizedObject
{
    /// <summary>Adds the key of each of its terms, with its default text.</summary>
    void LogTerms(IDictionary<string, string> terms);
}
