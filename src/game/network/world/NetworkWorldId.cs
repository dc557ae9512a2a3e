using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// The network identity of an object: its index, its owner and its messages. The authority is always the server or
/// host. The owner is a player's connection, or the authority itself when that is null.
/// </summary>
public sealed partial class NetworkWorldId
{
    /// <summary>Raised after each send pass.</summary>
    public static event Action? onNetworkMessagesSent;

    private static NetworkWorldIdManager? _manager;

    public INetworkWorldObjectInternal networkObject { get; }
    public NetworkWorldObjectFactory factory => networkObject.factory;
    public NetworkWorldObjectVisibility visibility => networkObject.visibility;

    /// <summary>The object's index, which is the same on all peers; -1 while it has none.</summary>
    public int index { get; private set; } = -1;

    /// <summary>On the server: the object will be removed after the next send pass.</summary>
    public bool removed { get; private set; }

    /// <summary>A message was queued since the last send pass.</summary>
    public bool hasQueuedMessages { get; private set; }

    /// <summary>This process has authority over the object: it is the server or host.</summary>
    public bool localAuthority { get; } = NetworkTransportManager.state != NetworkTransportManagerState.Client;

    /// <summary>This process owns the object: on a client those of its player, on a server those that belong to no player.</summary>
    public bool localOwner => localAuthority == (owner == null);
    public NetworkTransportConnection? owner { get; set; }

    /// <summary>False on a client that does not show the object yet. Messages about the object wait until then.</summary>
    internal bool isActive => _activeListNode.List != null;

    private readonly LinkedListNode<NetworkWorldId> _activeListNode;
    private readonly NetworkWorldIdMessageHandlerCollection _localAuthorityMessageHandlers = new();
    private readonly NetworkWorldIdMessageHandlerCollection _remoteAuthorityLocalOwnerMessageHandlers = new();
    private readonly NetworkWorldIdMessageHandlerCollection _remoteAuthorityRemoteOwnerMessageHandlers = new();

    public NetworkWorldId(INetworkWorldObjectInternal networkObject)
    {
        this.networkObject = networkObject;
        _activeListNode = new(this);
    }

    /// <summary>Starts sending and handling the object's messages.</summary>
    public void Activate() => _manager?.ActivateNetworkWorldBehaviour(this);

    public void Deactivate()
    {
        _manager?.DeactivateNetworkWorldBehaviour(this);
        _remoteAuthorityLocalOwnerMessageHandlers.ClearQueuedMessages();
        _remoteAuthorityRemoteOwnerMessageHandlers.ClearQueuedMessages();
        _localAuthorityMessageHandlers.ClearQueuedMessages();
    }

    // Messages.

    internal void AddMessageHandler(NetworkWorldIdMessageHandler handler)
    {
        if (IsForAuthority(handler))
            _localAuthorityMessageHandlers.AddMessageHandler(handler);
        if (IsForOwner(handler))
            _remoteAuthorityLocalOwnerMessageHandlers.AddMessageHandler(handler);
        if (IsForOthers(handler))
            _remoteAuthorityRemoteOwnerMessageHandlers.AddMessageHandler(handler);
    }

    internal void OnMessageQueued(NetworkWorldIdMessageHandler handler)
    {
        if (!hasQueuedMessages && localAuthority)
            _manager?.AddSender(this);
        hasQueuedMessages = true;
        if (IsForAuthority(handler))
            _localAuthorityMessageHandlers.OnMessageQueued(handler);
        if (IsForOwner(handler))
            _remoteAuthorityLocalOwnerMessageHandlers.OnMessageQueued(handler);
        if (IsForOthers(handler))
            _remoteAuthorityRemoteOwnerMessageHandlers.OnMessageQueued(handler);
    }

    private static bool IsForAuthority(NetworkWorldIdMessageHandler handler) => handler.recipientType == LocalAuthority;

    private static bool IsForOwner(NetworkWorldIdMessageHandler handler) =>
        handler.recipientType is RemoteAuthority_All or RemoteAuthority_LocalOwner;

    private static bool IsForOthers(NetworkWorldIdMessageHandler handler) =>
        handler.recipientType is RemoteAuthority_All or RemoteAuthority_RemoteOwner;

    private NetworkWorldIdMessageHandlerCollection GetSerializingMessageHandlerCollection(NetworkTransportConnection? connection) =>
        !localAuthority ? _localAuthorityMessageHandlers
        : connection == owner ? _remoteAuthorityLocalOwnerMessageHandlers
        : _remoteAuthorityRemoteOwnerMessageHandlers;

    private NetworkWorldIdMessageHandlerCollection GetDeserializingMessageHandlerCollection() =>
        localAuthority ? _localAuthorityMessageHandlers
        : localOwner ? _remoteAuthorityLocalOwnerMessageHandlers
        : _remoteAuthorityRemoteOwnerMessageHandlers;

