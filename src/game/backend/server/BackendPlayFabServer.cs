/*
 * Keeps a dedicated game server known to the backend and carries its requests about players there.
 * StartServer comes first, because its answer brings the lobby id that the reports from OnUpdate
 * and the requests about players carry. The two requests of the start go through
 * SendUntilAnswered, which repeats them; Ask serves callers that want a result, and Tell only logs
 * a failure. Callbacks run on the thread that brings the answer, so state they share with the
 * frame has to allow for that.
 */
using System.Net;
using System.Text.Json;
using BackendPlatform.ServerModels;
using BackendPlatform.Service;

namespace BackendPlatform.Server.Internal;

/// <summary>
/// A dedicated server's side of the backend service. It registers the server, and reports it every few seconds from the moment on
/// in which its port is open.
/// </summary>
public sealed class BackendPlayFabServer : BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabServer>, IBackendServer
{
    /// <summary>
    /// The wait doubles from here up to retryDelay: 0.1, 0.2, 0.4, 0.8, 1.6 and then 2 seconds each
    /// time.
    /// </summary>
    private const float firstRetryDelay = 0.1f; // a backend may just be starting, too
    private const float retryDelay = 2;
    private const float keepAliveInterval = 10;

    /// <summary>Leads to the backend. The program chooses it at its start.</summary>
    public static IBackendConnection connection { get; set; } = new NoBackendConnection();

    /// <summary>Answers may come on any thread: <see cref="BackendServerAPI"/> brings them into the frame.</summary>
    private readonly ServiceRequests _requests = new("server/", static () => connection, static answer => answer());
    /// <summary>
    /// Volatile because the answer to StartServer may write it on another thread while OnUpdate
    /// reads it. Empty means not registered yet, which holds back reports and deregistration.
    /// </summary>
    private volatile string _lobbyId = "";
    /// <summary>
    /// Each report repeats it, so the backend still learns the state when the request that
    /// announced it has failed.
    /// </summary>
    private bool _closed;
    /// <summary>
    /// Starts at 0, so the first report leaves in the first frame that has both a lobby id and an
    /// open port.
    /// </summary>
    private double _nextKeepAliveTime;

    /// <summary>
    /// The key has to be in place before StartServer, since a refused key ends the program.
    /// </summary>
    protected override void Initialize() => _requests.credential = ServerSettingsData.TitleSecretKey;

    protected override void OnUpdate()
    {
        if (_lobbyId == "" || Time.unscaledTime < _nextKeepAliveTime || NetworkTransportManager.running is not { localPort: > 0 } transport)
            return;
        // Set whatever becomes of the report: a failed one is not repeated, the next simply
        // follows ten seconds later. Without a lobby id or port this line is not reached, so
        // OnUpdate looks again in the next frame.
        _nextKeepAliveTime = Time.unscaledTime + keepAliveInterval;
        SendKeepAlive(transport);
    }

    private void SendKeepAlive(NetworkTransportManager transport)
    {
        // Built anew each time, so a changed port, state or list of players shows in the next
        // report. The IPv4 setting is sent only if it parses as an IP address; a host name or a
        // missing value becomes null.
        var request = new KeepAliveRequest
        {
            lobbyId = _lobbyId,
            buildVersion = ServerSettingsData.GameBuildVersion ?? "",
            gameMode = ServerSettingsData.GameMode ?? "",
            address = IPAddress.TryParse(ServerSettingsData.ServerHostV4, out _) ? ServerSettingsData.ServerHostV4 : null,
            address6 = ServerSettingsData.ServerHostV6,
            port = transport.localPort,
            closed = _closed,
            tags = new()
            {
                ["CustomRegion"] = ServerSettingsData.ServerHostRegion ?? "",
                ["ServerHostName"] = ServerSettingsData.ServerHostName,
                ["Map"] = ServerSettingsData.Map ?? "",
            },
        };
        // Connections without a user id are left out, as the backend could not tell whose they
        // are.
        foreach (var player in transport.serverConnections)
            if (!string.IsNullOrEmpty(player.userId))
                request.playerIds.Add(player.userId);
        Tell("KeepAlive", request);
    }

