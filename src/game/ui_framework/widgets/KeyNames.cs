namespace Game.UI;

/// <summary>The names of keys, as they are shown to the player.</summary>
public static class KeyNames
{
    private const string termPrefix = "key_";

    /// <summary>Empty for no key.</summary>
    public static string GetName(Key key) =>
        key switch
        {
            Key.None => "",
            >= Key.Digit0 and <= Key.Digit9 => ((char)key).ToString(),
            >= Key.A and <= Key.Z => key.ToString(),
            _ => Localization.instance?[termPrefix + key] ?? key.ToString().ToUpperInvariant(),
        };
}
