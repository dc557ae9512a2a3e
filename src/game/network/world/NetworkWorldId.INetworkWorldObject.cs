using System.Numerics;

namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>An object that exists on several peers.</summary>
    public interface INetworkWorldObject
    {
        NetworkWorldId id { get; }
        bool IsVisibleToConnection(NetworkTransportConnection connection);
    }

    /// <summary>What the world asks of such an object.</summary>
    public interface INetworkWorldObjectInternal
    {
        NetworkWorldObjectFactory factory { get; }
        NetworkWorldObjectVisibility visibility { get; }

        /// <summary>What a connection needs when the object comes into its view.</summary>
        void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection);
        void DeserializeNetworkState(BitReader reader, float messageDelay);

        /// <summary>What it needs when the object goes.</summary>
        void SerializeNetworkRemovalData(BitWriter writer, NetworkTransportConnection connection);
        void DeserializeNetworkRemovalData(BitReader reader, float messageDelay);
    }
}

/// <summary>The game's answer to where a connection looks.</summary>
public interface INetworkWorldPositionProvider
{
    Vector2 GetPositionForConnection(NetworkTransportConnection connection);
}
