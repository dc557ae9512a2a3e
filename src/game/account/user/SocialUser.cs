namespace Social;

public enum SocialUserOnlineStatus
{
    Offline,
    Online,
}

/// <summary>A player as the menus know them: the local one or a friend.</summary>
public class SocialUser
{
    /// <summary>The player of this device, also before the first login.</summary>
    public static SocialUserLocal localUser { get; } = new();

    /// <summary>The display name; null until known.</summary>
    public string? name { get; protected internal set; }

    /// <summary>The id in the backend; null until known.</summary>
    public string? playerId { get; protected internal set; }
    public SocialUserOnlineStatus onlineStatus { get; protected set; }

    /// <summary>The lobby id of the game server that the user plays on; null when none.</summary>
    public string? gameId { get; protected set; }
    public bool joinable => gameId != null;

    public virtual void AcceptFriendRequest(string friendId) { }

    public virtual void DeclineFriendRequest(string friendId) { }

    public virtual void Unfriend(string friendId) { }

    /// <summary>Ignored unless the friend has asked.</summary>
    public static void AcceptFriendRequest(SocialUserFriend friend)
    {
        if (friend.friendStatus == SocialUserFriendStatus.ReceievedRequest)
            localUser.AcceptFriendRequest(friend.playerId!);
    }

    /// <summary>Ignored unless the friend has asked.</summary>
    public static void DeclineFriendRequest(SocialUserFriend friend)
    {
        if (friend.friendStatus == SocialUserFriendStatus.ReceievedRequest)
            localUser.DeclineFriendRequest(friend.playerId!);
    }

    /// <summary>Also withdraws a request that was sent.</summary>
    public static void Unfriend(SocialUserFriend friend) => localUser.Unfriend(friend.playerId!);

    public static void SetUserOnlineStatus(SocialUser user, SocialUserOnlineStatus status, string? gameId)
    {
        user.onlineStatus = status;
        user.gameId = gameId;
    }
}
