/*
 * A row has no friend of its own: TestFriendsList hands it one through Show in every frame, and
 * the row keeps what it last showed so that text and pictures are set only when the compared
 * values differ. ShowEmpty resets that memory. Initialize must run before the first click, as it
 * stores the list that a click reports to.
 */
using System.Numerics;
using Game.UI;

namespace Social;

/// <summary>A row of <see cref="TestFriendsList"/>. A click selects its friend.</summary>
public sealed class TestFriendsListElement : Button
{
    public Text nameText = null!;
    public Image statusImage = null!;
    public Sprite? emptySprite;
    public ButtonSpriteConfiguration onlineButton = new();
    public ButtonSpriteConfiguration offlineButton = new();
    public ButtonSpriteConfiguration sentRequestButton = new();
    public ButtonSpriteConfiguration receivedRequestButton = new();
    public Sprite? inGameSprite;
    public Sprite? onlineSprite;
    public Sprite? offlineSprite;
    public Sprite? requestSentSprite;
    public Sprite? requestReceivedSprite;

    private TestFriendsList _list = null!;
    private SocialUserFriend? _friend;
    private Vector2 _defaultSize;

    // As last shown.
    private string? _name;
    private SocialUserFriendStatus _friendStatus;
    private SocialUserOnlineStatus _onlineStatus;

    public void Initialize(TestFriendsList list)
    {
        _list = list;
        _defaultSize = ((RectTransform)transform).sizeDelta;
        // Reads _friend at the time of the click, so one handler serves whichever friend the row
        // then holds. A second call of Initialize would add a second handler.
        onClicked += () => _list.selectedFriend = _friend;
    }

    public void Show(SocialUserFriend? friend, bool isSelected, bool selectionChanged)
    {
        _friend = friend;
        // A friend of Unknown status is shown as an empty row too, though he keeps his place in
        // the list.
        if (friend == null || friend.friendStatus == SocialUserFriendStatus.Unknown)
        {
            ShowEmpty(selectionChanged);
            return;
        }
        ShowName(friend.name);
        if (friend.friendStatus != _friendStatus || friend.onlineStatus != _onlineStatus)
            ShowStatus(friend);
        // The selected row cannot be clicked again.
        interactable = !isSelected;
    }

    private void ShowEmpty(bool selectionChanged)
    {
        nameText.sceneObject.SetActive(false);
        statusImage.sceneObject.SetActive(false);
        interactable = false;
        // The row is not interactable now, so the disabled sprite carries the empty look; the
        // other sprites stay as they were.
        spriteState = spriteState with { disabled = emptySprite };
        _name = null;
        // Show never passes an Unknown friend on to ShowStatus, so the next friend in this row is
        // bound to differ from this value and gets his status drawn.
        _friendStatus = SocialUserFriendStatus.Unknown;
        // The calls from OnUpdate pass false and leave the size alone; a new selection or a
        // rebuild restores the one that Initialize stored.
        if (selectionChanged)
            ((RectTransform)transform).sizeDelta = _defaultSize;
    }

    private void ShowName(string? friendName)
    {
        if (friendName == _name)
            return;
        _name = friendName;
        nameText.text = friendName ?? "";
        nameText.sceneObject.SetActive(true);
    }

    private void ShowStatus(SocialUserFriend friend)
    {
        _friendStatus = friend.friendStatus;
        _onlineStatus = friend.onlineStatus;
        bool isOnline = friend.onlineStatus == SocialUserOnlineStatus.Online;
        // Requests are matched first, so a friend with an open request gets the request's look
        // even while online. The gameId matters only for those online without one.
        var (look, picture) = friend.friendStatus switch
        {
            SocialUserFriendStatus.ReceievedRequest => (receivedRequestButton, requestReceivedSprite),
            SocialUserFriendStatus.SentRequest => (sentRequestButton, requestSentSprite),
            _ when isOnline => (onlineButton, string.IsNullOrEmpty(friend.gameId) ? onlineSprite : inGameSprite),
            _ => (offlineButton, offlineSprite),
        };
        look.ConfigureButton(this);
        statusImage.sprite = picture;
        statusImage.sceneObject.SetActive(true);
    }
}
