using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// A message about one object. Messages are pooled: the sender must fill every field, and a handler must not keep the
/// message after it returns.
/// </summary>
public abstract class NetworkWorldIdMessage<T> : RecycleableObject<T>
    where T : NetworkWorldIdMessage<T>
{
    /// <summary>When the message was written.</summary>
    public NetworkTime creationTime { get; private set; }

    /// <summary>When the message is handled here: its creation time plus the playback delay.</summary>
    public NetworkTime playbackTime { get; private set; }

    /// <summary>
    /// The playback delay: seconds from creation until the message is handled. What remote players do is shown late, so
    /// that the next message has arrived to interpolate towards. With a negative delay it is handled at once.
    /// </summary>
    protected virtual float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) =>
        handler.recipientType == LocalAuthority || handler.networkBehaviour.localOwner ? 0 : NetworkWorld.instance!.clientPlaybackDelay;

    protected abstract void WriteData(BitWriter writer, NetworkTransportConnection connection);
    protected abstract void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay);

    /// <summary>Writes the position relative to a centre that both sides know, which takes few bits.</summary>
    protected static void WritePosition(BitWriter writer, NetworkTransportConnection connection, Vector2 position) =>
        NetworkWorldId.WritePosition(writer, connection, position);

    protected static Vector2 ReadPosition(BitReader reader) => NetworkWorldId.ReadPosition(reader);

    internal void Write(BitWriter writer, NetworkTransportConnection connection) => WriteData(writer, connection);

    internal void Read(BitReader reader, NetworkWorldIdMessageHandler handler, NetworkTransportConnection connection, float messageDelay)
    {
        ReadData(reader, connection, messageDelay);
        creationTime = NetworkTime.now - messageDelay;
        playbackTime = creationTime + GetMessagePlaybackDelay(handler);
    }
}