    // The start. There is no server without these two, so they are repeated until they succeed.

    public void StartServer(Action<string> onLobbyId) =>
        SendUntilAnswered<StartServerAnswer>(
            "StartServer",
            answer =>
            {
                // Stored before the callback runs, so that requests made from within it already
                // carry the id.
                _lobbyId = answer.lobbyId;
                onLobbyId(answer.lobbyId);
            }
        );

    public void GetTitleData(Action<Dictionary<string, string>> onTitleData) =>
        SendUntilAnswered<TitleDataAnswer>("GetTitleData", answer => onTitleData(answer.data));

    /// <summary>
    /// Sends once and, on failure, starts Retry, which calls this again with a longer delay. The
    /// delay is passed along as a parameter, so each operation has its own series of waits.
    /// </summary>
    private void SendUntilAnswered<TAnswer>(string operation, Action<TAnswer> onAnswer, float delay = firstRetryDelay)
        where TAnswer : class =>
        _requests.Send<TAnswer, TAnswer?>(
            operation,
            new Nothing(),
            static answer => answer,
            error =>
            {
                // Repeating can't help against a refused key, so the program ends with exit code
                // 1. Other failures stay silent until the delay has reached 2 seconds, which is
                // the sixth failure in a row, after about 3 seconds of waiting.
                if (error.code == ServiceError.credentialRefused)
                {
                    Log.Warning("The Backend Refuses The Key Of This Server. Give It Its Own With --key-file.");
                    Device.Quit(exitCode: 1);
                }
                else if (delay >= retryDelay)
                    Log.Warning("The Backend Does Not Answer: " + error.message);
                // Null tells the callback below that there was no answer and a retry is due.
                return null;
            },
            answer =>
            {
                // The routine is started through MainThread because this may run on another
                // thread, while onAnswer is called right here.
                if (answer != null)
                    onAnswer(answer);
                else
                    MainThread.Post(() => StartRoutine(Retry(operation, onAnswer, delay)));
            }
        );

    private Steps Retry<TAnswer>(string operation, Action<TAnswer> onAnswer, float delay)
        where TAnswer : class
    {
        yield return Wait.Seconds(delay);
        // The cap keeps the waits from growing: after 1.6 the double would be 3.2, so 2 is taken.
        SendUntilAnswered(operation, onAnswer, Math.Min(delay * 2, retryDelay));
    }

    // The server's own state.

    public void SetGameServerInstanceState(bool closed)
    {
        // Kept before telling the backend, so that later reports agree with this request even if
        // it fails.
        _closed = closed;
        Tell("SetGameServerInstanceState", new ServerStateRequest { lobbyId = _lobbyId, closed = closed });
    }

    public void DeregisterServer()
    {
        // The lobby id stays, so reports can go on after this, and they then say that the server
        // is closed. A server that never got an id has nothing to deregister.
        _closed = true;
        if (_lobbyId != "")
            Tell("DeregisterServer", new ServerStateRequest { lobbyId = _lobbyId, closed = true });
    }

    // Players.

    public void AddPlayer(string ticket, Action<AddPlayerResult> onResult) =>
        _requests.Send<AddPlayerAnswer, AddPlayerResult>(
            "AddPlayer",
            new AddPlayerRequest { lobbyId = _lobbyId, ticket = ticket },
            static answer =>
                new()
                {
                    validPlayer = true,
                    playerId = answer.playerId,
                    displayName = answer.displayName,
                },
            static _ => new(),
            onResult,
            inOrder: false
        );

    public void RemovePlayer(string playerId) => Tell("RemovePlayer", NamePlayer(playerId));

    public void GetFriends(string playerId, Action<GetPlayerFriendsListResult> onResult) =>
        Ask<FriendsAnswer, GetPlayerFriendsListResult>(
            "GetFriends",
            NamePlayer(playerId),
            static answer =>
                new()
                {
                    friends = answer.friends.ConvertAll(static friend => new GetPlayerFriendsListResultFriend
                    {
                        playerId = friend.playerId,
                        displayName = friend.titleDisplayName,
                        tags = friend.tags,
                    }),
                },
            onResult
        );

