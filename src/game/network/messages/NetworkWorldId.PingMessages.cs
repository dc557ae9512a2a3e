/*
 * Declares three reliable message types, two received by clients and one by the server, each
 * handing its callback to its base class. The ping request and response have empty bodies, and
 * only the time message carries a value, its latency.
 */
namespace Utilities.Networking;

// These keep their ids on the wire but are never sent: the network library measures the round trip. An automatic reply
// would also keep an idle client from timing out.
public partial class NetworkWorldId
{
    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkWorldPingClientRequestMessage(Action<NetworkWorldPingClientRequestMessage>? readCallback)
        : NetworkTransportMessageReceiveClient<NetworkWorldPingClientRequestMessage>(readCallback)
    {
        /// <summary>
        /// Writes nothing, and ReadValues reads nothing; a field added to one must be added to the
        /// other in the same order.
        /// </summary>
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
        /// <summary>
        /// Ranges from 0 to 65535. Reading a message overwrites it, so a value needed later must be
        /// copied.
        /// </summary>
        public ushort latency;

        /// <summary>
        /// The type of the field selects the Write overload, so changing it means changing
        /// ReadUShort as well.
        /// </summary>
        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => writer.Write(latency);

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) => latency = reader.ReadUShort();
    }
}
