using System.Numerics;

namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>A replicated object: it exists on several peers.</summary>
    public interface INetworkWorldObject
    {
        NetworkWorldId id { get; }
        bool IsVisibleToConnection(NetworkTransportConnection connection);
    }

    /// <summary>What the network world needs from a replicated object.</summary>
    public interface INetworkWorldObjectInternal
    {
        NetworkWorldObjectFactory factory { get; }
        NetworkWorldObjectVisibility visibility { get; }

        /// <summary>The full state, sent when the object comes into a connection's view.</summary>
        void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection);
        void DeserializeNetworkState(BitReader reader, float messageDelay);

        /// <summary>Extra data, sent when the object leaves the view or is removed.</summary>
        void SerializeNetworkRemovalData(BitWriter writer, NetworkTransportConnection connection);
        void DeserializeNetworkRemovalData(BitReader reader, float messageDelay);
    }
}

/// <summary>Tells the network world which position each connection looks at, for interest management.</summary>
public interface INetworkWorldPositionProvider
{
    Vector2 GetPositionForConnection(NetworkTransportConnection connection);
}
