using BackendPlatform.ClientModels;

namespace Social;

public enum SocialUserFriendStatus
{
    Unknown,
    Friends,
    SentRequest,
    ReceievedRequest,
}

/// <summary>A friend, or somebody with an open friend request from or to the local player.</summary>
public sealed class SocialUserFriend : SocialUser
{
    private const string friendsTag = "confirmed";
    private const string sentRequestTag = "requester";
    private const string receivedRequestTag = "requestee";

    public SocialUserFriendStatus friendStatus { get; private set; }

    /// <summary>The menu does not ask about the request any more: the player has answered it, or declined another one while it waited.</summary>
    public bool dismissed { get; internal set; }

    public SocialUserFriend(GetPlayerFriendsListResultFriend entry) => Update(entry);

    /// <summary>Keeps the online status, which comes from the matchmaker.</summary>
    public void Update(GetPlayerFriendsListResultFriend entry)
    {
        playerId = entry.playerId;
        name = entry.displayName;
        var status = GetStatus(entry.tags ?? []);
        if (status != friendStatus)
            dismissed = false; // who was a friend in between asks anew
        friendStatus = status;
    }

    public bool Equals(SocialUserFriend other) => playerId == other.playerId;

    public void AcceptFriendRequest() => AcceptFriendRequest(this);

    public void DeclineFriendRequest() => DeclineFriendRequest(this);

    public void Unfriend() => Unfriend(this);

    private static SocialUserFriendStatus GetStatus(List<string> tags)
    {
        if (tags.Contains(friendsTag))
            return SocialUserFriendStatus.Friends;
        if (tags.Contains(sentRequestTag))
            return SocialUserFriendStatus.SentRequest;
        return tags.Contains(receivedRequestTag) ? SocialUserFriendStatus.ReceievedRequest : SocialUserFriendStatus.Unknown;
    }
}
