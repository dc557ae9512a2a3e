using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;

namespace Bench;

/// <summary>Many clients on one thread. Each sends a ticket, then a small message in every frame.</summary>
internal sealed class BenchClients : INetEventListener
{
    private const int frameMS = 16;

    public long receivedBytes => _clients.Sum(static client => client.Statistics.BytesReceived);

    /// <summary>Bytes that the clients allocated, to subtract them from the server's.</summary>
    public long garbage { get; private set; }

    private readonly NetManager[] _clients;
    private readonly ManualResetEvent _over = new(false);
    private readonly Thread _thread;
    private readonly byte[] _input = [1, .. new byte[15]]; // a request for object 0, which is none

    public BenchClients(int count, int port, string connectId = "")
    {
        _clients = new NetManager[count];
        for (var i = 0; i < count; i++)
        {
            _clients[i] = new NetManager(this)
            {
                IPv6Enabled = false,
                AutoRecycle = true,
                EnableStatistics = true,
            };
            _clients[i].StartInManualMode(IPAddress.Loopback, IPAddress.IPv6Loopback, 0);
            _clients[i].Connect("127.0.0.1", port, connectId);
        }
        _thread = new Thread(Run) { IsBackground = true };
        _thread.Start();
    }

    public void Stop()
    {
        _over.Set();
        _thread.Join();
        foreach (var client in _clients)
            client.Stop();
    }

    private void Run()
    {
        while (!_over.WaitOne(frameMS))
        {
            foreach (var client in _clients)
            {
                client.PollEvents();
                client.FirstPeer?.Send(_input, DeliveryMethod.ReliableOrdered);
                client.ManualUpdate(frameMS);
            }
            garbage = GC.GetAllocatedBytesForCurrentThread();
        }
    }

    public void OnPeerConnected(NetPeer peer) => peer.Send(Encoding.ASCII.GetBytes("ticket"), DeliveryMethod.ReliableOrdered);

    public void OnConnectionRequest(ConnectionRequest request) => request.Reject();

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo info) { }

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method) { }

    public void OnNetworkError(IPEndPoint endPoint, SocketError error) { }

    public void OnNetworkReceiveUnconnected(IPEndPoint endPoint, NetPacketReader reader, UnconnectedMessageType type) { }

    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }
}
