/*
 * Carries buff changes over the network, with one message type for a grant and one for a removal.
 * In each, ReadData must take the fields back in the order and bit widths that WriteData used.
 * Both are played back with the same delay, buffDelay, so a grant and a later removal are shifted
 * alike.
 */
namespace Game;

public sealed partial class TankBuffManager
{
    /// <summary>A buff was granted or its duration restarted. All peers apply it at the same moment.</summary>
    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    public sealed class AddBuffMessage : NetworkWorldIdMessage<AddBuffMessage>
    {
        public ActiveTankBuff activeBuff;

        protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => buffDelay;

        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
        {
            // Sent unsigned, so the id must be at least 0 and fit into buffNetworkIdBits.
            writer.Write(activeBuff.networkId, buffNetworkIdBits, writeSign: false);
            TankBuff.WriteTankBuffReference(writer, activeBuff.buff!);
        }

        /// <summary>
        /// Subtracting the message's age makes addTime the moment of sending plus buffDelay: a
        /// message 0.05 s old takes 0.05 off the present time. The localId is not sent and starts
        /// as -1.
        /// </summary>
        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
            activeBuff = new()
            {
                networkId = reader.ReadInt(buffNetworkIdBits, readSign: false),
                buff = TankBuff.ReadTankBuffReference(reader),
                addTime = NetworkTime.now - messageDelay + buffDelay,
                localId = -1,
            };
    }

    /// <summary>A buff was removed or has expired.</summary>
    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    public sealed class RemoveBuffMessage : NetworkWorldIdMessage<RemoveBuffMessage>
    {
        public int networkId;

        protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => buffDelay;

        /// <summary>
        /// Only the id travels, in the same width as in AddBuffMessage.
        /// </summary>
        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
            writer.Write(networkId, buffNetworkIdBits, writeSign: false);

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
            networkId = reader.ReadInt(buffNetworkIdBits, readSign: false);
    }
}
