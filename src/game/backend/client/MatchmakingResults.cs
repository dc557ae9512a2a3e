using BackendPlatform.Client;

namespace BackendPlatform.ClientModels;

/// <summary>The limits of matchmaking, from the title data "MatchmakingSettings".</summary>
public sealed class MatchmakingSettings
{
    public const int defaultMaxPlayersPerServer = 64;
    public const int defaultMinPreferredPlayersPerServer = 10;
    public const int defaultMaxPreferredPlayersPerServer = 52;
    public const int defaultAvailablePlayersPaddingPerServer = 5;
    public const int defaultMaxAttemptedMatches = 3;
    public const int defaultMaxJoinAttempts = 3;

    public int maxPlayersPerServer = defaultMaxPlayersPerServer;

    /// <summary>A server with fewer players counts as low in population.</summary>
    public int minPreferredPlayersPerServer = defaultMinPreferredPlayersPerServer;
    public int maxPreferredPlayersPerServer = defaultMaxPreferredPlayersPerServer;

    /// <summary>Places of each server that do not count as free.</summary>
    public int availablePlayersPaddingPerServer = defaultAvailablePlayersPaddingPerServer;

    /// <summary>How many servers one search tries.</summary>
    public int maxAttemptedMatches = defaultMaxAttemptedMatches;

    /// <summary>How often it asks each of them.</summary>
    public int maxJoinAttempts = defaultMaxJoinAttempts;

    /// <summary>The client chooses among the listed servers, by region; otherwise the backend chooses.</summary>
    public bool customMatchmakingEnabled;

    /// <summary>Null without the key, or when its value is no object of integers. A member that is missing there becomes 0.</summary>
    public static MatchmakingSettings? Read(IReadOnlyDictionary<string, string> titleData)
    {
        var text = titleData.GetValueOrDefault("MatchmakingSettings");
        if (BackendClientAPI.DeserializeObject<Dictionary<string, int>>(text) is not { } members)
            return null;
        return new()
        {
            customMatchmakingEnabled = members.GetValueOrDefault("CustomMatchmakingEnabled") != 0,
            maxPlayersPerServer = members.GetValueOrDefault("MaxPlayersPerServer"),
            minPreferredPlayersPerServer = members.GetValueOrDefault("MinPreferredPlayersPerServer"),
            maxPreferredPlayersPerServer = members.GetValueOrDefault("MaxPreferredPlayersPerServer"),
            availablePlayersPaddingPerServer = members.GetValueOrDefault("AvailablePlayersPaddingPerServer"),
            maxAttemptedMatches = members.GetValueOrDefault("MaxAttemptedMatches"),
            maxJoinAttempts = members.GetValueOrDefault("MaxJoinAttempts"),
        };
    }
}

/// <summary>A place on a game server, or why there is none.</summary>
public sealed class ClientMatchmakeResult : BackendResult
{
    public string? serverIPAddress; // null when the caller wanted no ping
    public int serverPort;
    public string serverTicket = "";
    public string serverLobbyId = "";
    public string errorMessage = "";

    /// <summary>The fields above are valid.</summary>
    public bool serverAvailable;

    /// <summary>When to ask again, in milliseconds; -1 when that is pointless.</summary>
    public int pollWaitTimeMS;
}

public sealed class MatchmadeLobby
{
    public string lobbyId = "";

    /// <summary>Whether to ask again when a join has to wait.</summary>
    public bool retryJoin;
}
