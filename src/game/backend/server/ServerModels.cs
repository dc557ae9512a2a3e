namespace BackendPlatform.ServerModels;

// What the backend answers to the game server. A failed call answers with its error set.

/// <summary>Who a connection ticket belongs to.</summary>
public sealed class AddPlayerResult
{
    public bool validPlayer;
    public string playerId = ""; // a hexadecimal number
    public string displayName = "";
}

public sealed class GetPlayerFriendsListResult
{
    public List<GetPlayerFriendsListResultFriend>? friends;
    public bool error;
}

public sealed class GetPlayerFriendsListResultFriend
{
    public string playerId = "";
    public string displayName = "";
    public List<string>? tags; // "confirmed": both sides agreed
}

/// <summary>What a player owns and has reached.</summary>
public sealed class GetPlayerCombinedInfoResult
{
    public Dictionary<string, string> playerData = [];
    public List<InventoryItem> inventoryItems = [];
    public bool error;
    public List<string> memberships = [];
}

public sealed class GiveChestResult
{
    public int chestIndex; // the slot that received the chest
    public string chestSlotsJson = "";
    public bool error;
}

public sealed class GiveEngramResult
{
    public string engramName = "";
    public bool error;
}
