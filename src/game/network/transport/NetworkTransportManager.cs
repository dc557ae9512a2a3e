using System.Net.Sockets;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// The UDP transport of this process, as a server, a host or a client. It polls the network once per frame and sends
/// each message as its own packet.
/// </summary>
[CallOrder(update: -80, late: 55)]
public sealed class NetworkTransportManager : SingletonBehaviour<NetworkTransportManager>
{
    /// <summary>The handshake is complete: the server accepted this client, and the match variables are known.</summary>
    public static event Action? onClientConnected;

    /// <summary>The argument is an error message for the player, or null.</summary>
    public static event Action<string?>? onClientDisconnected;
    public static event Action<NetworkTransportConnection>? onConnectionCreatedServer;
    public static event Action<NetworkTransportConnection, string?>? onConnectionDestroyedServer;

    /// <summary>The maximum size of a reliable message.</summary>
    public const int maxMessageBytes = 4096;

    private const int maxFragments = 8; // more than the largest message needs
    private const int acknowledgeIntervalMS = 100; // usually acknowledgements are sent earlier, together with the frame's messages

    /// <summary>A peer may pause for some seconds, on a busy computer or while it loads, and go on playing.</summary>
    private const int silenceTimeoutMS = 10000;

    /// <summary>A full match has more packets under way than the library's pool keeps by default, so it would allocate anew.</summary>
    private const int pooledPackets = 5000;

    private static NetworkTransportManagerConfiguration _configuration;
    private static NetworkTransportManager? _running;

    /// <summary>Null while this process has no network, as in the menu.</summary>
    internal static NetworkTransportManager? running => _running.OrNull();

    /// <summary>Role and address. They cannot be changed while a transport runs.</summary>
    public static NetworkTransportManagerConfiguration configuration
    {
        get => _configuration;
        set
        {
            if (_running == null)
                _configuration = value;
        }
    }
    public static NetworkTransportManagerState state => _configuration.state;
    public static bool isServer => state is NetworkTransportManagerState.Server or NetworkTransportManagerState.Host;
    public static bool isClient => state is NetworkTransportManagerState.Host or NetworkTransportManagerState.Client;

    public NetworkTransportManagerServerVars serverVars { get; private set; } = null!;

    /// <summary>A server's admitted connections, oldest first.</summary>
    public List<NetworkTransportConnection> serverConnections { get; } = [];

    /// <summary>A client's connection to its server; null until the server answers.</summary>
    public NetworkTransportConnection? clientConnection { get; internal set; }
    public int receivedBytesLastSecond { get; private set; }
    public int netPeerCount => _netManager?.ConnectedPeersCount ?? 0;

    /// <summary>The port that the server listens on; a configured port of 0 takes any free one.</summary>
    public int localPort => _netManager?.LocalPort ?? 0;

    protected override bool keepAcrossScenes => false;

    private NetManager? _netManager;
    private NetworkEventQueue _events = null!;
    private NetworkTransportRole _role = null!;
    private NetworkTransportMessageTable _messages = null!;
    private NetworkTransportManagerAcknowledgeConnectionMessage _acknowledgeConnectionMessage = null!;
    private readonly BitReader _reader = new(maxMessageBytes);

    // Twice the limit: code that packs many objects into one message writes one too many, notices it by the bit index and undoes it.
    private readonly BitWriter _writer = new(maxMessageBytes * 2);
    private double _lastCountTime;
    private long _receivedBytes;

