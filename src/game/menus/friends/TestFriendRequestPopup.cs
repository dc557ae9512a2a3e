using Game;
using UIDesigner;

namespace Social;

/// <summary>Asks the player about each friend request and each invite that was opened, one after the other.</summary>
public sealed class TestFriendRequestPopup : Component, ILocalizedObject
{
    public TweenVisibleBase tweenVisible = null!;
    public Text descriptionText = null!;

    /// <summary>With a place for the name.</summary>
    public LocalizedString requestString = new();

    // At most one of them is offered at the moment.
    private SocialUserFriend? _friend;
    private SocialUserLocal.ReceivedFriendInviteMessage? _invite;

    private static SocialUserLocal user => SocialUser.localUser;

    protected override void OnStart()
    {
        user.friends.onRefreshed += OfferNext;
        user.onReceivedFriendInvitesRefreshed += OfferNext;
        if (user.loggedIn)
            OfferNext();
        DeepLinkInvites.LookForLink();
    }

    protected override void OnFocusChange(bool focused)
    {
        if (focused)
            DeepLinkInvites.LookForLink();
    }

    protected override void OnRemove()
    {
        user.friends.onRefreshed -= OfferNext;
        user.onReceivedFriendInvitesRefreshed -= OfferNext;
    }

    // Called by buttons on the screen.

    public void Accept()
    {
        var (friend, invite) = Close();
        friend?.AcceptFriendRequest();
        if (invite != null)
            user.AcceptFriendInviteMessage(invite);
    }

    public void Decline()
    {
        var (friend, invite) = Close();
        if (friend != null)
            user.friends.offersRequests = false;
        friend?.DeclineFriendRequest();
        if (invite != null)
            user.DenyFriendInviteMessage(invite);
    }

    private void OfferNext()
    {
        if (tweenVisible.visible || _friend != null || _invite != null || EngramOpenMenu.openingEngrams || ChestOpenMenu.openingChest)
            return;
        _invite = user.receivedFriendInviteMessages.FirstOrDefault();
        if (_invite == null && user.friends.offersRequests)
            _friend = user.friends.friends.Find(static friend =>
                friend is { friendStatus: SocialUserFriendStatus.ReceievedRequest, answered: false }
            );
        if ((_invite?.friendName ?? _friend?.name) is not { } friendName)
            return;
        descriptionText.text = TextFormat.Apply(requestString, friendName);
        tweenVisible.Show();
    }

    /// <summary>The answer may already bring the next offer, so this one is forgotten first.</summary>
    private (SocialUserFriend? friend, SocialUserLocal.ReceivedFriendInviteMessage? invite) Close()
    {
        var offered = (_friend, _invite);
        _friend = null;
        _invite = null;
        tweenVisible.Hide();
        return offered;
    }
}
