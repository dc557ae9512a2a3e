namespace Utilities.Networking;

/// <summary>Lets a client in, with the rules of the match.</summary>
[NetworkTransportMessage(ReliableSequenced)]
public sealed class NetworkTransportManagerAcknowledgeConnectionMessage(
    NetworkTransportManagerServerVars serverVars,
    Action<NetworkTransportManagerAcknowledgeConnectionMessage> readCallback
) : NetworkTransportMessageReceiveClient<NetworkTransportManagerAcknowledgeConnectionMessage>(readCallback)
{
    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => serverVars.SerializeVars(writer);

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) => serverVars.DeserializeVars(reader);
}
