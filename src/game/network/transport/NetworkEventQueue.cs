using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Utilities.Networking;

internal enum NetworkEventType
{
    Connected,
    Disconnected,
    Received,
    ReceivedUnconnected,
    PingAnswered,
    Failed,
}

/// <summary>One event of the network library. Only the fields of its type are set.</summary>
internal readonly record struct NetworkEvent(
    NetworkEventType type,
    NetPeer? peer = null,
    NetPacketReader? data = null,
    DisconnectInfo disconnectInfo = default,
    SocketError error = default,
    int roundTripTime = 0,
    IPEndPoint? sender = null
);

/// <summary>
/// Queues the network library's events until the transport handles them. An exception inside the library's own callback
/// would lose the remaining events, and some of its methods call back before they return.
/// </summary>
internal sealed class NetworkEventQueue(Action<ConnectionRequest> answerRequest) : INetEventListener, INetLogger
{
    private readonly Queue<NetworkEvent> _events = new(256);

    public bool TryTake(out NetworkEvent networkEvent) => _events.TryDequeue(out networkEvent);

    public void OnPeerConnected(NetPeer peer) => _events.Enqueue(new(NetworkEventType.Connected, peer));

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo) =>
        _events.Enqueue(new(NetworkEventType.Disconnected, peer, disconnectInfo: disconnectInfo));

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod) =>
        _events.Enqueue(new(NetworkEventType.Received, peer, reader));

    /// <param name="latency">Half of the round trip.</param>
    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) =>
        _events.Enqueue(new(NetworkEventType.PingAnswered, peer, roundTripTime: latency * 2));

    public void OnNetworkError(IPEndPoint endPoint, SocketError socketError) =>
        _events.Enqueue(new(NetworkEventType.Failed, error: socketError));

    public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType) =>
        _events.Enqueue(new(NetworkEventType.ReceivedUnconnected, data: reader, sender: remoteEndPoint));

    /// <summary>The only event that must be answered inside the callback.</summary>
    public void OnConnectionRequest(ConnectionRequest request)
    {
        try
        {
            answerRequest(request);
        }
        catch (Exception exception)
        {
            Log.Error("Connection Request Failed: " + exception);
            NetworkTransportRole.Refuse(request);
        }
    }

    /// <summary>Ignores the library's log: it writes a line for every malformed datagram, and anybody can send millions.</summary>
    public void WriteNet(NetLogLevel level, string str, params object[] args) { }
}
