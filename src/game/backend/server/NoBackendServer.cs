/*
 * Holds no state and invokes each callback once, synchronously, with a fixed result, which meets
 * the rule of IBackendServer; BackendServerAPI, whose answerer starts as this class, defers the
 * callback to a later frame.
 */
using BackendPlatform.ServerModels;

namespace BackendPlatform.Server;

/// <summary>Used without a backend, as in a local match: no ticket is valid, and requests for player data fail.</summary>
internal sealed class NoBackendServer : IBackendServer
{
    public void StartServer(Action<string> onLobbyId) => onLobbyId("");

    public void GetTitleData(Action<Dictionary<string, string>> onTitleData) => onTitleData([]);

    public void SetGameServerInstanceState(bool closed) { }

    public void DeregisterServer() { }

    /// <summary>
    /// AddPlayerResult has no error member: validPlayer keeps its default of false, and that alone
    /// refuses the ticket.
    /// </summary>
    public void AddPlayer(string ticket, Action<AddPlayerResult> onResult) => onResult(new());

    public void RemovePlayer(string playerId) { }

    /// <summary>
    /// The friends list stays null here, so check error before reading it.
    /// </summary>
    public void GetFriends(string playerId, Action<GetPlayerFriendsListResult> onResult) => onResult(new() { error = true });

    public void GetPlayerCombinedInfo(string playerId, Action<GetPlayerCombinedInfoResult> onResult) => onResult(new() { error = true });

    public void WriteTitleEvent(string eventName, Dictionary<string, object> body) { }

    /// <summary>
    /// chestIndex stays 0, which reads like a slot, so only error tells that no chest was placed.
    /// </summary>
    public void GivePlayerChest(string playerId, string password, Action<GiveChestResult> onResult) => onResult(new() { error = true });

    public void GivePlayerEngram(string playerId, string password, Action<GiveEngramResult> onResult) => onResult(new() { error = true });

    public void GivePlayerTutorialChest(string playerId, Action<GiveTutorialChestResult> onResult) => onResult(new() { error = true });

    public void GivePlayerStars(string playerId, string password, int stars, Action<GiveStarResult> onResult) =>
        onResult(new() { error = true });
}
