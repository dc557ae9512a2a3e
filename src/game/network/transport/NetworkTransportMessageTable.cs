/*
 * Numbers the listed message types for the wire and finds the object that handles an incoming
 * number. The constructor walks the type list once; server and client arrive at matching ids
 * because both count in the same order with the directions swapped. Both ends therefore need the
 * same list. Messages register from their base constructor, and the transport then looks up
 * receivers by the id it has read.
 */
using System.Reflection;

namespace Utilities.Networking;

/// <summary>The ids of all transport messages, and the receiver of each.</summary>
internal sealed class NetworkTransportMessageTable
{
    // Sorted by name, ignoring case. The order gives the ids on the wire, counted separately for each direction.
    private static readonly Type[] _types =
    [
        typeof(CreateTeamRequest),
        typeof(NetworkWorldId.NetworkedWorldUpdateOwnedObjectMessage),
        typeof(NetworkTransportManagerAcknowledgeConnectionMessage),
        typeof(NetworkWorldId.NetworkWorldAddVisibleIdsMessage),
        typeof(NetworkWorldId.NetworkWorldPingClientRequestMessage),
        typeof(NetworkWorldId.NetworkWorldPingClientResponseMessage),
        typeof(NetworkWorldId.NetworkWorldReliableUpdateMessage),
        typeof(NetworkWorldId.NetworkWorldRemoveVisibleIdsMessage),
        typeof(NetworkWorldId.NetworkWorldUnreliableUpdateMessage),
        typeof(NetworkWorldId.NetworkWorldUpdateClientServerTimeMessage),
        typeof(StartViewingTeamsRequest),
        typeof(StopViewingTeamsRequest),
        typeof(NetworkWorldCenterProviderGrid.UpdateCenterMessage),
    ];

    public readonly int sentMessageIdBits;
    public readonly int receivedMessageIdBits;

    private readonly Dictionary<Type, NetworkTransportMessageInfo> _messageInfo = [];
    private readonly NetworkTransportMessage?[] _receivedMessages;

    public NetworkTransportMessageTable(bool isServer)
    {
        int sent = 0,
            received = 0;
        foreach (var type in _types)
        {
            // The direction is inherited from a base class, but the delivery attribute must be on
            // the type itself. A listed type that lacks either makes this constructor throw.
            var writtenByServer =
                type.GetCustomAttribute<NetworkTransportMessageIOTypeAttribute>()!.type
                == NetworkTransportMessageIOType.WriteServerReadClient;
            // On a client, a server-written type compares true with false and becomes Read; a
            // client-written one compares false with false and becomes Write.
            var state = writtenByServer == isServer ? NetworkTransportMessageState.Write : NetworkTransportMessageState.Read;
            var deliveryType = type.GetCustomAttribute<NetworkTransportMessageAttribute>()!.deliveryType;
            // Only the counter of the type's own direction advances, so a sent and a received type
            // may share an id.
            _messageInfo[type] = new(type, state, deliveryType, id: state == NetworkTransportMessageState.Write ? sent++ : received++);
        }
        sentMessageIdBits = BitUtilities.GetBitsForValue(sent);
        receivedMessageIdBits = BitUtilities.GetBitsForValue(received);
        _receivedMessages = new NetworkTransportMessage[received];
    }

    /// <summary>
    /// Looks up the exact runtime type, so an unlisted subclass gets null and cannot be sent.
    /// </summary>
    public NetworkTransportMessageInfo? RegisterMessage(NetworkTransportMessage message)
    {
        if (!_messageInfo.TryGetValue(message.GetType(), out var info))
        {
            Log.Warning("No Info Found For Message: " + message.GetType().FullName);
            return null;
        }
        // The first instance stays the receiver; a later one still gets its info.
        if (info.readMessage && _receivedMessages[info.id] != null)
            Log.Warning("Attempting to add duplicate message: " + message.GetType().FullName);
        else if (info.readMessage)
            _receivedMessages[info.id] = message;
        return info;
    }

    /// <summary>Null when no such message is expected here.</summary>
    public NetworkTransportMessage? GetReceiver(int id) => id < _receivedMessages.Length ? _receivedMessages[id] : null;
}
