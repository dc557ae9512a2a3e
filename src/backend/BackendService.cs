/*
 * Builds all parts of the backend, registers each operation under a path and passes requests to
 * the dispatcher. Open creates the service only if the database opens, and the constructor then
 * wires the parts and fills the dispatcher. Answer leads through the dispatcher to a registered
 * operation, whose wrapper checks the session ticket or the server's key before the real work
 * starts. Players and game servers meet in Account.lobbyId: AddPlayer sets it, and operations on
 * admitted players compare it with the lobby in the request. A server must therefore add a player
 * before it can ask about or reward that player.
 */
namespace Backend;

/// <summary>
/// The backend without its network: takes a request as text and answers it. The program feeds it over HTTP, tests by a direct
/// call.
/// </summary>
public sealed class BackendService : IDisposable
{
    /// <summary>A fault of ours, to be logged. The text holds nothing that players or servers sent.</summary>
    public event Action<string>? onFault;

    /// <summary>A game server on this computer is open at this port.</summary>
    public event Action<int>? onServerReported;

    private readonly Catalogue _catalogue;
    private readonly ServerKeys _keys;
    private readonly Database _database;
    private readonly Dispatcher _dispatcher;
    private readonly Identity _identity;
    private readonly Accounts _accounts;
    /// <summary>
    /// Shared with the logins, but owned here, so Dispose releases it.
    /// </summary>
    private readonly AccountLimit _limit = new();
    private readonly Logins _logins;
    private readonly PlayerData _playerData;
    private readonly GameServers _servers;
    private readonly Matchmaking _matchmaking;
    private readonly Friends _friends;
    private readonly Invites _invites;
    private readonly Leaderboards _leaderboards;
    private readonly Tutorial _tutorial;
    private readonly ChestSlots _slots;
    private readonly DailyChests _dailyChests;
    private readonly Capsules _capsules;
    private readonly Functions _functions;

    /// <summary>
    /// The order of these lines matters. A part gets the others from their fields as it is built,
    /// so a line moved above one that it needs would pass null: _slots, for example, takes
    /// _tutorial, and _accounts takes _playerData.
    /// </summary>
    private BackendService(Catalogue catalogue, ServerKeys keys, Database database, TimeProvider time, RandomGenerator random)
    {
        _catalogue = catalogue;
        _keys = keys;
        _database = database;
        _identity = new(database);
        var clock = new Clock(time);
        _playerData = new(catalogue, clock);
        _accounts = new(database, new(catalogue, _playerData, clock));
        // The lambda reads the event at the time of a fault. Passing onFault itself would hand
        // over null, since nobody can have subscribed while the constructor still runs.
        _dispatcher = new(database, _accounts, clock, fault => onFault?.Invoke(fault));
        _logins = new(catalogue, database, _accounts, _playerData, clock, _limit);
        _servers = new(clock);
        _matchmaking = new(catalogue, _servers, clock);
        _invites = new(database, _accounts, clock);
        _friends = new(_accounts, _invites);
        _leaderboards = new(database, clock);
        var rewards = new Rewards(catalogue, random, clock);
        _tutorial = new(catalogue, _playerData, rewards);
        _slots = new(catalogue, _playerData, rewards, _tutorial, clock);
        _dailyChests = new(catalogue, rewards, clock);
        _capsules = new(catalogue, _playerData, rewards);
        var tankStore = new TankStore(catalogue, rewards, random, clock);
        _functions = new(_friends, new(catalogue), _slots, _dailyChests, _capsules, tankStore, _tutorial);

        // Registration comes after all fields are set, because a method group such as
        // _invites.Open binds to the object that the field holds at that moment.
        AddLogins();
        // The objects made here and in the next line have no field; the registered operations hold
        // on to them.
        AddPlayerOperations(new(_accounts), new(catalogue), new(catalogue, rewards, clock));
        AddServerOperations(new(database, _accounts, _leaderboards, clock));
    }

