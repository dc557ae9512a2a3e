using LiteNetLib;

namespace Utilities.Networking;

/// <summary>The connection to one peer: its player, and when it last sent something.</summary>
public sealed class NetworkTransportConnection : Connection
{
    /// <summary>The backend's hexadecimal player id; null on a client's own connection and for guests of a local host.</summary>
    public string? userId { get; }
    public string? displayName { get; }
    public double lastMessageReceivedTime { get; internal set; } = Time.time;

    /// <summary>Null on a client, which does all that its server asks.</summary>
    internal RequestBudget? requestBudget { get; } = NetworkTransportManager.isServer ? new() : null;

    /// <summary>The index of this connection in the network world's current send pass; -1 when it is not part of it.</summary>
    internal int placeInPass = -1;

    internal NetworkTransportConnection(NetPeer peer, string? userId, string? displayName)
        : base(peer)
    {
        this.userId = userId;
        this.displayName = displayName;
    }

    /// <summary>The maximum message size for a delivery type. An unreliable message must fit into a single packet.</summary>
    internal int GetMaxBytes(NetworkDeliveryType type) =>
        type == ReliableSequenced ? NetworkTransportManager.maxMessageBytes : peer.GetMaxSinglePacketSize(DeliveryMethod.Unreliable);
}
