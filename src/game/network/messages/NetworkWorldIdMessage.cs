using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// Something that happened to one object. Messages are pooled: whoever queues one fills every field, and nobody keeps
/// it after its handler returned.
/// </summary>
public abstract class NetworkWorldIdMessage<T> : RecycleableObject<T>
    where T : NetworkWorldIdMessage<T>
{
    /// <summary>When it happened, on this process's clock.</summary>
    public double creationTime { get; private set; }

    /// <summary>When it is shown here.</summary>
    public double playbackTime { get; private set; }

    /// <summary>
    /// Seconds from creation to playback. What others do is shown late enough for the next message to be there; a negative
    /// delay is always due.
    /// </summary>
    protected virtual float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) =>
        handler.recipientType == LocalAuthority || handler.networkBehaviour.localOwner ? 0 : NetworkWorld.instance!.clientPlaybackDelay;

    protected abstract void WriteData(BitWriter writer, NetworkTransportConnection connection);
    protected abstract void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay);

    /// <summary>Two small fields, relative to a centre near the receiver that both sides know.</summary>
    protected static void WritePosition(BitWriter writer, NetworkTransportConnection connection, Vector2 position) =>
        NetworkWorldId.WritePosition(writer, connection, position);

    protected static Vector2 ReadPosition(BitReader reader) => NetworkWorldId.ReadPosition(reader);

    internal void Write(BitWriter writer, NetworkTransportConnection connection) => WriteData(writer, connection);

    internal void Read(BitReader reader, NetworkWorldIdMessageHandler handler, NetworkTransportConnection connection, float messageDelay)
    {
        ReadData(reader, connection, messageDelay);
        creationTime = Time.time - messageDelay;
        playbackTime = creationTime + GetMessagePlaybackDelay(handler);
    }
}
