using BackendPlatform;
using BackendPlatform.Server;
using BackendPlatform.ServerModels;

namespace Tests;

/// <summary>A backend that accepts every player with any ticket but one, and has no data about them.</summary>
public sealed class AcceptAllBackend : IBackendServer
{
    public const string wrongTicket = "Wrong";

    private int _players;

    public void AddPlayer(string ticket, Action<AddPlayerResult> onResult) =>
        onResult(
            new()
            {
                validPlayer = ticket != wrongTicket,
                playerId = (++_players).ToString("X"),
                displayName = ticket,
            }
        );

    public void RemovePlayer(string playerId) { }

    public void StartServer(Action<string> onLobbyId) { }

    public void GetTitleData(Action<Dictionary<string, string>> onTitleData) { }

    public void SetGameServerInstanceState(bool closed) { }

    public void DeregisterServer() { }

    public void GetFriends(string playerId, Action<GetPlayerFriendsListResult> onResult) => onResult(new() { error = true });

    public void GetPlayerCombinedInfo(string playerId, Action<GetPlayerCombinedInfoResult> onResult) => onResult(new() { error = true });

    public void WriteTitleEvent(string eventName, Dictionary<string, object> body) { }

    public void GivePlayerChest(string playerId, string password, Action<GiveChestResult> onResult) { }

    public void GivePlayerEngram(string playerId, string password, Action<GiveEngramResult> onResult) { }

    public void GivePlayerTutorialChest(string playerId, Action<GiveTutorialChestResult> onResult) { }

    public void GivePlayerStars(string playerId, string password, int stars, Action<GiveStarResult> onResult) { }
}
