using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Tests.OfNetwork;

/// <summary>A peer without the game, which can send any bytes over the library's protocol.</summary>
internal sealed class RawPeer : INetEventListener, IDisposable
{
    public bool isConnected => _peer is { ConnectionState: ConnectionState.Connected };
    public int port => _net.LocalPort;
    public long receivedBytes => _net.Statistics.BytesReceived;
    public readonly Queue<byte[]> received = [];

    private readonly NetManager _net;
    private readonly string _key;
    private NetPeer? _peer;

    /// <param name="serverPort">The server to connect to; null makes this a server that accepts everybody.</param>
    /// <param name="isDeaf">Acknowledges nothing.</param>
    /// <param name="addressV4">With another address than the default it can only be reached through IPv6.</param>
    public RawPeer(int? serverPort = null, string addressV4 = "127.0.0.1", bool isDeaf = false, string key = "rover")
    {
        _key = key;
        _net = new NetManager(this, isDeaf ? new DeafLayer() : null)
        {
            IPv6Enabled = addressV4 != "127.0.0.1",
            AutoRecycle = true,
            EnableStatistics = true,
            UnconnectedMessagesEnabled = true,
        };
        _net.StartInManualMode(IPAddress.Parse(addressV4), IPAddress.IPv6Loopback, 0);
        if (serverPort != null)
            _net.Connect("127.0.0.1", serverPort.Value, key);
    }

    public void Send(byte[] data, DeliveryMethod method = DeliveryMethod.ReliableOrdered) => _peer?.Send(data, method);

    public void RunFrame()
    {
        _net.PollEvents();
        _net.ManualUpdate(20);
    }

    public void Dispose() => _net.Stop();

    public void OnConnectionRequest(ConnectionRequest request) => request.Accept();

    public void OnPeerConnected(NetPeer peer) => _peer = peer;

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo info) { }

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method) =>
        received.Enqueue(reader.GetRemainingBytes());

    public void OnNetworkError(IPEndPoint endPoint, SocketError error) { }

    public void OnNetworkReceiveUnconnected(IPEndPoint endPoint, NetPacketReader reader, UnconnectedMessageType type) =>
        AddressCookie.Show(reader.GetRemainingBytesSpan(), _net, _net.FirstPeer, _key);

    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }
}
