/*
 * Keeps a sorted copy of the local user's friends and shows the start of it in a fixed set of
 * rows. Rebuild refills the copy when the friends raise onRefreshed; between those, OnUpdate
 * restores the order if it no longer holds and passes the friends to the rows again. The selection
 * is an index into the copy, so whatever reorders the copy must look the selected friend up again.
 * Rows report a click by setting selectedFriend.
 */
using Game.UI;

namespace Social;

/// <summary>Lists the first ten friends: open requests first, then those who play.</summary>
public sealed class TestFriendsList : Component, IComparer<SocialUserFriend>
{
    private const int rowCount = 10;
    private const int none = -1;

    public event Action<SocialUserFriend?>? onSelectedFriendChanged;

    public TestFriendsListElement elementTemplate = null!;
    public RectTransform listArea = null!;

    private readonly List<SocialUserFriend> _friends = [];
    private TestFriendsListElement[] _rows = [];
    private int _selectedIndex = none;

    /// <summary>Null for nobody. Ignores friends who are not in the list.</summary>
    public SocialUserFriend? selectedFriend
    {
        get => _selectedIndex >= 0 ? _friends[_selectedIndex] : null;
        set
        {
            int index = value == null ? none : _friends.IndexOf(value);
            // A friend who is not found also gives -1, so only the test of value tells that case
            // from clearing the selection. Selecting the same friend again raises no event.
            if (index == _selectedIndex || (value != null && index < 0))
                return;
            _selectedIndex = index;
            RefreshRows(selectionChanged: true);
            Events.Raise(onSelectedFriendChanged, selectedFriend);
        }
    }

    protected override void OnCreate()
    {
        _rows = LayoutHelper.LayoutElementsInParentVertical(elementTemplate, listArea, rowCount, useAnchoredPosition: true);
        foreach (var row in _rows)
            row.Initialize(this);
        // The rows come first because Rebuild draws into them. A user who is already logged in
        // gets the list at once, without waiting for the next refresh.
        SocialUser.localUser.friends.onRefreshed += Rebuild;
        if (SocialUser.localUser.loggedIn)
            Rebuild();
    }

    protected override void OnRemove() => SocialUser.localUser.friends.onRefreshed -= Rebuild;

    protected override void OnUpdate()
    {
        // List.Sort is not stable, so sorting only when a pair is out of order keeps equal friends
        // from trading places between frames.
        if (!IsSorted())
            Sort();
        RefreshRows(selectionChanged: false);
    }

    public int Compare(SocialUserFriend? a, SocialUserFriend? b)
    {
        if (ReferenceEquals(a, b))
            return 0;
        // Received requests come before friends, sent ones after them. Within a group the higher
        // onlineStatus value wins, then whoever has a gameId, since false sorts before true.
        int order = GetRequestOrder(a!).CompareTo(GetRequestOrder(b!));
        if (order == 0)
            order = b!.onlineStatus.CompareTo(a!.onlineStatus);
        return order != 0 ? order : string.IsNullOrEmpty(a!.gameId).CompareTo(string.IsNullOrEmpty(b!.gameId));
    }

    private static int GetRequestOrder(SocialUserFriend friend) =>
        friend.friendStatus switch
        {
            SocialUserFriendStatus.ReceievedRequest => 0,
            SocialUserFriendStatus.SentRequest => 2,
            _ => 1,
        };

    private void Rebuild()
    {
        // Must be read before Clear, because the getter indexes _friends.
        var selected = selectedFriend;
        _friends.Clear();
        _friends.AddRange(SocialUser.localUser.friends.friends);
        _friends.Sort(this);
        _selectedIndex = selected == null ? none : _friends.IndexOf(selected);
        RefreshRows(selectionChanged: true);
        if (selected != null && _selectedIndex == none)
            Events.Raise(onSelectedFriendChanged, null);
    }

    /// <summary>Presence changes between two refreshes of the list.</summary>
    private bool IsSorted()
    {
        for (int i = 1; i < _friends.Count; i++)
            if (Compare(_friends[i - 1], _friends[i]) > 0)
                return false;
        return true;
    }

    private void Sort()
    {
        var selected = selectedFriend;
        _friends.Sort(this);
        _selectedIndex = selected == null ? none : _friends.IndexOf(selected);
    }

    private void RefreshRows(bool selectionChanged)
    {
        // With 4 friends, rows 0 to 3 show them and rows 4 to 9 get null.
        for (int i = 0; i < _rows.Length; i++)
            _rows[i].Show(i < _friends.Count ? _friends[i] : null, isSelected: i == _selectedIndex, selectionChanged);
    }
}
