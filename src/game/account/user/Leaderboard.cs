using BackendPlatform.Client;
using BackendPlatform.ClientModels;
using Game;

namespace Social;

/// <summary>One row of a leaderboard.</summary>
/// <param name="position">From 0.</param>
public sealed record SocialUserLeaderboard(string name, string playerId, int position, int score);

/// <summary>A ranking of all players, as the menus show it. Matches have leaderboards of their own.</summary>
public sealed class Leaderboard
{
    /// <summary>All leaderboards were asked for and have answered. Those that failed keep their rows.</summary>
    public static event Action? onLeaderboardsRefreshed;

    public static List<Leaderboard> leaderboards { get; private set; } = [];

    public LeaderboardSettings settings { get; }

    /// <summary>When all scores begin anew, in UTC.</summary>
    public DateTime nextReset { get; private set; }
    public int users => usersList.Count;
    public List<SocialUserLeaderboard> usersList { get; } = [];

    /// <summary>Null if the index is out of range.</summary>
    public SocialUserLeaderboard? this[int index] => index >= 0 && index < usersList.Count ? usersList[index] : null;

    private static int _refreshCount; // answers that are still to come

    private Leaderboard(LeaderboardSettings settings) => this.settings = settings;

    public static void Initialize()
    {
        leaderboards = Resources.LoadAll<LeaderboardSettings>().ConvertAll(static settings => new Leaderboard(settings));
        if (SocialUser.localUser.loggedIn)
            RefreshLeaderboards();
        SocialUser.localUser.onLogInSuccess += RefreshLeaderboards;
    }

    /// <summary>Ignored while the last refresh is not complete.</summary>
    public static void RefreshLeaderboards()
    {
        if (_refreshCount > 0)
            return;
        _refreshCount = leaderboards.Count;
        foreach (var leaderboard in leaderboards)
        {
            var settings = leaderboard.settings;
            BackendClientAPI.GetLeaderboard(settings.leaderboardName, settings.startPosition, settings.maxCount, OnLeaderboardRefreshed);
        }
    }

    private static void OnLeaderboardRefreshed(GetPlayerLeaderboardResult result)
    {
        _refreshCount--;
        if (!result.error)
            leaderboards.Find(leaderboard => leaderboard.settings.leaderboardName == result.leaderboardName)?.Refresh(result);
        if (_refreshCount <= 0)
            Events.Raise(onLeaderboardsRefreshed);
    }

    private void Refresh(GetPlayerLeaderboardResult result)
    {
        nextReset = result.nextReset;
        usersList.Clear();
        foreach (var entry in result.players ?? [])
            usersList.Add(new(entry.displayName, entry.playerId, entry.position, entry.statValue));
    }
}
