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

    /// <summary>The player has answered a request, and the backend does not know it yet.</summary>
    public bool answered { get; internal set; }

    public SocialUserFriend(GetPlayerFriendsListResultFriend entry) => Update(entry);

    /// <summary>Keeps the online status, which comes from the matchmaker.</summary>
    public void Update(GetPlayerFriendsListResultFriend entry)
    {
        playerId = entry.playerId;
        name = entry.displayName;
        friendStatus = GetStatus(entry.tags ?? []);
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
