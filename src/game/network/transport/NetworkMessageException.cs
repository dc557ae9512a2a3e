namespace Utilities.Networking;

/// <summary>A peer sent an invalid message. The rest of the message is skipped, and the peer is disconnected.</summary>
public sealed class NetworkMessageException(string message) : Exception(message);