    /// <summary>Null when the file cannot be used; the problem is a sentence for whoever starts the backend.</summary>
    public static BackendService? Open(
        Catalogue catalogue,
        ServerKeys keys,
        string databaseFile,
        TimeProvider time,
        RandomGenerator random,
        out string problem
    ) => Database.Open(databaseFile, out problem) is { } database ? new(catalogue, keys, database, time, random) : null;

    /// <param name="path">"client/Matchmake", "server/StartServer"</param>
    /// <param name="credential">The session ticket of a player, or the key of a game server.</param>
    /// <returns>The answer's envelope as JSON.</returns>
    public Task<string> Answer(Caller caller, string path, string? credential, string body, CancellationToken cancelled = default) =>
        _dispatcher.Answer(caller, path, credential, body, cancelled);

    /// <summary>Tells which backend this is. A game that sends a challenge also gets the proof that it is at the place where the game asked.</summary>
    public HelloAnswer Greet(string place, string challenge)
    {
        // The id and version are filled in before Prove receives the answer.
        var hello = new HelloAnswer { titleId = _catalogue.titleId, version = _catalogue.version };
        if (challenge != "")
            _identity.Prove(hello, place, challenge);
        return hello;
    }

    public void Dispose()
    {
        // The dispatcher goes first and the database after the identity, because both were built
        // on the database and must not outlive it.
        _dispatcher.Dispose();
        _identity.Dispose();
        _database.Dispose();
        _limit.Dispose();
    }

    private void AddLogins()
    {
        // The three device logins share one method and differ only in the field of the request
        // that holds the device's id.
        AddLogin("LoginWithCustomID", (caller, login) => _logins.LogInWithDevice(caller, login, login.customId));
        AddLogin("LoginWithAndroidDeviceID", (caller, login) => _logins.LogInWithDevice(caller, login, login.androidDeviceId));
        AddLogin("LoginWithIOSDeviceID", (caller, login) => _logins.LogInWithDevice(caller, login, login.deviceId));
        AddLogin("LoginWithGoogleAccount", _logins.LogInWithSignIn);
    }

    /// <summary>
    /// The names are part of the protocol: a request finds its operation by "client/" and this
    /// name, so a changed name cuts off the games that still send the old one. The type arguments
    /// fix what the body is read as and what the answer holds.
    /// </summary>
    private void AddPlayerOperations(Names names, Stores stores, Purchases purchases)
    {
        AddForPlayer<LinkRequest, Nothing>("LinkAndroidDeviceID", _logins.LinkDevice);
        AddForPlayer<LinkRequest, Nothing>("LinkGoogleAccount", _logins.LinkSignIn);
        AddForPlayer<IdsFromSignInRequest, IdsFromSignInAnswer>("GetPlayFabIDsFromGoogleIDs", static (_, _) => new IdsFromSignInAnswer());
        AddForPlayer<DisplayNameMessage, DisplayNameMessage>("UpdateUserTitleDisplayName", names.Change);
        AddForPlayer<Nothing, FriendsAnswer>("GetFriendsList", (account, _) => _friends.List(account));
        AddForPlayer<Nothing, InviteMessage>("CreateInvite", (account, _) => _invites.Create(account));
        AddForPlayer<InviteMessage, OpenInviteAnswer>("OpenInvite", _invites.Open);
        AddForPlayer<Nothing, InventoryAnswer>("GetUserInventory", (account, _) => GetInventory(account));
        AddForPlayer<NewsRequest, NewsAnswer>("GetTitleNews", (_, request) => GetNews(request));
        AddForPlayer<LeaderboardRequest, LeaderboardAnswer>("GetLeaderboard", (_, request) => _leaderboards.GetRows(request));
        AddForPlayer<StoreRequest, StoreAnswer>("GetStoreItems", (_, request) => stores.List(request));
        AddForPlayer<PurchaseRequest, PurchaseAnswer>("PurchaseItem", stores.Buy);
        AddForPlayer<ConsumeRequest, Nothing>("ConsumeItem", Stores.Consume);
        AddForPlayer<StartPurchaseRequest, StartPurchaseAnswer>("StartPurchase", purchases.Start);
        AddForPlayer<FinishPurchaseRequest, Nothing>("FinishPurchase", purchases.Finish);
        AddForPlayer<ScriptRequest, ScriptAnswer>("ExecuteCloudScript", _functions.Execute);
        // Takes the overload with three parameters, because listing games depends on the caller
        // and not on the account.
        AddForPlayer<GamesRequest, GamesAnswer>("GetCurrentGames", (_, caller, request) => _matchmaking.ListGames(caller, request));
        AddForPlayer<MatchmakeRequest, MatchmakeAnswer>("Matchmake", _matchmaking.Matchmake);
    }

