namespace Utilities.Networking;

/// <summary>The rules of the match, which the server tells each client when it lets it in.</summary>
public abstract class NetworkTransportManagerServerVars
{
    public abstract void SerializeVars(BitWriter writer);
    public abstract void DeserializeVars(BitReader reader);
}
