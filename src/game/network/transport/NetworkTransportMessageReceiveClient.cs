namespace Utilities.Networking;

/// <summary>A message from the server to a client.</summary>
[NetworkTransportMessageIOType(NetworkTransportMessageIOType.WriteServerReadClient)]
public abstract class NetworkTransportMessageReceiveClient : NetworkTransportMessage
{
    /// <summary>Returns false when there is nobody to send the message to.</summary>
    public bool Send(NetworkTransportConnection connection) => transport != null && transport.SendMessage(this, connection);
}

/// <summary>Calls back after the message has been read.</summary>
public abstract class NetworkTransportMessageReceiveClient<T>(Action<T>? readCallback) : NetworkTransportMessageReceiveClient
    where T : NetworkTransportMessageReceiveClient<T>
{
    internal override void OnDataReceived(BitReader reader, NetworkTransportConnection connection)
    {
        base.OnDataReceived(reader, connection);
        readCallback?.Invoke((T)this);
    }
}
