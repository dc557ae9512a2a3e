using BackendPlatform.ServerModels;

namespace BackendPlatform.Server;

/// <summary>The game server's requests to the backend. Callbacks run on the main thread, in a later frame than the call.</summary>
public static class BackendServerAPI
{
    public static IBackendServer answerer { get; set; } = new NoBackendServer();

    public static void StartServer(Action<string> onLobbyId) => answerer.StartServer(Later(onLobbyId));

    public static void GetTitleData(Action<Dictionary<string, string>> onTitleData) => answerer.GetTitleData(Later(onTitleData));

    /// <summary>The backend sends no more players to a closed server.</summary>
    public static void SetGameServerInstanceState(bool closed) => answerer.SetGameServerInstanceState(closed);

    public static void DeregisterServer() => answerer.DeregisterServer();

    /// <summary>Validates a connection ticket and returns its player.</summary>
    public static void AddPlayer(string ticket, Action<AddPlayerResult> onResult) => answerer.AddPlayer(ticket, Later(onResult));

    public static void RemovePlayer(string playerId) => answerer.RemovePlayer(playerId);

    public static void GetFriends(string playerId, Action<GetPlayerFriendsListResult> onResult) =>
        answerer.GetFriends(playerId, Later(onResult));

    public static void GetPlayerCombinedInfo(string playerId, Action<GetPlayerCombinedInfoResult> onResult) =>
        answerer.GetPlayerCombinedInfo(playerId, Later(onResult));

    /// <param name="body">Values may be integers, floats, strings and nested dictionaries.</param>
    public static void WriteTitleEvent(string eventName, Dictionary<string, object> body) => answerer.WriteTitleEvent(eventName, body);

    // The password is the server's script password, which is never sent to players.
    public static void GivePlayerChest(string playerId, string password, Action<GiveChestResult> onResult) =>
        answerer.GivePlayerChest(playerId, password, Later(onResult));

    public static void GivePlayerEngram(string playerId, string password, Action<GiveEngramResult> onResult) =>
        answerer.GivePlayerEngram(playerId, password, Later(onResult));

    public static void GivePlayerTutorialChest(string playerId, Action<GiveTutorialChestResult> onResult) =>
        answerer.GivePlayerTutorialChest(playerId, Later(onResult));

    public static void GivePlayerStars(string playerId, string password, int stars, Action<GiveStarResult> onResult) =>
        answerer.GivePlayerStars(playerId, password, stars, Later(onResult));

    private static Action<T> Later<T>(Action<T> callback) => result => MainThread.Post(() => callback(result));
}
