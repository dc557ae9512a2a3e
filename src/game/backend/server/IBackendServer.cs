using BackendPlatform.ServerModels;

namespace BackendPlatform.Server;

/// <summary>
/// An implementation of the backend: the real one, or one for tests. It must call each callback exactly once, from any
/// thread, also when the request failed.
/// </summary>
public interface IBackendServer
{
    void StartServer(Action<string> onLobbyId);
    void GetTitleData(Action<Dictionary<string, string>> onTitleData);
    void SetGameServerInstanceState(bool closed);
    void DeregisterServer();
    void AddPlayer(string ticket, Action<AddPlayerResult> onResult);
    void RemovePlayer(string playerId);
    void GetFriends(string playerId, Action<GetPlayerFriendsListResult> onResult);
    void GetPlayerCombinedInfo(string playerId, Action<GetPlayerCombinedInfoResult> onResult);
    void WriteTitleEvent(string eventName, Dictionary<string, object> body);
    void GivePlayerChest(string playerId, string password, Action<GiveChestResult> onResult);
    void GivePlayerEngram(string playerId, string password, Action<GiveEngramResult> onResult);
    void GivePlayerTutorialChest(string playerId, Action<GiveTutorialChestResult> onResult);
    void GivePlayerStars(string playerId, string password, int stars, Action<GiveStarResult> onResult);
}
