namespace Game;

/// <summary>Looks up and logs the keys of localized texts.</summary>
public static class TermKeys
{
    /// <summary>The term for the key in the player's language, or the fallback when there is none.</summary>
    public static string Translate(string key, string fallback) =>
        key != "" && Localization.instance?[key] is { Length: > 0 } term ? term : fallback;

    public static void AddTermKey(EngineObject owner, IDictionary<string, string> terms, string key, string text)
    {
        if (key == "")
            Log.Warning("Empty key on object " + owner.name);
        else if (!terms.TryGetValue(key, out var known))
            terms.Add(key, text);
        else if (known != text)
            Log.Warning($"Duplicate key on object {owner.name}: {key}");
    }
}
