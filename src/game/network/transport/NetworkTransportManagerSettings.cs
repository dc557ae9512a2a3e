namespace Utilities.Networking;

/// <summary>Settings that servers and clients must share to understand each other.</summary>
public sealed class NetworkTransportManagerSettings : Asset
{
    /// <summary>The connection key that a peer sends when it connects. It filters out unrelated traffic and is not a secret.</summary>
    public string connectId = "";
}
