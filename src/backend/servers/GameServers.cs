using System.Net;
using System.Net.Sockets;

namespace Backend;

/// <summary>The game servers that report themselves, and who plays there.</summary>
internal sealed class GameServers(Clock clock)
{
    private const int lobbyIdBits = 128;
    private const long maxSilence = 35 * Clock.second;

    /// <summary>A KeepAlive that left before a player was admitted does not name that player yet.</summary>
    private const long admissionTime = 15 * Clock.second;

    /// <summary>By time of registration.</summary>
    private readonly List<GameServer> _servers = [];
    private long _lastLook;

    public static StartServerAnswer Start() => new() { lobbyId = Secrets.Make(lobbyIdBits) };

    /// <summary>Those that take players.</summary>
    public IEnumerable<GameServer> open
    {
        get
        {
            DropSilentOnes();
            return _servers.Where(static server => server.isOpen);
        }
    }

    public GameServer? Find(string lobbyId)
    {
        DropSilentOnes();
        return _servers.Find(server => server.lobbyId == lobbyId);
    }

    public Result<Nothing> KeepAlive(Caller caller, KeepAliveRequest request)
    {
        if (request.lobbyId.Length != lobbyIdBits / 4 || !request.lobbyId.All(char.IsAsciiHexDigit))
            return Refusal.Because("No Lobby Has This Id");
        if (request.port is < 1 or > ushort.MaxValue)
            return Refusal.Because("Port Out Of Range: " + request.port);
        if (!ReadAddress(request.address, out var address) || !ReadAddress(request.address6, out var address6))
            return Refusal.Because("Addresses Are Numeric");
        address ??= caller.address.Simplify();

        var server = Find(request.lobbyId);
        if (server == null)
            _servers.Add(server = new(request.lobbyId));
        server.address = PickFamily(AddressFamily.InterNetwork, address, address6);
        server.address6 = PickFamily(AddressFamily.InterNetworkV6, address6, address);
        server.isBesideBackend = caller.isLocal;
        server.port = request.port;
        server.buildVersion = request.buildVersion;
        server.gameMode = request.gameMode;
        server.tags = request.tags;
        server.closed = request.closed;
        server.lastSeen = clock.now;
        server.hadMoreTime = false;
        ReplacePlayers(server, request.playerIds);
        // It ended without a word, or this one could not have its port.
        _servers.RemoveAll(other => other != server && other.port == server.port && HaveSameAddress(other, server));
        return new Nothing();
    }

    public Result<Nothing> SetState(ServerStateRequest request)
    {
        if (Find(request.lobbyId) is { } server)
            server.closed = request.closed;
        return new Nothing();
    }

    public Result<Nothing> Deregister(ServerStateRequest request)
    {
        if (Find(request.lobbyId) is { } server)
            server.deregistered = true;
        return new Nothing();
    }

    public Result<Nothing> RemovePlayer(PlayerRequest request)
    {
        Find(request.lobbyId)?.players.Remove(request.playerId);
        return new Nothing();
    }

    private void DropSilentOnes()
    {
        long pause = clock.now - _lastLook;
        _lastLook = clock.now;
        // Running servers report far more often. So this computer has slept, and they with it, or its clock was set. But they may also have
        // crashed: so each gets more time only once.
        if (Math.Abs(pause) > maxSilence)
            foreach (var server in _servers.Where(static server => !server.hadMoreTime))
            {
                server.lastSeen += pause;
                server.hadMoreTime = true;
            }
        _servers.RemoveAll(server => server.lastSeen + maxSilence < clock.now);
    }

    private void ReplacePlayers(GameServer server, List<string> playerIds)
    {
        foreach (var (id, admitted) in server.players)
            if (!playerIds.Contains(id) && admitted + admissionTime < clock.now)
                server.players.Remove(id);
        foreach (var id in playerIds)
            server.players.TryAdd(id, 0);
    }

    /// <summary>No text gives no address; false for a text that is none.</summary>
    private static bool ReadAddress(string? text, out IPAddress? address)
    {
        address = null;
        return string.IsNullOrEmpty(text) || IPAddress.TryParse(text, out address);
    }

    private static IPAddress? PickFamily(AddressFamily family, params ReadOnlySpan<IPAddress?> addresses)
    {
        foreach (var address in addresses)
            if (address?.AddressFamily == family)
                return address;
        return null;
    }

    private static bool HaveSameAddress(GameServer one, GameServer other) =>
        Equals(one.address, other.address) && Equals(one.address6, other.address6);
}
