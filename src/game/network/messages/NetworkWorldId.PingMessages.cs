namespace Utilities.Networking;

// These have their numbers on the wire, but nobody sends them: the library measures the round trip, and an automatic
// answer would keep a client alive that has nothing to say.
public partial class NetworkWorldId
{
    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkWorldPingClientRequestMessage(Action<NetworkWorldPingClientRequestMessage>? readCallback)
        : NetworkTransportMessageReceiveClient<NetworkWorldPingClientRequestMessage>(readCallback)
    {
        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) { }

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) { }
    }

    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkWorldPingClientResponseMessage(
        Action<NetworkWorldPingClientResponseMessage, NetworkTransportConnection>? readCallback
    ) : NetworkTransportMessageReceiveServerSingleton<NetworkWorldPingClientResponseMessage>(readCallback)
    {
        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) { }

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) { }
    }

    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkWorldUpdateClientServerTimeMessage(Action<NetworkWorldUpdateClientServerTimeMessage>? readCallback)
        : NetworkTransportMessageReceiveClient<NetworkWorldUpdateClientServerTimeMessage>(readCallback)
    {
        public ushort latency;

        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => writer.Write(latency);

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) => latency = reader.ReadUShort();
    }
}
