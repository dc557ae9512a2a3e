using BackendPlatform.ServerModels;

namespace BackendPlatform.Server;

/// <summary>
/// What a game server asks of the backend. Every answer comes on the main thread, in a later frame than the call.
/// </summary>
public static class BackendServerAPI
{
    public static IBackendServer answerer { get; set; } = new NoBackendServer();

    public static void StartServer(Action<string> onLobbyId) => answerer.StartServer(Later(onLobbyId));

    public static void GetTitleData(Action<Dictionary<string, string>> onTitleData) => answerer.GetTitleData(Later(onTitleData));

    /// <summary>A closed server gets no more players.</summary>
    public static void SetGameServerInstanceState(bool closed) => answerer.SetGameServerInstanceState(closed);

    public static void DeregisterServer() => answerer.DeregisterServer();

    /// <summary>Asks who a connection ticket belongs to.</summary>
    public static void AddPlayer(string ticket, Action<AddPlayerResult> onResult) => answerer.AddPlayer(ticket, Later(onResult));

    public static void RemovePlayer(string playerId) => answerer.RemovePlayer(playerId);

    public static void GetFriends(string playerId, Action<GetPlayerFriendsListResult> onResult) =>
        answerer.GetFriends(playerId, Later(onResult));

    public static void GetPlayerCombinedInfo(string playerId, Action<GetPlayerCombinedInfoResult> onResult) =>
        answerer.GetPlayerCombinedInfo(playerId, Later(onResult));

    /// <param name="body">Whole numbers, floats, texts and bodies of the same kind.</param>
    public static void WriteTitleEvent(string eventName, Dictionary<string, object> body) => answerer.WriteTitleEvent(eventName, body);

    // The password is that of the match variables, which players never learn.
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
