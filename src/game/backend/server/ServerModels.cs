namespace BackendPlatform.ServerModels;

// The backend's responses to the game server. A failed request has its error set.

/// <summary>The player of a connection ticket.</summary>
public sealed class AddPlayerResult
{
    public bool validPlayer;
    public string playerId = ""; // hexadecimal
    public string displayName = "";
}

public sealed class GetPlayerFriendsListResult : BackendResult
{
    public List<GetPlayerFriendsListResultFriend>? friends;
}

public sealed class GetPlayerFriendsListResultFriend
{
    public string playerId = "";
    public string displayName = "";
    public List<string>? tags; // "confirmed": both players accepted the friendship
}

/// <summary>The player's inventory and progress.</summary>
public sealed class GetPlayerCombinedInfoResult : BackendResult
{
    public Dictionary<string, string> playerData = [];
    public List<InventoryItem> inventoryItems = [];
}

public sealed class GiveChestResult : BackendResult
{
    public int chestIndex; // the slot in which the chest was placed
    public string chestSlotsJson = "";
}

public sealed class GiveEngramResult : BackendResult
{
    public string engramName = "";
}
