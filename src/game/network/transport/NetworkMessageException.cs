namespace Utilities.Networking;

/// <summary>A peer sent what it must not send. Nothing more of the message is read, and the peer is dropped.</summary>
public sealed class NetworkMessageException(string message) : Exception(message);
