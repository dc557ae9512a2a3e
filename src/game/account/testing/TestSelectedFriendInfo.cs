/*
 * Fills a panel with the friend selected in a TestFriendsList. The selection event only stores the
 * friend and writes the name; OnUpdate then polls that friend and rewrites the online text and the
 * friendship displays when a value differs from the one last shown. Unfriending, accepting and
 * declining are passed on to the stored friend and do nothing while there is none.
 */
namespace Social;

/// <summary>The friend who is selected in a list, and what can be done with the friendship.</summary>
public sealed class TestSelectedFriendInfo : Component
{
    public TestFriendsList friendsList = null!;
    public Text nameText = null!;
    public Text onlineStatusText = null!;

    /// <summary>Shown while the friend plays. It does nothing yet.</summary>
    public SceneObject joinButton = null!;
    public SceneObject friendsDisplay = null!;
    public SceneObject sentRequestDisplay = null!;
    public SceneObject receivedRequestDisplay = null!;

    private SocialUserFriend? _friend;
    private SocialUserFriendStatus? _friendStatus; // as last shown
    private SocialUserOnlineStatus? _onlineStatus;

    protected override void OnCreate()
    {
        friendsList.onSelectedFriendChanged += Show;
        // Hides the panel until the list reports a selection.
        Show(null);
    }

    protected override void OnRemove() => friendsList.onSelectedFriendChanged -= Show;

    protected override void OnUpdate()
    {
        if (_friend == null)
            return;
        if (_friend.onlineStatus != _onlineStatus)
            onlineStatusText.text = _friend.onlineStatus.ToString();
        if (_friend.friendStatus != _friendStatus)
            ShowFriendStatus(_friend.friendStatus);
        _onlineStatus = _friend.onlineStatus;
        _friendStatus = _friend.friendStatus;
        joinButton.SetActive(!string.IsNullOrEmpty(_friend.gameId));
    }

    // Called by buttons on the screen.

    public void Unfriend() => _friend?.Unfriend();

    public void AcceptFriendRequest() => _friend?.AcceptFriendRequest();

    public void DeclineFriendRequest() => _friend?.DeclineFriendRequest();

    public void Join() { }

    private void Show(SocialUserFriend? friend)
    {
        _friend = friend;
        // Null differs from every status, so the next OnUpdate writes both for the new friend,
        // even Offline, which is the enum's zero value.
        _friendStatus = null;
        _onlineStatus = null;
        sceneObject.SetActive(friend != null);
        nameText.text = friend?.name ?? "";
    }

    private void ShowFriendStatus(SocialUserFriendStatus status)
    {
        // At most one of the three is active; Unknown hides them all.
        friendsDisplay.SetActive(status == SocialUserFriendStatus.Friends);
        sentRequestDisplay.SetActive(status == SocialUserFriendStatus.SentRequest);
        receivedRequestDisplay.SetActive(status == SocialUserFriendStatus.ReceievedRequest);
    }
}
