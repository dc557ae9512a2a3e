using System.Globalization;
using System.Net;
using System.Text;
using BackendPlatform.Server;
using BackendPlatform.ServerModels;
using Game;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>The listening side: lets peers in by their tickets and drops those that say nothing.</summary>
internal sealed class NetworkTransportServer(NetworkTransportManager transport, NetManager netManager, string connectId, int maxConnections)
    : NetworkTransportSide(transport, netManager, connectId)
{
    private const double ticketTimeout = 10;
    private const double silenceTimeout = 90;
    private const int maxTicketBytes = 1024;

    private readonly List<Visitor> _waiting = [];
    private readonly List<NetworkTransportConnection> _silent = new(10);
    private bool _closed;

    private List<NetworkTransportConnection> connections => transport.serverConnections;

    /// <summary>A peer from its arrival to its leaving. The library gives its own numbers again at once, so this has one too.</summary>
    private sealed class Visitor(NetPeer peer)
    {
        private static long _currentId;

        public readonly long id = _currentId++;
        public readonly NetPeer peer = peer;
        public readonly double arrivalTime = Time.unscaledTime;
        public NetworkTransportConnection? connection; // none until it is admitted
        public bool ticketPending;
        public bool dropped;
    }

    public override void Start()
    {
        if (Listen(configuration.port))
            return;
        Log.Error("Port Can Not Be Opened: " + configuration.port);
        if (configuration.state == NetworkTransportManagerState.Host)
        {
            ClientErrorLogger.error = "Port Can Not Be Opened";
            MenuVariableUpdater.LoadMenu();
        }
        else
        {
            BackendServerAPI.DeregisterServer();
            Device.Quit(exitCode: 1);
        }
    }

    public override void AnswerRequest(ConnectionRequest request)
    {
        var unwanted = configuration.refusesOtherMachines && !IPAddress.IsLoopback(request.RemoteEndPoint.Address);
        if (unwanted || netManager.ConnectedPeersCount >= maxConnections)
            request.Reject();
        else
            request.AcceptIfKey(connectId);
    }

    public override void OnPeerConnected(NetPeer peer)
    {
        var visitor = new Visitor(peer);
        peer.Tag = visitor;
        _waiting.Add(visitor);
        if (configuration.localHost)
            CreateConnectionServer(visitor, userId: null, "Player");
    }

    public override void OnNetworkReceive(NetPeer peer, NetPacketReader data)
    {
        if (GetConnection(peer) is { } connection)
            transport.ReadMessage(connection, data);
        else if (peer.Tag is Visitor { dropped: false, ticketPending: false } visitor)
            ReadConnectionTicket(visitor, data);
    }

    /// <summary>The first thing that a peer sends is its ticket. What follows before the answer does not count.</summary>
    private void ReadConnectionTicket(Visitor visitor, NetPacketReader data)
    {
        if (data.AvailableBytes > maxTicketBytes)
        {
            Drop(visitor, "Ticket Too Long");
            return;
        }
        visitor.ticketPending = true;
        BackendServerAPI.AddPlayer(Encoding.ASCII.GetString(data.GetRemainingBytesSpan()), result => OnTicketAnswered(visitor, result));
    }

    private void OnTicketAnswered(Visitor visitor, AddPlayerResult result)
    {
        visitor.ticketPending = false;
        var known = result.validPlayer && ulong.TryParse(result.playerId, NumberStyles.AllowHexSpecifier, null, out _);
        if (known && !visitor.dropped && !_closed)
        {
            DropOlderConnections(result.playerId);
            CreateConnectionServer(visitor, result.playerId, NetworkWorldStringRegistry.Shorten(result.displayName));
            return;
        }
        if (result.validPlayer)
            Release(result.playerId);
        Drop(visitor, known ? "Left" : "Ticket Refused");
    }

    /// <summary>Who joins again, say after a crash, takes the place of the connection left behind.</summary>
    private void DropOlderConnections(string userId)
    {
        foreach (var connection in connections)
            if (connection.userId == userId)
                Disconnect(connection, "Joined Again");
    }

    private void CreateConnectionServer(Visitor visitor, string? userId, string? displayName)
    {
        _waiting.Remove(visitor);
        visitor.connection = new NetworkTransportConnection(visitor.peer, userId, displayName);
        connections.Add(visitor.connection);
        transport.OnConnectionCreated(visitor.connection);
    }

    public override NetworkTransportConnection? GetConnection(NetPeer peer) =>
        peer.Tag is Visitor { dropped: false } visitor ? visitor.connection : null;

    public override void Disconnect(NetworkTransportConnection connection, string reason) => Drop((Visitor)connection.peer.Tag, reason);

    private static void Drop(Visitor visitor, string reason)
    {
        if (visitor.dropped)
            return;
        visitor.dropped = true;
        Log.Info($"Peer Dropped: {visitor.id}: {reason}");
        visitor.peer.Disconnect();
    }

    public override void OnPeerDisconnected(NetPeer? peer, DisconnectInfo info)
    {
        if (peer?.Tag is not Visitor visitor)
            return;
        visitor.dropped = true;
        _waiting.Remove(visitor);
        if (visitor.connection != null)
            DisconnectServer(visitor.connection);
        else if (visitor.ticketPending)
            Log.Warning("Can Not Disconnect, no connection for id: " + visitor.id);
    }

    private void DisconnectServer(NetworkTransportConnection connection)
    {
        connections.Remove(connection);
        Release(connection.userId);
        NetworkTransportManager.OnConnectionDestroyed(connection);
    }

    /// <summary>Tells the backend that a player left, unless the same player is still here through another connection.</summary>
    private void Release(string? userId)
    {
        if (string.IsNullOrEmpty(userId))
            return;
        foreach (var connection in connections)
            if (connection.userId == userId)
                return;
        BackendServerAPI.RemovePlayer(userId);
    }

    public override void Update()
    {
        foreach (var visitor in _waiting)
            if (Time.unscaledTime - visitor.arrivalTime > ticketTimeout)
                Drop(visitor, "Not Admitted");
        foreach (var connection in connections)
            if (Time.time - connection.lastMessageReceivedTime > silenceTimeout)
                _silent.Add(connection);
        foreach (var connection in _silent)
            Disconnect(connection, "Silent");
        _silent.Clear();
    }

    /// <summary>Players whose tickets are answered from now on are given back.</summary>
    public override void Close() => _closed = true;
}