    /// <summary>
    /// Three helpers add up their checks. AddForServer wants the server's key, AddForAdmitted also
    /// a player in the same lobby, and AddGrant the script password on top. A new operation that
    /// acts on one player's account belongs to one of the latter two, as they look up the account
    /// and compare the lobby.
    /// </summary>
    private void AddServerOperations(TitleEvents events)
    {
        AddForServer<Nothing, StartServerAnswer>("StartServer", static (_, _) => GameServers.Start());
        AddForServer<Nothing, TitleDataAnswer>("GetTitleData", (_, _) => GetTitleData());
        // Goes through a method of this class, since a server on this computer must also be
        // reported by the event.
        AddForServer<KeepAliveRequest, Nothing>("KeepAlive", KeepServerAlive);
        AddForServer<ServerStateRequest, Nothing>("SetGameServerInstanceState", (_, request) => _servers.SetState(request));
        AddForServer<ServerStateRequest, Nothing>("DeregisterServer", (_, request) => _servers.Deregister(request));
        AddForServer<AddPlayerRequest, AddPlayerAnswer>("AddPlayer", (_, request) => AddPlayer(request));
        AddForServer<PlayerRequest, Nothing>("RemovePlayer", (_, request) => _servers.RemovePlayer(request));
        AddForServer<TitleEventRequest, Nothing>("WriteTitleEvent", (_, request) => events.Write(request));
        AddForAdmitted<FriendsAnswer>("GetFriends", (account, _) => _friends.List(account));
        AddForAdmitted<PlayerInfoAnswer>("GetPlayerCombinedInfo", (account, _) => GetPlayerInfo(account));
        AddForAdmitted<TutorialChest>("GivePlayerTutorialChest", (account, _) => _tutorial.GiveChest(account));
        // A chest passes the key check, then the lobby check, then the password check, and only
        // then reaches _slots. The first check that fails decides the refusal.
        AddGrant<DroppedChest>("GivePlayerChest", (account, _) => _slots.GiveMatchChest(account));
        AddGrant<GiveEngramAnswer>("GivePlayerEngram", (account, _) => _capsules.Give(account));
        AddGrant<GiveStarsAnswer>("GivePlayerStars", (account, request) => _dailyChests.GiveStars(account, request.stars));
    }

