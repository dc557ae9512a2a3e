namespace Utilities.Networking;

/// <summary>A client writes it, the server reads it.</summary>
[NetworkTransportMessageIOType(NetworkTransportMessageIOType.WriteClientReadServer)]
public abstract class NetworkTransportMessageReceiveServerSingleton : NetworkTransportMessage
{
    public void Send() => transport?.SendMessage(this, transport.clientConnection);
}

/// <summary>Tells its maker when it has been read, and who sent it.</summary>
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
