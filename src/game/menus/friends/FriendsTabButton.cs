using Game.Matchmaking;
using Social;

namespace Game;

/// <summary>Opens the page of friends. What they do is asked anew each time, and when the menu opens: the backend tells nothing by itself.</summary>
public sealed class FriendsTabButton : MenuTabButton
{
    protected override void OnStart() => Refresh();

    public override void OnTabSelected(MenuTab selectedTab)
    {
        base.OnTabSelected(selectedTab);
        if (selected)
            Refresh();
    }

    private static void Refresh()
    {
        if (!SocialUser.localUser.loggedIn)
            return;
        SocialUser.localUser.RefreshFriendsList();
        Matchmaker.RefreshAllRegions();
    }
}
