/*
 * Mirrors the local user's friends into list variables for screens to bind, and turns the indices
 * that screens write into actions. Initialize connects both directions: each refresh of the
 * friends rebuilds the lists, and handlers on the index variables unfriend, join or accept. An
 * index means a place among all friends, not in a filtered list, so it fits only as long as that
 * order stands.
 */
using Social;
using UIDesigner;

namespace Game;

/// <summary>The variables of the asset SocialVariables that code uses.</summary>
public static class SocialVariables
{
    public static readonly VariableName<CustomObjectListVariable> friends = new("friends");
    public static readonly VariableName<CustomObjectListVariable> receivedFriendRequests = new("receivedFriendRequests");
    public static readonly VariableName<CustomObjectListVariable> sentFriendRequests = new("sentFriendRequests");
    public static readonly VariableName<CustomObjectListVariable> joinableFriends = new("joinableFriends");
    public static readonly VariableName<CustomObjectListVariable> onlineFriends = new("onlineFriends");
    public static readonly VariableName<CustomObjectListVariable> offlineFriends = new("offlineFriends");
    /// <summary>
    /// Screens write a friendIndex to this and the next two, and the handlers from Initialize act
    /// on it.
    /// </summary>
    public static readonly VariableName<IntVariable> unfriendingFriendIndex = new("unfriendingFriendIndex");
    public static readonly VariableName<IntVariable> joiningFriendIndex = new("joiningFriendIndex");
    public static readonly VariableName<IntVariable> acceptingFriendIndex = new("acceptingFriendIndex");
}

/// <summary>An entry of each list of friends.</summary>
public static class FriendRecord
{
    public static readonly VariableName<IntVariable> friendIndex = new("friendIndex");
    public static readonly VariableName<StringVariable> name = new("name");
}

/// <summary>
/// Shows the player's friends in SocialVariables, and does what screens ask for. So far screens only bind the received requests: the page of
/// friends is a <see cref="UI.FriendsList"/>.
/// </summary>
public static class SocialVariableUpdater
{
    private const string eventListName = "SocialEvents";
    private const string inviteFriend = "inviteFriend";

    /// <param name="index">The friend's place among all friends, by which screens name him.</param>
    private readonly record struct SocialUserFriendReference(SocialUserFriend friend, int index);

    /// <summary>
    /// A buffer shared by all lists; its entries last only until the next call of List.
    /// </summary>
    private static readonly List<SocialUserFriendReference> _listed = [];
    private static GlobalVariableCollection? _socialVariables;

    private static SocialUserLocal.FriendsList friends => SocialUser.localUser.friends;

    public static void Initialize()
    {
        // A second call after success would subscribe everything twice. If the collection is
        // missing, nothing is set, so a later call can still succeed.
        if (_socialVariables != null || GlobalVariableCollection.variableCollections[nameof(SocialVariables)] is not { } variables)
            return;
        _socialVariables = variables;
        // Does not fill the lists at once; that happens with the next refresh.
        friends.onRefreshed += RefreshFriends;
        variables.Handle(SocialVariables.unfriendingFriendIndex, Unfriend);
        variables.Handle(SocialVariables.joiningFriendIndex, Join);
        variables.Handle(SocialVariables.acceptingFriendIndex, static index => friends[index]?.AcceptFriendRequest());
        EventListAsset.eventLists[eventListName]?.events.Handle(inviteFriend, DeepLinkInvites.ShareFriendInviteLink);
    }

    private static void RefreshFriends()
    {
        // Takes everybody, open requests included, unlike the three lists of joinable, online and
        // offline friends below, which share nobody.
        List(SocialVariables.friends, static _ => true);
        List(SocialVariables.receivedFriendRequests, static friend => friend.friendStatus == SocialUserFriendStatus.ReceievedRequest);
        List(SocialVariables.sentFriendRequests, static friend => friend.friendStatus == SocialUserFriendStatus.SentRequest);
        List(SocialVariables.joinableFriends, static friend => IsOnline(friend) && friend.joinable);
        List(SocialVariables.onlineFriends, static friend => IsOnline(friend) && !friend.joinable);
        // Any status other than Online counts as offline here, even if the friend is marked
        // joinable.
        List(
            SocialVariables.offlineFriends,
            static friend => friend.friendStatus == SocialUserFriendStatus.Friends && friend.onlineStatus != SocialUserOnlineStatus.Online
        );
    }

    private static bool IsOnline(SocialUserFriend friend) =>
        friend is { friendStatus: SocialUserFriendStatus.Friends, onlineStatus: SocialUserOnlineStatus.Online };

    private static void List(VariableName<CustomObjectListVariable> name, Predicate<SocialUserFriend> belongs)
    {
        _listed.Clear();
        // The place i is kept along with the friend because filtering shifts the rows: if only
        // friends 1 and 4 belong, they become rows 0 and 1 but still carry the indices 1 and 4.
        for (int i = 0; i < friends.count; i++)
            if (belongs(friends[i]!))
                _listed.Add(new(friends[i]!, i));
        // Not null here, since Initialize stores the collection before it subscribes to refreshes.
        _socialVariables!.UpdateList(name, _listed, WriteFriend);
    }

    private static void WriteFriend(SocialUserFriendReference reference, CustomObject row)
    {
        row.Set(FriendRecord.friendIndex, reference.index);
        row.Set(FriendRecord.name, reference.friend.name);
    }

    private static void Unfriend(int index)
    {
        if (friends[index] is not { } friend)
            return;
        // One variable serves friends and requests alike: a friendship is ended, and anything else
        // is declined.
        if (friend.friendStatus == SocialUserFriendStatus.Friends)
            friend.Unfriend();
        else
            friend.DeclineFriendRequest();
    }

    private static void Join(int index)
    {
        if (friends[index] is { } friend)
            MenuVariableUpdater.JoinFriendsGame(friend);
    }
}
