using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Measures how long a game server takes to answer, with a datagram to its own port that needs no connection. The system's ping
/// would need rights that players lack.
/// </summary>
internal sealed class ServerPing : INetEventListener, IDisposable
{
    private static readonly byte[] _question = "ping"u8.ToArray();

    private readonly NetManager? _netManager;
    private readonly long _start;
    private volatile int _time = -1;

    /// <summary>In milliseconds, at least 1; -1 without an answer.</summary>
    public int time => _time;

    /// <param name="address">Without a numeric address the ping is done at once.</param>
    public ServerPing(string? address, int port)
    {
        if (!IPAddress.TryParse(address, out var numericAddress) || port is <= 0 or > IPEndPoint.MaxPort)
            return;
        // Notices the answer at once, on the library's thread: the next frame would be too late to measure it.
        _netManager = new NetManager(this)
        {
            UnconnectedMessagesEnabled = true,
            AutoRecycle = true,
            UnsyncedEvents = true,
        };
        bool isOpen = NetworkTransportRole.Listen(_netManager, port: 0, IPAddress.IsLoopback(numericAddress));
        _start = GetMilliseconds();
        if (!isOpen || !Send(_netManager, new(numericAddress, port)))
            Dispose();
    }

    public bool isDone
    {
        get
        {
            if (_netManager is not { IsRunning: true })
                return true;
            _netManager.PollEvents();
            return time >= 0;
        }
    }

    /// <summary>Question and answer are the same.</summary>
    public static bool Send(NetManager netManager, IPEndPoint receiver) => netManager.SendUnconnectedMessage(_question, receiver);

    public static bool IsQuestion(ReadOnlySpan<byte> datagram) =>
        datagram.Length == NetConstants.HeaderSize + _question.Length && datagram.EndsWith(_question);

    public void Dispose() => _netManager?.Stop();

    void INetEventListener.OnNetworkReceiveUnconnected(IPEndPoint sender, NetPacketReader datagram, UnconnectedMessageType type)
    {
        if (_time < 0)
            _time = (int)Math.Max(1, GetMilliseconds() - _start);
    }

    private static long GetMilliseconds() =>
        NetworkSimulation.current?.milliseconds() ?? Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 1000);

    void INetEventListener.OnConnectionRequest(ConnectionRequest request) => NetworkTransportRole.Refuse(request);

    void INetEventListener.OnPeerConnected(NetPeer peer) { }

    void INetEventListener.OnPeerDisconnected(NetPeer peer, DisconnectInfo info) { }

    void INetEventListener.OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method) { }

    void INetEventListener.OnNetworkError(IPEndPoint sender, SocketError error) { }

    void INetEventListener.OnNetworkLatencyUpdate(NetPeer peer, int latency) { }
}
