using LiteNetLib;

namespace Utilities.Networking;

/// <summary>What a server and a client do differently with the same transport.</summary>
/// <param name="connectId">The key that both must hold.</param>
internal abstract class NetworkTransportRole(NetworkTransportManager transport, NetManager netManager, string connectId)
{
    protected readonly NetworkTransportManager transport = transport;
    protected readonly NetManager netManager = netManager;
    protected readonly string connectId = connectId;

    protected static NetworkTransportManagerConfiguration configuration => NetworkTransportManager.configuration;

    public abstract void Start();

    public virtual void AnswerRequest(ConnectionRequest request) => request.Reject();

    public abstract void OnPeerConnected(NetPeer peer);

    /// <param name="peer">None when not even its address was found.</param>
    public abstract void OnPeerDisconnected(NetPeer? peer, DisconnectInfo info);
    public abstract void OnNetworkReceive(NetPeer peer, NetPacketReader data);
    public abstract void Update();

    /// <summary>None for a peer that is not admitted or that is being dropped.</summary>
    public abstract NetworkTransportConnection? GetConnection(NetPeer peer);

    /// <summary>Drops the peer. The rest follows when the library reports it; until then the peer is not heard.</summary>
    public abstract void Disconnect(NetworkTransportConnection connection, string reason);

    /// <summary>The library has stopped and nothing more will be reported.</summary>
    public virtual void Close() { }

    /// <summary>Listens on the port; 0 is any free one.</summary>
    protected bool Listen(int port) => NetworkSimulation.current == null ? netManager.Start(port) : netManager.StartInManualMode(port);
}