    /// <summary>Starts listening or connecting. Messages can be created after this call.</summary>
    public void Initialize(int maxConnections, NetworkTransportManagerServerVars serverVars)
    {
        if (_running == this)
            return;
        _running = this;
        this.serverVars = serverVars;
        _messages = new NetworkTransportMessageTable(isServer: state != NetworkTransportManagerState.Client);
        _acknowledgeConnectionMessage = new(serverVars, OnAcknowledgeConnectionMessageReceived);
        _events = new NetworkEventQueue(request => _role.AnswerRequest(request));
        NetDebug.Logger = _events;
        var connectId = Resources.Load<NetworkTransportManagerSettings>(nameof(NetworkTransportManagerSettings))?.connectId ?? "";
        bool isOnlyClient = state == NetworkTransportManagerState.Client;
        var answers = isOnlyClient ? null : new StrangerAnswers(connectId);
        _netManager = new NetManager(_events, answers)
        {
            AutoRecycle = false,
            DisconnectTimeout = silenceTimeoutMS,
            EnableStatistics = true,
            MaxFragmentsCount = maxFragments,
            PacketPoolSize = pooledPackets,
            UnconnectedMessagesEnabled = isOnlyClient, // for the cookie
            UpdateTime = acknowledgeIntervalMS,
        };
        answers?.netManager = _netManager;
        _role = isOnlyClient
            ? new NetworkTransportClient(this, _netManager, connectId)
            : new NetworkTransportServer(this, _netManager, maxConnections);
        _role.Start();
    }

    /// <summary>Stops the network. On a client this raises <see cref="onClientDisconnected"/>.</summary>
    public void Stop()
    {
        if (_netManager == null)
            return;
        StopLibrary();
        if (state != NetworkTransportManagerState.Client)
            return;
        clientConnection = null;
        OnDisconnected(error: null);
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        if (ReferenceEquals(_running, this))
            _running = null;
        if (_netManager != null)
            StopLibrary();
    }

    private void StopLibrary()
    {
        _netManager!.Stop();
        _netManager = null;
        _role.Close();
    }

    public NetworkTransportMessageInfo? RegisterMessage(NetworkTransportMessage message) => _messages.RegisterMessage(message);

    /// <summary>Returns false when there is nobody to send the message to.</summary>
    public bool SendMessage(NetworkTransportMessage message, NetworkTransportConnection? connection)
    {
        if (connection == null || message.info is not { } info || _netManager == null)
            return false;
        _writer.Clear();
        _writer.Write(info.id, _messages.sentMessageIdBits, writeSign: false);
        message.OnDataSent(_writer, connection);
        if (_writer.byteCount > connection.GetMaxBytes(info.deliveryType))
            Log.Error($"Message Too Long: {info.messageType.FullName}: {_writer.byteCount}");
        else
            connection.peer.Send(_writer.buffer, 0, _writer.byteCount, GetDeliveryMethod(info.deliveryType));
        return true;
    }

    // The library's own "sequenced" delivery drops all messages but the last.
    private static DeliveryMethod GetDeliveryMethod(NetworkDeliveryType type) =>
        type == ReliableSequenced ? DeliveryMethod.ReliableOrdered : DeliveryMethod.Unreliable;

    /// <summary>Disconnects a peer and ignores whatever it still sends. The reason is only logged.</summary>
    public void Disconnect(NetworkTransportConnection? connection, string reason)
    {
        if (connection != null)
            _role.Disconnect(connection, reason);
    }

    protected override void OnUpdate()
    {
        if (_netManager == null)
            return;
        ConnectionClock.ReadSystemTime();
        _netManager.PollEvents();
        while (_netManager != null && _events.TryTake(out var networkEvent))
            try
            {
                Handle(networkEvent);
            }
            catch (Exception exception)
            {
                Log.Error("Network Event Failed: " + exception);
            }
            finally
            {
                networkEvent.data?.Recycle();
            }
        if (_netManager == null)
            return;
        _role.Update();
        CountReceivedBytes(_netManager);
    }

    /// <summary>Sends everything written in this frame at once, in as few packets as possible.</summary>
    protected override void OnLateUpdate()
    {
        clientConnection?.ResendWhatIsDue();
        foreach (var connection in serverConnections)
            connection.ResendWhatIsDue();
        if (NetworkSimulation.current == null)
            _netManager?.TriggerUpdate();
        else
            _netManager?.ManualUpdate(Time.unscaledDeltaTime * 1000);
    }