    public void GetPlayerCombinedInfo(string playerId, Action<GetPlayerCombinedInfoResult> onResult) =>
        Ask<PlayerInfoAnswer, GetPlayerCombinedInfoResult>(
            "GetPlayerCombinedInfo",
            NamePlayer(playerId),
            static answer =>
                new() { playerData = answer.playerData, inventoryItems = answer.inventory.ConvertAll(InventoryReader.CreateItem) },
            onResult
        );

    /// <summary>
    /// The body becomes JSON during this call, so the caller may change the dictionary afterwards
    /// without altering the event.
    /// </summary>
    public void WriteTitleEvent(string eventName, Dictionary<string, object> body) =>
        Tell(
            "WriteTitleEvent",
            new TitleEventRequest
            {
                lobbyId = _lobbyId,
                eventName = eventName,
                body = JsonSerializer.SerializeToElement(body),
            }
        );

    // Rewards.

    public void GivePlayerChest(string playerId, string password, Action<GiveChestResult> onResult) =>
        Ask<GiveChestAnswer, GiveChestResult>(
            "GivePlayerChest",
            NamePlayer(playerId, password),
            static answer => new() { chestIndex = answer.chestIndex, chestSlotsJson = answer.chestSlots?.GetRawText() ?? "" },
            onResult
        );

    public void GivePlayerEngram(string playerId, string password, Action<GiveEngramResult> onResult) =>
        Ask<GiveEngramAnswer, GiveEngramResult>(
            "GivePlayerEngram",
            NamePlayer(playerId, password),
            static answer => new() { engramName = answer.engramName },
            onResult
        );

    /// <summary>
    /// Unlike the other rewards it sends no password. An answer without chest slots gives an empty
    /// string instead of JSON.
    /// </summary>
    public void GivePlayerTutorialChest(string playerId, Action<GiveTutorialChestResult> onResult) =>
        Ask<GiveTutorialChestAnswer, GiveTutorialChestResult>(
            "GivePlayerTutorialChest",
            NamePlayer(playerId),
            static answer => new() { chestSlotsJson = answer.chestSlots?.GetRawText() ?? "", tutorialIndex = answer.tutorialIndex },
            onResult
        );

    /// <summary>
    /// NamePlayer leaves the stars unset, so they are added before the request goes out.
    /// </summary>
    public void GivePlayerStars(string playerId, string password, int stars, Action<GiveStarResult> onResult)
    {
        var request = NamePlayer(playerId, password);
        request.stars = stars;
        Ask<GiveStarsAnswer, GiveStarResult>("GivePlayerStars", request, static answer => new() { stars = answer.stars }, onResult);
    }

    /// <summary>
    /// Takes the lobby id of the moment, so it is meant to be called anew for each request and only
    /// after StartServer was answered.
    /// </summary>
    private PlayerRequest NamePlayer(string playerId, string? password = null) =>
        new()
        {
            lobbyId = _lobbyId,
            playerId = playerId,
            password = password,
        };

    /// <summary>
    /// Passes no error handler, so failures are left to ServiceRequests. With inOrder false a
    /// request does not wait for earlier ones, and two answers may come in either order.
    /// </summary>
    private void Ask<TAnswer, TResult>(string operation, object request, Func<TAnswer, TResult> read, Action<TResult> onResult)
        where TAnswer : class
        where TResult : BackendResult, new() => _requests.Send(operation, request, read, onResult, inOrder: false);

    /// <summary>For requests whose answer changes nothing.</summary>
    private void Tell(string operation, object request) =>
        _requests.Send<Nothing, bool>(
            operation,
            request,
            static _ => true,
            error =>
            {
                // With no callback for the result, this warning is the only sign of a failure that
                // the server gets.
                Log.Warning($"{operation} Failed: {error.message}");
                return false;
            },
            onResult: null,
            inOrder: false
        );
}
