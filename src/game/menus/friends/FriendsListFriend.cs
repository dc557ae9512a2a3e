/*
 * Binds a recycled row to a friend and turns clicks on it into actions. Initialize must run before
 * Refresh, which asks the list who is selected. A click changes the list's selectedFriend, whose
 * setter refreshes the whole screen, and so the indicator moves from one row to another. The
 * derived classes add the actions that suit the state of the friend or request.
 */
using Social;

namespace Game.UI;

/// <summary>A friend, or somebody with an open request, on the friends screen.</summary>
public class FriendsListFriend : RecycleableBehaviour<FriendsListFriend>
{
    public Text nameText = null!;
    public SceneObject? selectedIndicator;

    public new RectTransform transform => (RectTransform)base.transform;
    public SocialUserFriend? friend { get; private set; }

    protected FriendsList list { get; private set; } = null!;

    public virtual void Initialize(FriendsList parent) => list = parent;

    public virtual void Refresh(SocialUserFriend shownFriend)
    {
        friend = shownFriend;
        nameText.text = shownFriend.name ?? "";
        selectedIndicator.OrNull()?.SetActive(ReferenceEquals(shownFriend, list.selectedFriend));
    }

    /// <summary>A second click takes the selection back.</summary>
    public void OnClicked() => list.selectedFriend = ReferenceEquals(friend, list.selectedFriend) ? null : friend;
}

public class FriendsListFriendOffline : FriendsListFriend
{
    public void OnUnFriendClicked()
    {
        // Only opens the question; the popup itself unfriends after a yes.
        if (friend != null)
            list.unfriendPopup.Show(friend);
    }
}

/// <summary>
/// Adds nothing of its own, but hands the unfriend action down to joinable rows.
/// </summary>
public class FriendsListFriendOnline : FriendsListFriendOffline;

public sealed class FriendsListFriendJoinable : FriendsListFriendOnline
{
    public void OnJoinClicked()
    {
        if (friend != null)
            MenuVariableUpdater.JoinFriendsGame(friend);
    }
}

public sealed class FriendsListFriendReceivedRequest : FriendsListFriend
{
    public void OnAcceptClicked() => friend?.AcceptFriendRequest();

    public void OnDeclineClicked() => friend?.DeclineFriendRequest();
}

public sealed class FriendsListFriendSentRequest : FriendsListFriend
{
    /// <summary>
    /// Takes back the request with the same call that ends a friendship, here without the popup.
    /// </summary>
    public void OnRevokeClicked() => friend?.Unfriend();
}
