using System.Net;
using System.Net.Sockets;

namespace Backend;

/// <summary>A running game server and who plays there. It lives in memory: a restarted backend learns it from the next KeepAlive.</summary>
internal sealed class GameServer(string lobbyId)
{
    public readonly string lobbyId = lobbyId;
    public string buildVersion = "";
    public string gameMode = "";
    public IPAddress? address;
    public IPAddress? address6;

    /// <summary>It runs on the backend's own machine.</summary>
    public bool isBesideBackend;
    public int port;
    public Dictionary<string, string> tags = [];
    public long lastSeen;

    /// <summary>Since its last KeepAlive it was given more time for the next one.</summary>
    public bool hadMoreTime;

    /// <summary>Set by each KeepAlive, or by SetGameServerInstanceState.</summary>
    public bool closed;

    /// <summary>It is about to end, and never opens again.</summary>
    public bool deregistered;

    /// <summary>Player ids, and when each was admitted.</summary>
    public readonly Dictionary<string, long> players = [];

    public bool isOpen => port != 0 && !closed && !deregistered;

    public bool HasTags(Dictionary<string, string> wanted)
    {
        foreach (var (name, value) in wanted)
            if (tags.GetValueOrDefault(name) != value)
                return false;
        return true;
    }

    /// <summary>
    /// The address that leads this caller to the server. One on the backend's machine is reached where the backend is, but through a
    /// router at the address that it names.
    /// </summary>
    public string GetAddress(Caller caller, AddressFamily family)
    {
        var known = family == AddressFamily.InterNetwork ? address : address6;
        bool namesAddress = !IPAddress.IsLoopback(address ?? address6 ?? IPAddress.Loopback);
        if (isBesideBackend && !(caller.isForwarded && namesAddress))
            known = caller.backendAddress.Simplify() is { } own && own.AddressFamily == family ? own : null;
        return known?.ToString() ?? "";
    }
}
