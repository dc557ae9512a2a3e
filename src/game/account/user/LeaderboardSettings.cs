namespace Game;

/// <summary>Which rows of a ranking the menus show.</summary>
public sealed class LeaderboardSettings : Asset, ILocalizedObject
{
    /// <summary>The name of the statistic in the backend.</summary>
    public string leaderboardName = "";
    public LocalizedString displayName = new();
    public int startPosition;
    public int maxCount;

    public void LogTerms(IDictionary<string, string> terms) => displayName.LogTerms(terms);
}
