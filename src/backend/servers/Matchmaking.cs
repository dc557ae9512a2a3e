using System.Net;
using System.Net.Sockets;

namespace Backend;

/// <summary>Which servers a player is shown, and the tickets with which players join them.</summary>
internal sealed class Matchmaking(Catalogue catalogue, GameServers servers, Clock clock)
{
    private const int ticketBits = 128;
    private const long ticketTime = 120 * Clock.second;

    // Or whoever has many accounts could lock a server with tickets, and never join.
    private const long holdTime = 15 * Clock.second;
    private const int maxPlacesOfAddress = 8;

    private const int pollWaitTimeMS = 1500;

    /// <summary>Unused ones. An account has at most one, and holds a place with it for a while.</summary>
    private readonly Dictionary<string, JoinTicket> _tickets = [];

    /// <summary>Since when accounts ask for a ticket in vain.</summary>
    private readonly Dictionary<string, long> _waiting = [];

    private sealed record JoinTicket(string account, IPNetwork network, string lobbyId, long made);

    public Result<GamesAnswer> ListGames(Caller caller, GamesRequest request)
    {
        var games = servers
            .open.Where(server => server.buildVersion == request.buildVersion && server.gameMode == request.gameMode)
            .Where(server => request.tagFilter == null || request.tagFilter.includes.Exists(server.HasTags));
        return new GamesAnswer { games = games.Select(server => Describe(server, caller)).ToList() };
    }

    public Result<MatchmakeAnswer> Matchmake(Account account, Caller caller, MatchmakeRequest request)
    {
        DropExpiredTickets();
        _waiting.TryAdd(account.id, clock.now);
        var server = request.lobbyId is { } lobbyId
            ? servers.open.FirstOrDefault(server => server.lobbyId == lobbyId)
            : FindBestServer(account, request);
        if (server == null)
            return new MatchmakeAnswer { status = MatchmakeStatus.GameNotFound };
        if (HasPlace(server, account))
            return Admit(server, account, caller);
        bool mayFreeUp = server.players.Count < catalogue.maxPlayers;
        return mayFreeUp
            ? new MatchmakeAnswer { status = MatchmakeStatus.Waiting, pollWaitTimeMS = pollWaitTimeMS }
            : new MatchmakeAnswer { status = MatchmakeStatus.NoAvailableSlots };
    }

    /// <summary>The account whose ticket a game server hands in. A ticket is good once; null for any other text.</summary>
    public string? Redeem(string lobbyId, string ticket)
    {
        DropExpiredTickets();
        if (servers.Find(lobbyId) is not { } server || _tickets.GetValueOrDefault(ticket) is not { } known || known.lobbyId != lobbyId)
            return null;
        _tickets.Remove(ticket);
        server.players[known.account] = clock.now;
        return known.account;
    }

    private MatchmakeAnswer Admit(GameServer server, Account account, Caller caller)
    {
        foreach (var (old, known) in _tickets)
            if (known.account == account.id)
                _tickets.Remove(old);
        _waiting.Remove(account.id);
        var ticket = Secrets.Make(ticketBits);
        _tickets[ticket] = new(account.id, caller.network, server.lobbyId, clock.now);
        return new()
        {
            status = MatchmakeStatus.Complete,
            lobbyId = server.lobbyId,
            serverIPV4Address = server.GetAddress(caller, AddressFamily.InterNetwork),
            serverIPV6Address = server.GetAddress(caller, AddressFamily.InterNetworkV6),
            serverPort = server.port,
            ticket = ticket,
        };
    }

    /// <summary>The fullest one that is not crowded yet, else the emptiest.</summary>
    private GameServer? FindBestServer(Account account, MatchmakeRequest request)
    {
        var fitting = servers
            .open.Where(server => request.buildVersion == null || server.buildVersion == request.buildVersion)
            .Where(server => request.gameMode == null || server.gameMode == request.gameMode)
            .Where(server => HasPlace(server, account))
            .ToList();
        return fitting.Where(server => server.players.Count < catalogue.maxPreferredPlayers).MaxBy(static server => server.players.Count)
            ?? fitting.MinBy(static server => server.players.Count);
    }

    /// <summary>Who is listed there already, as after a lost connection, needs no further place.</summary>
    private bool HasPlace(GameServer server, Account account) =>
        server.players.ContainsKey(account.id) || server.players.Count + CountHeldPlaces(server, account) < catalogue.maxPlayers;

    /// <summary>
    /// For others who are about to join, and got their tickets before this player asked. So nobody waits longer than a place is held, however
    /// many accounts take tickets meanwhile.
    /// </summary>
    private int CountHeldPlaces(GameServer server, Account account) =>
        _tickets
            .Values.Where(ticket => ticket.lobbyId == server.lobbyId && ticket.made + holdTime > clock.now)
            .Where(ticket => ticket.made <= _waiting[account.id])
            .Where(ticket => ticket.account != account.id && !server.players.ContainsKey(ticket.account))
            .GroupBy(static ticket => ticket.network)
            .Sum(static tickets => Math.Min(tickets.Count(), maxPlacesOfAddress));

    private void DropExpiredTickets()
    {
        foreach (var (ticket, known) in _tickets)
            if (known.made + ticketTime < clock.now)
                _tickets.Remove(ticket);
        foreach (var (account, since) in _waiting)
            if (since + ticketTime < clock.now)
                _waiting.Remove(account);
    }

    private static ServiceGame Describe(GameServer server, Caller caller)
    {
        var address6 = server.GetAddress(caller, AddressFamily.InterNetworkV6);
        return new()
        {
            lobbyId = server.lobbyId,
            serverIPV4Address = server.GetAddress(caller, AddressFamily.InterNetwork),
            serverIPV6Address = address6,
            serverPublicDNSName = address6,
            serverPort = server.port,
            playerUserIds = [.. server.players.Keys],
            gameServerStateEnum = GameServerState.Open,
            tags = server.tags,
        };
    }
}