    internal bool HasQueuedMessages(NetworkDeliveryType type, NetworkTransportConnection? connection) =>
        hasQueuedMessages && GetQueuedMessages(type, connection) > 0;

    /// <summary>The length of the longest message queue for this connection.</summary>
    internal int GetQueuedMessages(NetworkDeliveryType type, NetworkTransportConnection? connection) =>
        GetSerializingMessageHandlerCollection(connection).GetQueuedMessages(type);

    /// <summary>Writes a range of each handler's queue.</summary>
    internal void SerializeNetworkMessages(
        BitWriter writer,
        NetworkTransportConnection connection,
        NetworkDeliveryType type,
        int first,
        int count
    ) => GetSerializingMessageHandlerCollection(connection).WriteMessages(writer, connection, type, first, count);

    /// <summary>
    /// On a client, first handles what was due when these messages were written, as it may decide how they are read. A frame that began
    /// late has not replayed it yet.
    /// </summary>
    internal void DeserializeNetworkMessages(
        BitReader reader,
        NetworkTransportConnection connection,
        NetworkDeliveryType type,
        float messageDelay
    )
    {
        var handlers = GetDeserializingMessageHandlerCollection();
        var creationTime = NetworkTime.now - messageDelay;
        var replays = !localAuthority && isActive;
        if (replays)
            handlers.ReplayDelayedMessages(creationTime);
        handlers.ReadMessages(reader, connection, type, messageDelay);
        if (replays)
            handlers.ReplayDelayedMessages(creationTime);
    }

    internal void ClearQueuedMessages()
    {
        if (!hasQueuedMessages)
            return;
        hasQueuedMessages = false;
        if (localAuthority)
        {
            _remoteAuthorityLocalOwnerMessageHandlers.ClearSentMessages();
            _remoteAuthorityRemoteOwnerMessageHandlers.ClearSentMessages();
        }
        else
            _localAuthorityMessageHandlers.ClearSentMessages();
    }

    /// <summary>Handles the received messages that are due: on the server, all requests.</summary>
    internal void ReplayMessages()
    {
        var handlers = GetDeserializingMessageHandlerCollection();
        handlers.ReplayInterpolatedMessages(); // first, as events show their effects where the object is now
        handlers.ReplayDelayedMessages(localAuthority ? NetworkTime.never : NetworkTime.now);
    }

    // Used by the network world, and for writing references and positions.

    public static void SetPositionProvider(INetworkWorldPositionProvider? provider)
    {
        if (_manager != null)
            _manager.positionProvider = provider;
    }

    public static void SerializeReference(BitWriter writer, NetworkWorldId? id) => SerializeIdIndex(writer, id?.index ?? -1);

    public static void SerializeIdIndex(BitWriter writer, NetworkWorldId? id) => SerializeIdIndex(writer, id?.index ?? -1);

    /// <summary>Writes index + 1; 0 means null.</summary>
    public static void SerializeIdIndex(BitWriter writer, int index) =>
        writer.Write(
            index is >= 0 and < NetworkWorld.maxDynamicObjects ? index + 1 : 0,
            NetworkWorld.dynamicObjectIdBits,
            writeSign: false
        );

    /// <summary>Null when no object has the index that was read.</summary>
    public static NetworkWorldId? DeserializeReference(BitReader reader) => GetIdWithIndex(DeserializeIdIndex(reader));

    public static NetworkWorldId? GetIdWithIndex(int index) => _manager?.GetBehaviourWithIndex(index);

    public static int DeserializeIdIndex(BitReader reader) => reader.ReadInt(NetworkWorld.dynamicObjectIdBits, readSign: false) - 1;

    public static void WritePosition(BitWriter writer, NetworkTransportConnection connection, Vector2 position) =>
        _manager!.centerProvider.WritePosition(writer, connection, position);

    public static Vector2 ReadPosition(BitReader reader) => _manager!.centerProvider.ReadPosition(reader);

    internal static void OnNetworkWorldCreated(NetworkWorldCenterProviderInternal centerProvider)
    {
        _manager = new NetworkWorldIdManager(centerProvider);
        NetworkTransportManager.onConnectionCreatedServer += _manager.AddConnection;
    }

    internal static void OnNetworkWorldDestroyed()
    {
        if (_manager == null)
            return;
        NetworkTransportManager.onConnectionCreatedServer -= _manager.AddConnection;
        _manager = null;
    }

    internal static void OnConnectionDestroyed(NetworkTransportConnection connection) => _manager?.RemoveConnection(connection);

    /// <summary>Clients handle received messages when they are due; the server handles requests on arrival.</summary>
    internal static void OnNetworkWorldUpdate()
    {
        if (NetworkTransportManager.state == NetworkTransportManagerState.Client)
            _manager?.ReplayMessages();
    }

    internal static void OnNetworkWorldLateUpdate()
    {
        _manager?.SendNetworkMessages();
        Events.Raise(onNetworkMessagesSent);
    }
}
