using System.Net;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>The part of the transport that differs between a server and a client.</summary>
internal abstract class NetworkTransportRole(NetworkTransportManager transport, NetManager netManager)
{
    protected readonly NetworkTransportManager transport = transport;
    protected readonly NetManager netManager = netManager;

    private static readonly byte[] _refusal = [0];

    protected static NetworkTransportManagerConfiguration configuration => NetworkTransportManager.configuration;

    public abstract void Start();

    public virtual void AnswerRequest(ConnectionRequest request) => Refuse(request);

    /// <summary>
    /// Refuses once and keeps nothing, because anybody can send thousands of requests a second. Without any data the library
    /// would not even answer; its gentler way keeps a peer for each address.
    /// </summary>
    public static void Refuse(ConnectionRequest request) => request.RejectForce(_refusal);

    public abstract void OnPeerConnected(NetPeer peer);

    /// <param name="peer">Null when the address could not be resolved.</param>
    public abstract void OnPeerDisconnected(NetPeer? peer, DisconnectInfo info);
    public abstract void OnNetworkReceive(NetPeer peer, NetPacketReader data);

    public virtual void OnNetworkReceiveUnconnected(IPEndPoint sender, NetPacketReader data) { }

    public virtual void Update() { }

    /// <summary>Null for a peer that is not admitted yet, or is being disconnected.</summary>
    public abstract NetworkTransportConnection? GetConnection(NetPeer peer);

    /// <summary>
    /// Disconnects the peer and ignores whatever it still sends. The cleanup follows in
    /// <see cref="OnPeerDisconnected"/>.
    /// </summary>
    public abstract void Disconnect(NetworkTransportConnection connection, string reason);

    /// <summary>Called after the library has stopped; no more events will come.</summary>
    public virtual void Close() { }

    /// <summary>
    /// Opens the port; 0 takes any free one. Windows asks its user as soon as other machines could reach the game, so it listens to them
    /// only if they take part.
    /// </summary>
    protected static bool Listen(NetManager netManager, int port, bool onlyThisMachine)
    {
        var address = onlyThisMachine ? IPAddress.Loopback : IPAddress.Any;
        var address6 = onlyThisMachine ? IPAddress.IPv6Loopback : IPAddress.IPv6Any;
        return NetworkSimulation.current == null
            ? netManager.Start(address, address6, port)
            : netManager.StartInManualMode(address, address6, port);
    }
}
