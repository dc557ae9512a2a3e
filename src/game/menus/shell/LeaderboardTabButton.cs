using Social;

namespace Game;

/// <summary>Opens the page of leaderboards, which it loads anew each time.</summary>
public sealed class LeaderboardTabButton : MenuTabButton
{
    public override void OnTabSelected(MenuTab selectedTab)
    {
        base.OnTabSelected(selectedTab);
        if (selected)
            Leaderboard.RefreshLeaderboards();
    }
}
