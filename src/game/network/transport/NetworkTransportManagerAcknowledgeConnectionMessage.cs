namespace Utilities.Networking;

/// <summary>Completes the handshake: tells a client that it is accepted, and sends the match variables.</summary>
[NetworkTransportMessage(ReliableSequenced)]
public sealed class NetworkTransportManagerAcknowledgeConnectionMessage(
    NetworkTransportManagerServerVars serverVars,
    Action<NetworkTransportManagerAcknowledgeConnectionMessage> readCallback
) : NetworkTransportMessageReceiveClient<NetworkTransportManagerAcknowledgeConnectionMessage>(readCallback)
{
    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => serverVars.SerializeVars(writer);

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) => serverVars.DeserializeVars(reader);
}
