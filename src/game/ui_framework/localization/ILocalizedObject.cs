using System.Reflection;

namespace Game;

/// <summary>Something with texts that are translated.</summary>
public interface ILocalizedObject
{
    /// <summary>Adds the key of each of its terms, with its default text. Fields need no code of their own.</summary>
    void LogTerms(IDictionary<string, string> terms)
    {
        const BindingFlags ownFields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var type = GetType(); type != null; type = type.BaseType)
            foreach (var field in type.GetFields(ownFields))
                (field.GetValue(this) as LocalizedString)?.LogKey(terms);
    }
}
