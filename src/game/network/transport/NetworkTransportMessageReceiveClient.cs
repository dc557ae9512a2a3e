namespace Utilities.Networking;

/// <summary>The server writes it, clients read it.</summary>
[NetworkTransportMessageIOType(NetworkTransportMessageIOType.WriteServerReadClient)]
public abstract class NetworkTransportMessageReceiveClient : NetworkTransportMessage
{
    /// <summary>False when there was nobody to write it for.</summary>
    public bool Send(NetworkTransportConnection connection) => transport != null && transport.SendMessage(this, connection);
}

/// <summary>Tells its maker when it has been read.</summary>
public abstract class NetworkTransportMessageReceiveClient<T>(Action<T>? readCallback) : NetworkTransportMessageReceiveClient
    where T : NetworkTransportMessageReceiveClient<T>
{
    internal override void OnDataReceived(BitReader reader, NetworkTransportConnection connection)
    {
        base.OnDataReceived(reader, connection);
        readCallback?.Invoke((T)this);
    }
}