    /// <summary>
    /// The credential is ignored, as a player who logs in has no session ticket yet.
    /// </summary>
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
                    : Refusal.Because(PlayerMessages.loginExpired, ServiceError.credentialRefused)
        );

    /// <summary>
    /// For operations that need no caller. It wraps the operation and uses the overload above, so
    /// the ticket is checked in one place only.
    /// </summary>
    private void AddForPlayer<TRequest, TAnswer>(string name, Func<Account, TRequest, Result<TAnswer>> operation)
        where TRequest : class => AddForPlayer<TRequest, TAnswer>(name, (account, _, request) => operation(account, request));

    /// <summary>
    /// The operation gets the caller but not the key, which has done its work once IsKey accepts
    /// it.
    /// </summary>
    private void AddForServer<TRequest, TAnswer>(string name, Func<Caller, TRequest, Result<TAnswer>> operation)
        where TRequest : class =>
        _dispatcher.Add<TRequest, TAnswer>(
            "server/" + name,
            (caller, key, request) =>
                _keys.IsKey(key) ? operation(caller, request) : Refusal.Because("The Server's Key Is Wrong", ServiceError.credentialRefused)
        );

    /// <summary>A server learns about and rewards only those whom it has admitted with a ticket.</summary>
    private void AddForAdmitted<TAnswer>(string name, Func<Account, PlayerRequest, Result<TAnswer>> operation) =>
        AddForServer<PlayerRequest, TAnswer>(
            name,
            (_, request) =>
                _accounts.Find(request.playerId) is { } account && account.lobbyId == request.lobbyId
                    ? operation(account, request)
                    : Refusal.Because("The Player Is Not On This Server")
        );

    /// <summary>Rewards of a match also need the script password.</summary>
    private void AddGrant<TAnswer>(string name, Func<Account, PlayerRequest, Result<TAnswer>> operation) =>
        AddForAdmitted<TAnswer>(
            name,
            (account, request) =>
                _keys.IsPassword(request.password) ? operation(account, request) : Refusal.Because("The Script Password Is Wrong")
        );

    /// <summary>
    /// This is where a server with the right key learns the password that AddGrant asks for later.
    /// It is set on a newly built object, under a name that replaces an entry of the same name.
    /// </summary>
    private TitleDataAnswer GetTitleData() => new() { data = new(_catalogue.titleData) { ["scriptPassword"] = _keys.scriptPassword } };

    private Result<Nothing> KeepServerAlive(Caller caller, KeepAliveRequest request)
    {
        var result = _servers.KeepAlive(caller, request);
        // Reported only if the servers accepted the message and it came from this computer; the
        // port is the one that the request states.
        if (result.isKept && caller.isLocal)
            onServerReported?.Invoke(request.port);
        return result;
    }

    private Result<AddPlayerAnswer> AddPlayer(AddPlayerRequest request)
    {
        // Both must succeed: the ticket has to give a player's id for this lobby, and that id has
        // to belong to an account. Either failure gets the same refusal.
        if (_matchmaking.Redeem(request.lobbyId, request.ticket) is not { } playerId || _accounts.Find(playerId) is not { } account)
            return Refusal.Because("The Ticket Is Not Valid");
        // From here on AddForAdmitted accepts this lobby for the player. An account holds one
        // lobby at a time, so admission to a second one makes the first server's requests about
        // the player fail.
        account.lobbyId = request.lobbyId;
        return new AddPlayerAnswer { playerId = playerId, displayName = account.name ?? Account.nameless };
    }

    /// <summary>
    /// Takes from the front in the catalogue's order. A count above the number of news gives them
    /// all, and zero or less gives an empty list.
    /// </summary>
    private Result<NewsAnswer> GetNews(NewsRequest request) => new NewsAnswer { news = [.. _catalogue.news.Take(request.count)] };

    /// <summary>
    /// The name goes out as it is, so it is null for a player without one, whereas AddPlayer sends
    /// Account.nameless to the server instead.
    /// </summary>
    private InventoryAnswer GetInventory(Account account) =>
        new()
        {
            displayName = account.name,
            inventory = _playerData.ListItems(account),
            virtualCurrency = PlayerData.GetBalances(account),
            userReadOnlyData = _playerData.Write(account),
        };

    /// <summary>
    /// Uses the same Write and ListItems as GetInventory, so a change to either reaches both the
    /// player's game and the server. Name and balances are left out here.
    /// </summary>
    private PlayerInfoAnswer GetPlayerInfo(Account account) =>
        new() { playerData = _playerData.Write(account), inventory = _playerData.ListItems(account) };
}
