namespace Game;

/// <summary>An announcement in the menu.</summary>
public sealed class NewsSettings : Asset
{
    /// <summary>As 2026-01-31. The newest one is shown.</summary>
    public string date = "";

    /// <summary>Older games tell their players to update.</summary>
    public string currentVersion = "";
    public string title = "";
    public string message = "";

    /// <summary>The same in other languages, by name and code: title_DE, message_DE.</summary>
    public Dictionary<string, string> translations = [];
}
