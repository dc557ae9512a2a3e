namespace Backend;

/// <summary>
/// The backend without its network: takes a request as text and answers it. The program feeds it over HTTP, tests by a direct
/// call.
/// </summary>
public sealed class BackendService : IDisposable
{
    /// <summary>A fault of ours, to be logged. The text holds nothing that players or servers sent.</summary>
    public event Action<string>? onFault;

    private readonly Catalogue _catalogue;
    private readonly ServerKeys _keys;
    private readonly Database _database;
    private readonly Dispatcher _dispatcher;
    private readonly Accounts _accounts;
    private readonly AccountLimit _limit = new();
    private readonly Logins _logins;
    private readonly PlayerData _playerData;
    private readonly GameServers _servers;
    private readonly Matchmaking _matchmaking;

    private BackendService(Catalogue catalogue, ServerKeys keys, Database database, TimeProvider time)
    {
        _catalogue = catalogue;
        _keys = keys;
        _database = database;
        var clock = new Clock(time);
        _accounts = new(database);
        _dispatcher = new(database, _accounts, clock, fault => onFault?.Invoke(fault));
        _playerData = new(catalogue, clock);
        _logins = new(catalogue, database, _accounts, _playerData, clock, _limit);
        _servers = new(clock);
        _matchmaking = new(catalogue, _servers, clock);
        AddLogins();
        AddPlayerOperations();
        AddServerOperations();
    }

    /// <summary>Null when the file cannot be used; the problem is a sentence for whoever starts the backend.</summary>
    public static BackendService? Open(Catalogue catalogue, ServerKeys keys, string databaseFile, TimeProvider time, out string problem) =>
        Database.Open(databaseFile, out problem) is { } database ? new(catalogue, keys, database, time) : null;

    /// <param name="path">"client/Matchmake", "server/StartServer"</param>
    /// <param name="credential">The session ticket of a player, or the key of a game server.</param>
    /// <returns>The answer's envelope as JSON.</returns>
    public string Answer(Caller caller, string path, string? credential, string body) => _dispatcher.Answer(caller, path, credential, body);

    public void Dispose()
    {
        _database.Dispose();
        _limit.Dispose();
    }

    private void AddLogins()
    {
        AddLogin("LoginWithCustomID", (caller, login) => _logins.LogInWithDevice(caller, login, login.customId));
        AddLogin("LoginWithAndroidDeviceID", (caller, login) => _logins.LogInWithDevice(caller, login, login.androidDeviceId));
        AddLogin("LoginWithIOSDeviceID", (caller, login) => _logins.LogInWithDevice(caller, login, login.deviceId));
        AddLogin("LoginWithGoogleAccount", _logins.LogInWithSignIn);
    }

    private void AddPlayerOperations()
    {
        AddForPlayer<LinkRequest, Nothing>("LinkAndroidDeviceID", _logins.LinkDevice);
        AddForPlayer<LinkRequest, Nothing>("LinkGoogleAccount", _logins.LinkSignIn);
        AddForPlayer<IdsFromSignInRequest, IdsFromSignInAnswer>("GetPlayFabIDsFromGoogleIDs", static (_, _) => new IdsFromSignInAnswer());
        AddForPlayer<GamesRequest, GamesAnswer>("GetCurrentGames", (_, caller, request) => _matchmaking.ListGames(caller, request));
        AddForPlayer<MatchmakeRequest, MatchmakeAnswer>("Matchmake", _matchmaking.Matchmake);
    }

    private void AddServerOperations()
    {
        AddForServer<Nothing, StartServerAnswer>("StartServer", static (_, _) => GameServers.Start());
        AddForServer<Nothing, TitleDataAnswer>("GetTitleData", (_, _) => GetTitleData());
        AddForServer<KeepAliveRequest, Nothing>("KeepAlive", _servers.KeepAlive);
        AddForServer<ServerStateRequest, Nothing>("SetGameServerInstanceState", (_, request) => _servers.SetState(request));
        AddForServer<ServerStateRequest, Nothing>("DeregisterServer", (_, request) => _servers.Deregister(request));
        AddForServer<AddPlayerRequest, AddPlayerAnswer>("AddPlayer", (_, request) => AddPlayer(request));
        AddForServer<PlayerRequest, Nothing>("RemovePlayer", (_, request) => _servers.RemovePlayer(request));
        AddForAdmitted<PlayerInfoAnswer>("GetPlayerCombinedInfo", (account, _) => GetPlayerInfo(account));
    }

    private void AddLogin(string name, Func<Caller, LoginRequest, Result<LoginAnswer>> operation) =>
        _dispatcher.Add<LoginRequest, LoginAnswer>("client/" + name, (caller, _, request) => operation(caller, request));

    /// <summary>The account always comes from the session ticket, never from the request.</summary>
    private void AddForPlayer<TRequest, TAnswer>(string name, Func<Account, Caller, TRequest, Result<TAnswer>> operation)
        where TRequest : class =>
        _dispatcher.Add<TRequest, TAnswer>(
            "client/" + name,
            (caller, ticket, request) =>
                _logins.Authenticate(ticket) is { } account
                    ? operation(account, caller, request)
                    : Refusal.Because("Your login has expired.", ServiceError.credentialRefused)
        );

    private void AddForPlayer<TRequest, TAnswer>(string name, Func<Account, TRequest, Result<TAnswer>> operation)
        where TRequest : class => AddForPlayer<TRequest, TAnswer>(name, (account, _, request) => operation(account, request));

    private void AddForServer<TRequest, TAnswer>(string name, Func<Caller, TRequest, Result<TAnswer>> operation)
        where TRequest : class =>
        _dispatcher.Add<TRequest, TAnswer>(
            "server/" + name,
            (caller, key, request) =>
                _keys.IsKey(key) ? operation(caller, request) : Refusal.Because("The Server's Key Is Wrong", ServiceError.credentialRefused)
        );

    /// <summary>A server learns about and rewards only those who play there.</summary>
    private void AddForAdmitted<TAnswer>(string name, Func<Account, PlayerRequest, Result<TAnswer>> operation) =>
        AddForServer<PlayerRequest, TAnswer>(
            name,
            (_, request) =>
                _servers.HasAdmitted(request.lobbyId, request.playerId) && _accounts.Find(request.playerId) is { } account
                    ? operation(account, request)
                    : Refusal.Because("The Player Is Not On This Server")
        );

    private TitleDataAnswer GetTitleData() => new() { data = new(_catalogue.titleData) { ["scriptPassword"] = _keys.scriptPassword } };

    private Result<AddPlayerAnswer> AddPlayer(AddPlayerRequest request) =>
        _matchmaking.Redeem(request.lobbyId, request.ticket) is { } playerId
            ? new AddPlayerAnswer { playerId = playerId, displayName = _accounts.GetShownName(playerId) }
            : Refusal.Because("The Ticket Is Not Valid");

    private PlayerInfoAnswer GetPlayerInfo(Account account) =>
        new() { playerData = _playerData.Write(account), inventory = _playerData.ListItems(account) };
}
