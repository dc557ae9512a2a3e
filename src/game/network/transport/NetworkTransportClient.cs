using System.Net;
using System.Net.Sockets;
using System.Text;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// The client's side of the transport: connects to the server, sends the connection ticket and leaves when the server
/// times out.
/// </summary>
/// <param name="connectId">The connection key, which must be the same on both sides.</param>
internal sealed class NetworkTransportClient(NetworkTransportManager transport, NetManager netManager, string connectId)
    : NetworkTransportRole(transport, netManager)
{
    // The library asks every half second.
    private const int attempts = 5;
    private const int attemptsWithCookie = 30; // somebody is there, but a host that still loads its arena answers only after that

    private NetPeer? _server; // of the newest attempt to connect
    private byte[] _cookie = [];
    private bool _hasFailed;
    private bool _triedIPV6;
    private bool _leaving;

    public override void Start()
    {
        Listen(netManager, port: 0, IsThisMachine(configuration.ipV4) && IsThisMachine(configuration.ipV6));
        Connect(configuration.ipV4);
    }

    /// <summary>True also without an address.</summary>
    private static bool IsThisMachine(string address) =>
        string.IsNullOrEmpty(address) || (IPAddress.TryParse(address, out var numericAddress) && IPAddress.IsLoopback(numericAddress));

    private void Connect(string address)
    {
        netManager.MaxConnectAttempts = attempts;
        _server = netManager.Connect(address, configuration.port, connectId);
    }

    /// <summary>The server's answer to the first request is an <see cref="AddressCookie"/>.</summary>
    public override void OnNetworkReceiveUnconnected(IPEndPoint sender, NetPacketReader data)
    {
        var cookie = data.GetRemainingBytes();
        if (!sender.Equals(_server) || cookie.SequenceEqual(_cookie)) // the same when it was asked twice
            return;
        _cookie = cookie;
        _hasFailed = false;
        netManager.MaxConnectAttempts = attemptsWithCookie;
        _server = AddressCookie.Show(_cookie, netManager, _server!, connectId);
    }

    public override void OnPeerConnected(NetPeer peer)
    {
        _triedIPV6 = true; // do not try the other address after a successful connection
        transport.clientConnection = new NetworkTransportConnection(peer, userId: null, displayName: null);
        if (configuration.hasTicket)
            SendConnectionTicket(peer);
    }

    private static void SendConnectionTicket(NetPeer peer) =>
        peer.Send(Encoding.ASCII.GetBytes(configuration.ticket), DeliveryMethod.ReliableOrdered);

    public override void OnNetworkReceive(NetPeer peer, NetPacketReader data)
    {
        if (GetConnection(peer) is { } connection)
            transport.ReadMessage(connection, data);
    }

    public override NetworkTransportConnection? GetConnection(NetPeer peer) =>
        !_leaving && transport.clientConnection is { } connection && ReferenceEquals(connection.peer, peer) ? connection : null;

    public override void OnPeerDisconnected(NetPeer? peer, DisconnectInfo info)
    {
        if (!ReferenceEquals(peer, _server)) // an attempt without the cookie
            return;
        switch (info.Reason)
        {
            case DisconnectReason.ConnectionFailed
            or DisconnectReason.HostUnreachable
            or DisconnectReason.NetworkUnreachable
            or DisconnectReason.UnknownHost:
                _hasFailed = true;
                break;
            case DisconnectReason.ConnectionRejected or DisconnectReason.InvalidProtocol:
                DisconnectClient("Connection Failed");
                break;
            case DisconnectReason.Timeout:
                DisconnectClient("Connection Timed Out");
                break;
            case DisconnectReason.RemoteConnectionClose or DisconnectReason.Reconnect or DisconnectReason.PeerNotFound:
                DisconnectClient(DescribeDismissal(info));
                break;
            case DisconnectReason.DisconnectPeerCalled when _leaving:
                DisconnectClient("Server Not Understood");
                break;
            default:
                DisconnectClient(info.SocketErrorCode == SocketError.Success ? null : "Socket Receive Error");
                break;
        }
    }

    /// <summary>
    /// Gives up if nobody has answered. All attempts may be over when the frame that loads the arena ends, so the answers that came meanwhile are
    /// handled first.
    /// </summary>
    public override void Update()
    {
        if (!_hasFailed)
            return;
        _hasFailed = false;
        if (!TryIPV6())
            DisconnectClient("Connection Failed");
    }

    private static string DescribeDismissal(DisconnectInfo info)
    {
        var dismissal = info.AdditionalData is { AvailableBytes: 1 } data ? (Dismissal)data.GetByte() : Dismissal.None;
        return dismissal switch
        {
            Dismissal.JoinedAgain => "Joined Again",
            Dismissal.NoPlaceLeft => "No Place Left",
            Dismissal.TicketRefused => "Ticket Refused",
            Dismissal.Idle => "Idle",
            _ => "Remote Connection Closed",
        };
    }

    private bool TryIPV6()
    {
        if (_triedIPV6 || string.IsNullOrEmpty(configuration.ipV6))
            return false;
        _triedIPV6 = true;
        Connect(configuration.ipV6);
        return true;
    }

    private void DisconnectClient(string? error)
    {
        transport.clientConnection = null;
        NetworkTransportManager.OnDisconnected(error);
    }

    public override void Disconnect(NetworkTransportConnection connection, string reason)
    {
        if (_leaving)
            return;
        _leaving = true;
        Log.Info("Leaving Server: " + reason);
        connection.peer.Disconnect();
    }
}
