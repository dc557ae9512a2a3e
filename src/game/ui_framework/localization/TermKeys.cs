namespace Game;

/// <summary>What everything with terms does with their keys.</summary>
public static class TermKeys
{
    /// <summary>The text in the player's language, or the one given when there is none.</summary>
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
