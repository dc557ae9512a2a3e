using LiteNetLib;

namespace Utilities.Networking;

/// <summary>Who plays at the other end, and when it was last heard.</summary>
public sealed class NetworkTransportConnection : Connection
{
    /// <summary>The backend's hexadecimal player id; none on a client's own connection and for guests of a local host.</summary>
    public string? userId { get; }
    public string? displayName { get; }
    public double lastMessageReceivedTime { get; internal set; } = Time.time;

    /// <summary>Among those to whom the world's send pass goes; -1 when it does not.</summary>
    internal int placeInPass = -1;

    internal NetworkTransportConnection(NetPeer peer, string? userId, string? displayName)
        : base(peer)
    {
        this.userId = userId;
        this.displayName = displayName;
    }

    /// <summary>The longest message of that kind. One that needs no answer must fit into a single packet.</summary>
    internal int GetMaxBytes(NetworkDeliveryType type) =>
        type == ReliableSequenced ? NetworkTransportManager.maxMessageBytes : peer.GetMaxSinglePacketSize(DeliveryMethod.Unreliable);
}