    private void Handle(in NetworkEvent networkEvent)
    {
        switch (networkEvent.type)
        {
            case NetworkEventType.Connected:
                PacketRetransmitter.Prepare(networkEvent.peer!);
                NetworkSimulation.current?.preparePeer(networkEvent.peer!);
                _role.OnPeerConnected(networkEvent.peer!);
                break;
            case NetworkEventType.Disconnected:
                _role.OnPeerDisconnected(networkEvent.peer, networkEvent.disconnectInfo);
                break;
            case NetworkEventType.Received:
                _role.OnNetworkReceive(networkEvent.peer!, networkEvent.data!);
                break;
            case NetworkEventType.ReceivedUnconnected:
                _role.OnNetworkReceiveUnconnected(networkEvent.sender!, networkEvent.data!);
                break;
            case NetworkEventType.PingAnswered:
                OnNetworkLatencyUpdate(networkEvent.peer!, networkEvent.roundTripTime);
                break;
            case NetworkEventType.Failed:
                OnNetworkError(networkEvent.error);
                break;
        }
    }

    private void OnNetworkLatencyUpdate(NetPeer peer, int roundTripTime)
    {
        if (NetworkSimulation.current == null)
            _role.GetConnection(peer)?.OnPingAnswered(roundTripTime, peer.RemoteTimeDelta / TimeSpan.TicksPerMillisecond);
    }

    /// <summary>
    /// A server keeps running for its other players. A client ignores unreachable addresses: the route may come back,
    /// or its other address may work.
    /// </summary>
    private void OnNetworkError(SocketError error)
    {
        if (state != NetworkTransportManagerState.Client || error is SocketError.HostUnreachable or SocketError.NetworkUnreachable)
            return;
        Log.Info("Network Error: " + error);
        Stop();
    }

    /// <summary>Passes a received message to its handler. A peer that sends an unreadable message is disconnected.</summary>
    internal void ReadMessage(NetworkTransportConnection connection, NetPacketReader data)
    {
        var length = data.AvailableBytes;
        if (length > maxMessageBytes)
        {
            Disconnect(connection, "Message Too Long: " + length);
            return;
        }
        data.GetBytes(_reader.buffer, length);
        _reader.SetBuffer(_reader.buffer, length);
        try
        {
            connection.requestBudget?.Spend(RequestBudget.messageCost);
            var id = _reader.ReadInt(_messages.receivedMessageIdBits, readSign: false);
            if (_messages.GetReceiver(id) is not { } message)
                return;
            message.OnDataReceived(_reader, connection);
            connection.lastMessageReceivedTime = Time.time;
        }
        catch (NetworkMessageException exception)
        {
            Disconnect(connection, exception.Message);
        }
        catch (ArgumentOutOfRangeException exception)
        {
            Disconnect(connection, "Unreadable Message: " + exception.Message);
        }
        catch (Exception exception)
        {
            Log.Error("Message Failed: " + exception);
            Disconnect(connection, "Message Failed");
        }
    }

    private void OnAcknowledgeConnectionMessageReceived(NetworkTransportManagerAcknowledgeConnectionMessage message) =>
        Events.Raise(onClientConnected);

    internal void OnConnectionCreated(NetworkTransportConnection connection)
    {
        Events.Raise(onConnectionCreatedServer, connection);
        _acknowledgeConnectionMessage.Send(connection);
    }

    /// <summary>The network world removes the connection last, so that the player's objects still know their owner in the event.</summary>
    internal static void OnConnectionDestroyed(NetworkTransportConnection connection)
    {
        Events.Raise(onConnectionDestroyedServer, connection, null);
        NetworkWorldId.OnConnectionDestroyed(connection);
    }

    internal static void OnDisconnected(string? error) => Events.Raise(onClientDisconnected, error);

    private void CountReceivedBytes(NetManager netManager)
    {
        if (Time.unscaledTime - _lastCountTime < 1)
            return;
        var received = netManager.Statistics.BytesReceived;
        receivedBytesLastSecond = (int)(received - _receivedBytes);
        _receivedBytes = received;
        _lastCountTime = Time.unscaledTime;
    }
}
