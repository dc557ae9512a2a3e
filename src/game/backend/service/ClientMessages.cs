using System.Text.Json;
using System.Text.Json.Serialization;

namespace BackendPlatform.Service;

// What clients ask of the backend service, one path below "client/" for each request, and its answers.

/// <summary>
/// All logins: LoginWithCustomID, LoginWithAndroidDeviceID, LoginWithIOSDeviceID and LoginWithGoogleAccount. Each fills its own
/// credential. LoginWithGoogleAccount may add the device's id as <see cref="androidDeviceId"/>, to learn whether it is linked.
/// </summary>
public sealed class LoginRequest
{
    public string titleId = "";
    public string? customId;
    public string? androidDeviceId;
    public string? androidDevice;
    public string? deviceId;
    public string? deviceModel;

    [JsonPropertyName("OS")]
    public string? operatingSystem;
    public string? serverAuthCode;
    public bool createAccount;
}

public sealed class LoginAnswer
{
    public string playerId = "";
    public string sessionTicket = "";

    /// <summary>Null until the account has a name.</summary>
    public string? displayName;

    public bool hasGoogleAccount;

    /// <summary>The device id of the request, when it leads to this account. The backend knows no id in the clear.</summary>
    public string? androidDeviceId;
    public Dictionary<string, string> titleData = [];
    public Dictionary<string, string> userData = [];
    public Dictionary<string, string> userReadOnlyData = [];
    public List<ServiceItem> inventory = [];
    public Dictionary<string, int> virtualCurrency = [];
}

/// <summary>One owned catalogue item.</summary>
public sealed class ServiceItem
{
    public string itemId = "";
    public string itemInstanceId = "";
    public string itemClass = "";
    public string displayName = "";
    public Dictionary<string, string>? customData;
    public DateTime? purchaseDate;
    public int? remainingUses;
    public int? usesIncrementedBy;
    public string unitCurrency = "";
    public uint unitPrice;
}

/// <summary>LinkAndroidDeviceID and LinkGoogleAccount.</summary>
public sealed class LinkRequest
{
    public string? androidDeviceId;
    public string? androidDevice;

    [JsonPropertyName("OS")]
    public string? operatingSystem;
    public string? serverAuthCode;
    public bool forceLink;
}

/// <summary>AndroidDevicePushNotificationRegistration.</summary>
public sealed class PushRegistrationRequest
{
    public string deviceToken = "";
    public bool sendPushNotificationConfirmation;
    public string confirmationMessage = "";
}

/// <summary>GetPlayFabIDsFromGoogleIDs.</summary>
public sealed class IdsFromSignInRequest
{
    [JsonPropertyName("GoogleIDs")]
    public List<string> googleIds = [];
}

public sealed class IdsFromSignInAnswer
{
    public List<IdPair> data = [];
}

public sealed class IdPair
{
    public string googleId = "";
    public string playerId = "";
}

/// <summary>UpdateUserTitleDisplayName; the answer has the same field.</summary>
public sealed class DisplayNameMessage
{
    public string displayName = "";
}

/// <summary>GetFriendsList.</summary>
public sealed class FriendsAnswer
{
    public List<ServiceFriend> friends = [];
}

public sealed class ServiceFriend
{
    public string playerId = "";
    public string titleDisplayName = "";
    public List<string>? tags;
}

/// <summary>GetTitleNews.</summary>
public sealed class NewsRequest
{
    public int count;
}

public sealed class NewsAnswer
{
    public List<ServiceNews> news = [];
}

public sealed class ServiceNews
{
    public string newsId = "";
    public string title = "";
    public string body = "";
    public DateTime timestamp;
}

/// <summary>GetStoreItems.</summary>
public sealed class StoreRequest
{
    public string storeId = "";
}

public sealed class StoreAnswer
{
    public List<ServiceStoreItem> store = [];
}

public sealed class ServiceStoreItem
{
    public string itemId = "";
    public JsonElement? customData;
    public Dictionary<string, uint> realCurrencyPrices = [];
    public Dictionary<string, uint> virtualCurrencyPrices = [];
}

/// <summary>PurchaseItem.</summary>
public sealed class PurchaseRequest
{
    public string itemId = "";
    public string storeId = "";
    public string virtualCurrency = "";
    public int price;
}

public sealed class PurchaseAnswer
{
    public List<ServiceItem> items = [];
}

