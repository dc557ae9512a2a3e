namespace Utilities.Networking;

/// <summary>A message from a client to the server.</summary>
[NetworkTransportMessageIOType(NetworkTransportMessageIOType.WriteClientReadServer)]
public abstract class NetworkTransportMessageReceiveServerSingleton : NetworkTransportMessage
{
    public void Send() => transport?.SendMessage(this, transport.clientConnection);
}

/// <summary>Calls back after the message has been read, with the sender's connection.</summary>
public abstract class NetworkTransportMessageReceiveServerSingleton<T>(Action<T, NetworkTransportConnection>? readCallback)
    : NetworkTransportMessageReceiveServerSingleton
    where T : NetworkTransportMessageReceiveServerSingleton<T>
{
    internal override void OnDataReceived(BitReader reader, NetworkTransportConnection connection)
    {
        base.OnDataReceived(reader, connection);
        readCallback?.Invoke((T)this, connection);
    }
}
