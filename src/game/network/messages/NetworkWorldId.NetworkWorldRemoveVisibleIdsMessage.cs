/*
 * Tells a client about objects that left its view, each as a reference followed by the object's
 * removal data. The inherited WriteObjects fills a message through hasNext, WriteNext and Advance,
 * while _sent keeps the place in removedIds from one Send to the next. On the client, ReadValues
 * hands the removal data to the object and then schedules its removal.
 */
namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Tells a client which objects left its view.</summary>
    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkWorldRemoveVisibleIdsMessage : NetworkWorldObjectsMessage
    {
        public FiniteList<NetworkWorldId> removedIds { get; } = new(NetworkWorld.maxDynamicObjects);

        private int _sent;

        internal NetworkWorldRemoveVisibleIdsMessage(NetworkWorldIdManager manager)
            : base(manager) { }

        internal void SendAll(NetworkWorldConnectionInfo connectionInfo)
        {
            _sent = 0;
            while (hasNext && Send(connectionInfo.connection)) { }
            removedIds.Clear();
        }

        private protected override bool hasNext => _sent < removedIds.Count;

        private protected override void WriteNext(BitWriter writer, NetworkTransportConnection connection)
        {
            SerializeReference(writer, removedIds[_sent]);
            removedIds[_sent].networkObject.SerializeNetworkRemovalData(writer, connection);
        }

        private protected override void Advance() => _sent++;

        /// <summary>
        /// An entry cannot be divided, so WriteObjects logs and skips one that does not fit into an
        /// empty message.
        /// </summary>
        private protected override bool TakeLess() => false;

        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => WriteObjects(writer, connection);

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection)
        {
            var messageDelay = NetworkWorldIdManager.ReadMessageDelay(reader, connection, ReliableSequenced);
            for (var count = reader.ReadInt(countBits, readSign: false); count > 0; count--)
            {
                // The object itself reads its removal data, so without it the start of the next
                // entry is unknown and the rest stays unread.
                if (DeserializeReference(reader) is not { } id)
                    return;
                id.networkObject.DeserializeNetworkRemovalData(reader, messageDelay);
                manager.ScheduleBehaviourRemoval(id, messageDelay);
            }
        }
    }
}
