using System.Net;
using System.Net.Sockets;
using System.Reflection;
using LiteNetLib;

namespace Tests;

/// <summary>A minimal server that forwards its clients' messages, to test <see cref="Peer"/> and <see cref="Relay"/>.</summary>
public sealed class Chat : Component, INetEventListener
{
    public static int received { get; private set; }

    /// <summary>A hash of all received messages and their frames.</summary>
    public static string log => _log.ToString("x16");

    private const int lines = 100;
    private const int firstFrame = 120; // by then all clients are connected
    private static ulong _log;

    private NetManager _net = null!;
    private int _said;

    public static int Host() => Open(0).LocalPort;

    public static void Join(int port) => Open(0).Connect("127.0.0.1", port, "");

    private static NetManager Open(int port)
    {
        received = 0;
        _log = 14695981039346656037;
        var net = new SceneObject("Chat").AddComponent<Chat>()._net;
        net.StartInManualMode(IPAddress.Loopback, IPAddress.IPv6Loopback, port);
        return net;
    }

    protected internal override void OnCreate() => _net = new NetManager(this) { IPv6Enabled = false, AutoRecycle = true };

    protected internal override void OnUpdate() => _net.PollEvents();

    protected internal override void OnLateUpdate()
    {
        if (Time.frame >= firstFrame && _said < lines && _net.FirstPeer is { Tag: null } server)
            server.Send([(byte)_said++], DeliveryMethod.ReliableOrdered);
        _net.ManualUpdate(Time.deltaTime * 1000);
    }

    protected internal override void OnRemove() => _net.Stop();

    public void OnConnectionRequest(ConnectionRequest request) => request.Accept().Tag = this;

    /// <summary>Turns off the library's retransmit timer, which uses the real clock: lost packets are resent in the next frame.</summary>
    public void OnPeerConnected(NetPeer peer)
    {
        peer.ResendRttMultiplier = 0;
        peer.ResendFixedDelay = 0;
        typeof(LiteNetPeer).GetField("_resendDelay", BindingFlags.NonPublic | BindingFlags.Instance)!.SetValue(peer, 0f);
    }

    public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channel, DeliveryMethod method)
    {
        received++;
        var line = reader.GetByte();
        _log = (_log ^ (ulong)(Time.frame << 8 | line)) * 1099511628211;
        if (peer.Tag != null)
            _net.SendToAll([line], DeliveryMethod.ReliableOrdered, peer);
    }

    public void OnPeerDisconnected(NetPeer peer, DisconnectInfo info) { }

    public void OnNetworkError(IPEndPoint endPoint, SocketError error) { }

    public void OnNetworkReceiveUnconnected(IPEndPoint endPoint, NetPacketReader reader, UnconnectedMessageType type) { }

    public void OnNetworkLatencyUpdate(NetPeer peer, int latency) { }
}
