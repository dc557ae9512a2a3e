using System.Text.Json;

namespace BackendPlatform.Service;

// What game servers ask of the backend service, one path below "server/" for each request, and its answers. Every request
// carries the lobby but StartServer and GetTitleData, which come before there is one.

/// <summary>StartServer. The backend lists the server only once KeepAlive says that its port is open.</summary>
public sealed class StartServerAnswer
{
    public string lobbyId = "";
}

/// <summary>GetTitleData: the public title data, and what only game servers may know.</summary>
public sealed class TitleDataAnswer
{
    public Dictionary<string, string> data = [];
}

/// <summary>KeepAlive: first when the port is open, then every 10 seconds.</summary>
public sealed class KeepAliveRequest
{
    public string lobbyId = "";
    public string buildVersion = "";
    public string gameMode = "";
    public string? address;
    public string? address6;
    public int port;
    public Dictionary<string, string> tags = [];
    public bool closed;
    public List<string> playerIds = [];
}

/// <summary>SetGameServerInstanceState and DeregisterServer.</summary>
public sealed class ServerStateRequest
{
    public string lobbyId = "";
    public bool closed;
}

/// <summary>AddPlayer: redeems the ticket with which a client connects.</summary>
public sealed class AddPlayerRequest
{
    public string lobbyId = "";
    public string ticket = "";
}

public sealed class AddPlayerAnswer
{
    public string playerId = "";
    public string displayName = "";
}

/// <summary>RemovePlayer, GetFriends, GetPlayerCombinedInfo and the four grants.</summary>
public sealed class PlayerRequest
{
    public string lobbyId = "";
    public string playerId = "";

    /// <summary>The title data's "scriptPassword", for the grants that ask for it.</summary>
    public string? password;

    /// <summary>Of GivePlayerStars.</summary>
    public int stars;
}

/// <summary>GetPlayerCombinedInfo.</summary>
public sealed class PlayerInfoAnswer
{
    public Dictionary<string, string> playerData = [];
    public List<ServiceItem> inventory = [];
}

/// <summary>WriteTitleEvent.</summary>
public sealed class TitleEventRequest
{
    public string lobbyId = "";
    public string eventName = "";
    public JsonElement? body;
}

/// <summary>GivePlayerChest.</summary>
public sealed class GiveChestAnswer
{
    public int chestIndex;
    public JsonElement? chestSlots;
}

/// <summary>GivePlayerEngram.</summary>
public sealed class GiveEngramAnswer
{
    public string engramName = "";
}

/// <summary>GivePlayerTutorialChest.</summary>
public sealed class GiveTutorialChestAnswer
{
    public JsonElement? chestSlots;
    public int tutorialIndex;
}

/// <summary>GivePlayerStars.</summary>
public sealed class GiveStarsAnswer
{
    public int stars;
}
