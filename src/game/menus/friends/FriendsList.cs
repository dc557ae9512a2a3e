using Social;

namespace Game.UI;

/// <summary>The screen of friends and friend requests, in a group for each category that has any.</summary>
public sealed class FriendsList : ScrollList<FriendsListFriendCategorySettings>, ILocalizedObject
{
    /// <summary>In the order in which they are shown.</summary>
    public List<FriendsListFriendCategorySettings> categorySettings = [];
    public FriendsListUnfriendPopup unfriendPopup = null!;

    /// <summary>How many friends stand below each other before the next column begins.</summary>
    public int rows = 6;

    /// <summary>Shown while there is nobody.</summary>
    public SceneObject? nobody;

    public SocialUserFriend? selectedFriend
    {
        get => _selectedFriend;
        set
        {
            _selectedFriend = value;
            Refresh();
        }
    }

    private static SocialUserLocal.FriendsList friends => SocialUser.localUser.friends;

    private SocialUserFriend? _selectedFriend;

    protected override void OnCreate()
    {
        base.OnCreate();
        items = categorySettings;
        friends.onRefreshed += Refresh;
    }

    protected override void OnRemove() => friends.onRefreshed -= Refresh;

    public override void Refresh()
    {
        foreach (var category in categorySettings)
            category.SampleFriends(friends);
        if (_selectedFriend != null && !friends.friends.Contains(_selectedFriend))
            _selectedFriend = null;
        foreach (var category in categorySettings)
            while (category.friendsRecycler!.lastActiveObject is { } element)
                Put(element, category);
        base.Refresh();
        int index = 0;
        for (var row = firstRow?.List?.Last; row is not null; row = row.Previous)
            row.Value.transform.siblingIndex = index++;
        nobody.OrNull()?.SetActive(index == 0);
    }

    public void ShareFriendInviteLink() => DeepLinkInvites.ShareFriendInviteLink();

    public void LogTerms(IDictionary<string, string> terms)
    {
        foreach (var category in categorySettings)
            TermKeys.AddTermKey(this, terms, category.GetLocalizationKey(), category.name);
    }

    protected override int GetTargetElementCount() => categorySettings.Count(ShouldCreateEntryForElement);

    protected override bool ShouldCreateEntryForElement(FriendsListFriendCategorySettings item) => item.friends.Count > 0;

    /// <summary>Takes an element out of its group, which may be reused for another category.</summary>
    private void Put(FriendsListFriend element, FriendsListFriendCategorySettings category)
    {
        element.transform.SetParent(transform, keepWorld: false);
        category.friendsRecycler!.DeactivateObject(element);
    }
}

/// <summary>Which friends belong to a category, and how they look.</summary>
public sealed class FriendsListFriendCategorySettings
{
    public SocialUserFriendStatus friendStatus;

    // Only friends are sorted by these two: whoever has asked is listed wherever he is.
    public SocialUserOnlineStatus onlineStatus;
    public bool joinable;

    /// <summary>The title, and with underscores in capitals the key of its term.</summary>
    public string name = "";
    public Color color = Color.white;
    public FriendsListFriend friendTemplate = null!;

    [NonSerialized]
    public readonly List<SocialUserFriend> friends = [];

    [NonSerialized]
    public BehaviourRecycler<FriendsListFriend>? friendsRecycler;

    public string localizedName => TermKeys.Translate(GetLocalizationKey(), name);

    public string GetLocalizationKey() => name.ToUpperInvariant().Replace(' ', '_');

    public void SampleFriends(SocialUserLocal.FriendsList friendsList)
    {
        friendsRecycler ??= new(friendTemplate);
        friends.Clear();
        foreach (var friend in friendsList.friends)
            if (Includes(friend))
                friends.Add(friend);
    }

    private bool Includes(SocialUserFriend friend) =>
        friend.friendStatus == friendStatus
        && (friendStatus != SocialUserFriendStatus.Friends || (friend.onlineStatus == onlineStatus && friend.joinable == joinable));
}
