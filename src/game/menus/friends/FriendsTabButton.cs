using Game.Matchmaking;
using Social;

namespace Game;

/// <summary>Opens the page of friends, and then asks what they do: the backend tells nothing by itself.</summary>
public sealed class FriendsTabButton : MenuTabButton
{
    public override void OnTabSelected(MenuTab selectedTab)
    {
        base.OnTabSelected(selectedTab);
        if (!selected || !SocialUser.localUser.loggedIn)
            return;
        SocialUser.localUser.RefreshFriendsList();
        Matchmaker.RefreshAllRegions();
    }
}
