namespace Utilities.Networking;

/// <summary>
/// A message between a client and the server, sent as its own packet: an id, the body and usually a trailer with the
/// length of the body. A sender may create several instances of a type, a receiver only one.
/// </summary>
public abstract class NetworkTransportMessage
{
    private const int debugDataBits = 32;

    /// <summary>Null for a type without an id; such a message is never sent.</summary>
    public NetworkTransportMessageInfo? info { get; }
    public bool valid => info != null;

    /// <summary>Whether the body is followed by its length, to detect mismatches between writing and reading.</summary>
    protected virtual bool logDebugData => true;

    private protected readonly NetworkTransportManager? transport = NetworkTransportManager.instance;

    protected NetworkTransportMessage() => info = transport?.RegisterMessage(this);

    internal virtual void OnDataSent(BitWriter writer, NetworkTransportConnection connection)
    {
        WriteValues(writer, connection);
        if (logDebugData)
            WriteDebugData(writer);
    }

    internal virtual void OnDataReceived(BitReader reader, NetworkTransportConnection connection)
    {
        ReadValues(reader, connection);
        if (logDebugData)
            ReadDebugData(reader);
    }

    protected abstract void WriteValues(BitWriter writer, NetworkTransportConnection connection);
    protected abstract void ReadValues(BitReader reader, NetworkTransportConnection connection);

    /// <summary>The maximum end of the body in bits, counted from the start of the message.</summary>
    private protected int GetMaxBodyBits(NetworkTransportConnection connection) =>
        connection.GetMaxBytes(info!.deliveryType) * 8 - (logDebugData ? debugDataBits : 0);

    private static void WriteDebugData(BitWriter writer) => writer.Write(writer.bitIndex);

    private void ReadDebugData(BitReader reader)
    {
        int read = reader.bitIndex,
            written = reader.ReadInt();
        if (read != written)
            Log.Info($"Message Length Difference: {GetType().FullName} : {read} : {written}");
    }
}
