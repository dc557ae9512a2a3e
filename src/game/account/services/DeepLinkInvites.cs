using Social;

namespace Game;

/// <summary>Invites friends by a link, and turns the link that the game was opened with into an invite for the player.</summary>
public static class DeepLinkInvites
{
    private const string inviteFeature = "Invite";
    private const string friendIdKey = "friend_id";
    private const string friendNameKey = "friend_name";
    private const string unknownFriend = "Your Buddy";
    private const string shareMessage = "Click this link to add as friend in Skirmora!";
    private const int daysUntilExpiry = 7;

    /// <summary>The program chooses it at its start.</summary>
    public static IDeepLinkService service { get; set; } = new NoDeepLinks();

    /// <summary>Of the last link that was opened; null before.</summary>
    public static DeepLinkContent? linkContent { get; private set; }

    private static bool _initialized;

    /// <summary>The player is asked about an invite, or the answer is on its way. Meanwhile the same invite must not be found again.</summary>
    private static bool _isAsking;

    public static void Initialize()
    {
        if (_initialized)
            return;
        _initialized = true;
        SocialUser.localUser.onLogInSuccess += OnSocialUserLoggedIn;
    }

    public static void ShareFriendInviteLink() => ShareFriendInviteLink(static _ => { });

    /// <param name="onShared">Whether the player has an invite to send now.</param>
    public static void ShareFriendInviteLink(Action<bool> onShared)
    {
        var user = SocialUser.localUser;
        var content = new DeepLinkContent
        {
            canonicalIdentifier = "FriendInvite",
            title = "Skirmora Invite",
            expiryDate = UtcClock.now.AddDays(daysUntilExpiry),
        };
        var properties = new DeepLinkProperties { feature = inviteFeature };
        properties.controlParameters[friendIdKey] = user.playerId ?? "";
        properties.controlParameters[friendNameKey] = user.name ?? "";
        service.Share(
            content,
            properties,
            shareMessage,
            error =>
            {
                if (error != null)
                    Log.Warning("Link Not Shared: " + error);
                onShared(error == null);
            }
        );
    }

    /// <summary>For services that are not told of a link, but must look for one.</summary>
    public static void LookForLink()
    {
        if (SocialUser.localUser.loggedIn && !_isAsking)
            service.LookForLink();
    }

    /// <summary>The service needs a player, because it asks the backend about the link.</summary>
    private static void OnSocialUserLoggedIn()
    {
        _isAsking = false; // the player who left has forgotten the invites
        if (linkContent == null)
            service.Start(OnLinkOpened);
        else
            service.LookForLink();
    }

    private static void OnLinkOpened(DeepLinkContent? content, DeepLinkProperties? properties, string? error)
    {
        linkContent = content;
        if (error != null)
        {
            Log.Info("Error : " + error);
            return;
        }
        if (properties?.feature != inviteFeature || content?.customMetadata?.TryGetValue(friendIdKey, out var friendId) != true)
            return;
        _isAsking = true;
        SocialUser.localUser.OnReceivedFriendInviteMessage(
            new()
            {
                friendId = friendId!,
                friendName = content.customMetadata.GetValueOrDefault(friendNameKey, unknownFriend),
                onAnswered = isStored => OnInviteAnswered(content, isStored),
            }
        );
    }

    private static void OnInviteAnswered(DeepLinkContent content, bool isStored)
    {
        _isAsking = false;
        if (!isStored)
            return;
        service.OnLinkAnswered(content);
        LookForLink(); // another invite may have come meanwhile
    }
}
