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

    /// <summary>A button of the menu below. While a window covers it, the question waits, or it would take the answer to another one.</summary>
    public Button? menuButton;

    // At most one of them is offered at the moment.
    private SocialUserFriend? _friend;
    private SocialUserLocal.ReceivedFriendInviteMessage? _invite;

    /// <summary>Somebody may have asked since the last offer.</summary>
    private bool _isDue;

    private static SocialUserLocal user => SocialUser.localUser;

    protected override void OnStart()
    {
        user.friends.onRefreshed += OnRequestsRefreshed;
        user.onReceivedFriendInvitesRefreshed += OnRequestsRefreshed;
        if (user.loggedIn)
            OnRequestsRefreshed();
        DeepLinkInvites.LookForLink();
    }

    protected override void OnUpdate()
    {
        if (!_isDue || (menuButton != null && !menuButton.isInReach))
            return;
        _isDue = false;
        OfferNext();
    }

    protected override void OnFocusChange(bool focused)
    {
        if (focused)
            DeepLinkInvites.LookForLink();
    }

    protected override void OnRemove()
    {
        user.friends.onRefreshed -= OnRequestsRefreshed;
        user.onReceivedFriendInvitesRefreshed -= OnRequestsRefreshed;
    }

    // Called by buttons on the screen.

    public void Accept()
    {
        var (friend, invite) = Close();
        friend?.AcceptFriendRequest();
        if (invite != null)
            user.AcceptFriendInviteMessage(invite);
    }

    /// <summary>Strangers can send one request after the other, so those that wait already are left to the friends page.</summary>
    public void Decline()
    {
        var (friend, invite) = Close();
        if (friend != null)
            foreach (var other in user.friends.friends)
                other.dismissed = true;
        friend?.DeclineFriendRequest();
        if (invite != null)
            user.DenyFriendInviteMessage(invite);
    }

    private void OnRequestsRefreshed() => _isDue = !tweenVisible.visible && _friend == null && _invite == null;

    private void OfferNext()
    {
        _invite = user.receivedFriendInviteMessages.FirstOrDefault();
        if (_invite == null)
            _friend = user.friends.friends.Find(static friend =>
                friend is { friendStatus: SocialUserFriendStatus.ReceievedRequest, dismissed: false }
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
