using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// What makes an object the same one on all peers: its number in the world, its owner and its messages. The authority is
/// always the server or host; the owner is a player's connection, or the authority itself where there is none.
/// </summary>
public sealed partial class NetworkWorldId
{
    /// <summary>After each send pass.</summary>
    public static event Action? onNetworkMessagesSent;

    private static NetworkWorldIdManager? _manager;

    public INetworkWorldObjectInternal networkObject { get; }
    public NetworkWorldObjectFactory factory => networkObject.factory;
    public NetworkWorldObjectVisibility visibility => networkObject.visibility;

    /// <summary>The number by which peers name the object; -1 while it has none.</summary>
    public int index { get; private set; } = -1;

    /// <summary>On the server: its removal was asked for and follows after the next send pass.</summary>
    public bool removed { get; private set; }

    /// <summary>Something was queued since the last send pass.</summary>
    public bool hasQueuedMessages { get; private set; }

    /// <summary>This process decides about the object.</summary>
    public bool localAuthority { get; } = NetworkTransportManager.state != NetworkTransportManagerState.Client;

    /// <summary>This process owns the object: on a client its own player, on a server all that belongs to no player.</summary>
    public bool localOwner => localAuthority == (owner == null);
    public NetworkTransportConnection? owner { get; set; }

    private readonly LinkedListNode<NetworkWorldId> _activeListNode;
    private readonly NetworkWorldIdMessageHandlerCollection _localAuthorityMessageHandlers = new();
    private readonly NetworkWorldIdMessageHandlerCollection _remoteAuthorityLocalOwnerMessageHandlers = new();
    private readonly NetworkWorldIdMessageHandlerCollection _remoteAuthorityRemoteOwnerMessageHandlers = new();

    public NetworkWorldId(INetworkWorldObjectInternal networkObject)
    {
        this.networkObject = networkObject;
        _activeListNode = new(this);
    }

    /// <summary>From now on its messages are sent and replayed.</summary>
    public void Activate() => _manager?.ActivateNetworkWorldBehaviour(this);

    public void Deactivate()
    {
        _manager?.DeactivateNetworkWorldBehaviour(this);
        _remoteAuthorityLocalOwnerMessageHandlers.ClearQueuedMessages();
        _remoteAuthorityRemoteOwnerMessageHandlers.ClearQueuedMessages();
        _localAuthorityMessageHandlers.ClearQueuedMessages();
    }

    // The object's messages.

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

    /// <summary>How many messages the busiest handler has for this connection.</summary>
    internal int GetQueuedMessages(NetworkDeliveryType type, NetworkTransportConnection? connection) =>
        GetSerializingMessageHandlerCollection(connection).GetQueuedMessages(type);

    /// <summary>Writes, of each handler's queue, some messages from a place on.</summary>
    internal void SerializeNetworkMessages(
        BitWriter writer,
        NetworkTransportConnection connection,
        NetworkDeliveryType type,
        int first,
        int count
    ) => GetSerializingMessageHandlerCollection(connection).WriteMessages(writer, connection, type, first, count);

    internal void DeserializeNetworkMessages(
        BitReader reader,
        NetworkTransportConnection connection,
        NetworkDeliveryType type,
        float messageDelay
    ) => GetDeserializingMessageHandlerCollection().ReadMessages(reader, connection, type, messageDelay);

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

    internal void ReplayMessages() => GetDeserializingMessageHandlerCollection().ReplayMessages();

    // The world's hooks and what everybody writes into messages.

    public static void SetPositionProvider(INetworkWorldPositionProvider? provider)
    {
        if (_manager != null)
            _manager.positionProvider = provider;
    }

    public static void SerializeReference(BitWriter writer, NetworkWorldId? id) => SerializeIdIndex(writer, id?.index ?? -1);

    public static void SerializeIdIndex(BitWriter writer, NetworkWorldId? id) => SerializeIdIndex(writer, id?.index ?? -1);

    /// <summary>The index + 1; 0 is none.</summary>
    public static void SerializeIdIndex(BitWriter writer, int index) =>
        writer.Write(
            index is >= 0 and < NetworkWorld.maxDynamicObjects ? index + 1 : 0,
            NetworkWorld.dynamicObjectIdBits,
            writeSign: false
        );

    /// <summary>None when no object here has the number that was read.</summary>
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

    /// <summary>Clients show what has come due; the authority acts on requests when they arrive.</summary>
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
