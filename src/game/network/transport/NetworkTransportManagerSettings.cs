namespace Utilities.Networking;

/// <summary>Settings that servers and clients must share to understand each other.</summary>
public sealed class NetworkTransportManagerSettings : Asset
{
    /// <summary>What a peer presents when it connects. It keeps strangers out of the protocol and is no secret.</summary>
    public string connectId = "";
}