/// <summary>ConsumeItem.</summary>
public sealed class ConsumeRequest
{
    public string itemInstanceId = "";
    public int consumeCount;
}

/// <summary>GetUserInventory.</summary>
public sealed class InventoryAnswer
{
    /// <summary>The player's; null until the account has a name.</summary>
    public string? displayName;
    public List<ServiceItem> inventory = [];
    public Dictionary<string, int> virtualCurrency = [];
    public Dictionary<string, string> userReadOnlyData = [];
}

/// <summary>GetPhotonAuthenticationToken, for an outside service that does not exist here.</summary>
public sealed class TokenRequest
{
    public string photonApplicationId = "";
}

public sealed class TokenAnswer
{
    public string photonCustomAuthenticationToken = "";
}

/// <summary>GetLeaderboard.</summary>
public sealed class LeaderboardRequest
{
    public string statisticName = "";
    public int startPosition;
    public int maxResultsCount;
}

public sealed class LeaderboardAnswer
{
    public List<ServiceLeaderboardEntry> leaderboard = [];
    public DateTime? nextReset;
}

public sealed class ServiceLeaderboardEntry
{
    public string playerId = "";
    public string displayName = "";
    public int position;
    public int statValue;
}

/// <summary>ExecuteCloudScript: a function of the game's economy, with its arguments as a JSON object.</summary>
public sealed class ScriptRequest
{
    public string functionName = "";
    public JsonElement? functionParameter;
}

/// <summary>Either a script error, or the function's result with the member "success" or "error".</summary>
public sealed class ScriptAnswer
{
    public ServiceError? error;
    public JsonElement? functionResult;
}

/// <summary>GetCurrentGames. An entry of the include list holds tags that a server must all have.</summary>
public sealed class GamesRequest
{
    public string buildVersion = "";
    public string gameMode = "";
    public TagFilter? tagFilter;
}

public sealed class TagFilter
{
    public List<Dictionary<string, string>> includes = [];
}

public sealed class GamesAnswer
{
    public List<ServiceGame> games = [];
}

/// <summary>A running game server.</summary>
public sealed class ServiceGame
{
    [JsonPropertyName("LobbyID")]
    public string lobbyId = "";
    public string? serverIPV4Address;
    public string? serverIPV6Address;
    public string? serverPublicDNSName;
    public int? serverPort;
    public List<string> playerUserIds = [];
    public GameServerState? gameServerStateEnum;
    public Dictionary<string, string> tags = [];
}

[JsonConverter(typeof(JsonStringEnumConverter<GameServerState>))]
public enum GameServerState
{
    Open,
    Closed,
}

/// <summary>Matchmake, for one lobby or for any server.</summary>
public sealed class MatchmakeRequest
{
    public string? lobbyId;
    public string? buildVersion;
    public string? region;
    public string? gameMode;
    public bool? startNewIfNoneFound;
}

public sealed class MatchmakeAnswer
{
    public MatchmakeStatus? status;
    public int? pollWaitTimeMS;

    [JsonPropertyName("LobbyID")]
    public string? lobbyId;
    public string? serverIPV4Address;
    public string? serverIPV6Address;
    public int? serverPort;

    /// <summary>What the game server redeems when the player connects.</summary>
    public string? ticket;
}

[JsonConverter(typeof(JsonStringEnumConverter<MatchmakeStatus>))]
public enum MatchmakeStatus
{
    Complete,
    Waiting,
    GameNotFound,
    NoAvailableSlots,
}

/// <summary>StartPurchase: checks a pack that costs no virtual currency, and opens its purchase.</summary>
public sealed class StartPurchaseRequest
{
    public string productId = "";
}

public sealed class StartPurchaseAnswer
{
    public string receipt = "";

    /// <summary>Above 0 when the pack must wait; there is no receipt then.</summary>
    public double waitSeconds;
}

/// <summary>FinishPurchase: grants what the receipt stands for, once.</summary>
public sealed class FinishPurchaseRequest
{
    public string receipt = "";
}

/// <summary>CreateInvite answers one, OpenInvite takes it.</summary>
public sealed class InviteMessage
{
    public string code = "";
}

/// <summary>OpenInvite: who sent the invite.</summary>
public sealed class OpenInviteAnswer
{
    public string friendId = "";
    public string friendName = "";
}
