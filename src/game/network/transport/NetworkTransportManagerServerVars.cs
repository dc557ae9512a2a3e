namespace Utilities.Networking;

/// <summary>The match variables that the server sends to each client in the handshake.</summary>
public abstract class NetworkTransportManagerServerVars
{
    public abstract void SerializeVars(BitWriter writer);
    public abstract void DeserializeVars(BitReader reader);
}
