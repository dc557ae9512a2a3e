using Game.Matchmaking;
using Social;

namespace Game;

/// <summary>
/// Opens the page of friends. What they do is asked anew each time, while the page is open, and when the menu opens: the backend tells nothing
/// by itself. Requests also arrive on other pages.
/// </summary>
public sealed class FriendsTabButton : MenuTabButton
{
    private const double refreshInterval = 10;

    private double _refreshedAt;

    protected override void OnStart() => Refresh();

    /// <summary>A player may wait here until an invited friend accepts or begins to play.</summary>
    protected override void OnUpdate()
    {
        base.OnUpdate();
        SocialUser.localUser.KeepFriendsCurrent();
        if (selected && Time.unscaledTime - _refreshedAt >= refreshInterval)
            Refresh();
    }

    public override void OnTabSelected(MenuTab selectedTab)
    {
        base.OnTabSelected(selectedTab);
        if (selected)
            Refresh();
    }

    private void Refresh()
    {
        _refreshedAt = Time.unscaledTime;
        if (!SocialUser.localUser.loggedIn)
            return;
        SocialUser.localUser.RefreshFriendsList();
        Matchmaker.RefreshAllRegions();
    }
}
