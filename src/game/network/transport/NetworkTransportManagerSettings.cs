namespace Utilities.Networking;

/// <summary>Settings that servers and clients must share to understand each other.</summary>
public sealed class NetworkTransportManagerSettings : Asset
{
    /// <summary>The connection key that a peer sends when it connects. It filters out unrelated traffic and is not a secret.</summary>
    public string connectId = "";

    // Nothing reads these. A server takes as many players as its match variables say.
    public const int maxServerVersionLengthBits = 3;
    public const int maxServerVersionLength = 8;
    public int maxPlayers;
}

/// <summary>How one channel delivers its messages. Nothing reads it: each message type says so itself.</summary>
public readonly record struct NetworkTransportManagerChannelSettings(NetworkDeliveryType type);
