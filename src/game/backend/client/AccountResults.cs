namespace BackendPlatform.ClientModels;

// What the client reads from its account. A failed request has its error set, and the rest as it is here.

/// <summary>All that the game needs to start: who the player is, the title data, the player's data and the inventory.</summary>
public sealed class ClientLoginResult : BackendResult
{
    public string playerId = "";
    public string sessionTicket = "";

    /// <summary>Null until the account has a name.</summary>
    public string? displayName;
    public bool linkedWithGooglePlayGames;
    public bool linkedWithDevice;
    public Dictionary<string, string> titleData = [];
    public Dictionary<string, string> playerData = [];
    public PlayerInventory inventory = new();

    /// <summary>The login failed because no account exists for the credentials.</summary>
    public bool noAccount;
    public string errorMessage = "";
}

public sealed class PlayerInventory
{
    public List<InventoryItem> items = [];

    /// <summary>Balances by <see cref="Game.Currency"/>.</summary>
    public Dictionary<string, int> virtualCurrency = [];
}

public sealed class GetPlayerInventoryResult : BackendResult
{
    /// <summary>Null until the account has a name.</summary>
    public string? displayName;
    public PlayerInventory? inventory;
    public Dictionary<string, string> playerData = [];
}

public sealed class GetIdsForGooglePlayIdsResult : BackendResult
{
    public List<GooglePlayIdPair>? pairs;
}

public sealed class GooglePlayIdPair
{
    public string googlePlayId = "";
    public string playFabId = "";
}

public sealed class UpdatePlayerDisplayNameResult : BackendResult
{
    public string displayName = "";
    public string? errorMessage;
}

public sealed class GetPlayerFriendsListResult : BackendResult
{
    public List<GetPlayerFriendsListResultFriend>? friends;
}

public sealed class GetPlayerFriendsListResultFriend
{
    public string playerId = "";
    public string displayName = "";

    /// <summary>"confirmed", "requester" or "requestee"</summary>
    public List<string>? tags;
}

public sealed class FriendRequestResult : BackendResult
{
    public string friendId = "";

    /// <summary>The backend answered that it cannot be, such as when somebody has too many friends.</summary>
    public bool refused;
}

/// <summary>Who sent an invite.</summary>
public sealed class OpenInviteResult : BackendResult
{
    public string friendId = "";
    public string friendName = "";

    /// <summary>The backend answered that nobody can use the invite, or at least not this player.</summary>
    public bool refused;
    public string errorMessage = "";
}

public sealed class GetPlayerLeaderboardResult : BackendResult
{
    public string? leaderboardName;
    public List<PlayerLeaderboardEntryItem>? players;

    /// <summary>The minimum date when the leaderboard never begins anew.</summary>
    public DateTime nextReset;
}

public sealed class PlayerLeaderboardEntryItem
{
    public string playerId = "";
    public string displayName = "";
    public int position;
    public int statValue;
}

/// <summary>The newest of the title's news.</summary>
public sealed class GetTitleNewsResult
{
    public string body = "";
    public string newsId = "";
    public DateTime timestamp;
    public string title = "";
}
