namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Carries the queued messages of all objects that a client sees, for one delivery type.</summary>
    public abstract class NetworkWorldUpdateMessage : NetworkWorldObjectsMessage
    {
        /// <summary>The objects that one client sees and that have something to send.</summary>
        internal FiniteList<NetworkWorldId> nearbyUpdatedObjects { get; } = new(NetworkWorld.maxDynamicObjects);

        private int _sent;

        // A handler may have queued more messages than a receiver accepts at once, so an object can be written several times.
        private int _firstMessage;
        private int _messageCount;
        private bool _hasMoreMessages;

        private protected NetworkWorldUpdateMessage(NetworkWorldIdManager manager)
            : base(manager) { }

        private NetworkDeliveryType deliveryType => info!.deliveryType;

        internal void SendAll(NetworkWorldConnectionInfo connectionInfo)
        {
            _sent = 0;
            _firstMessage = 0;
            _messageCount = NetworkWorldIdMessageHandler.maxSentMessages;
            while (hasNext && Send(connectionInfo.connection)) { }
        }

        private protected override bool hasNext => _sent < nearbyUpdatedObjects.Count;

        private protected override void WriteNext(BitWriter writer, NetworkTransportConnection connection)
        {
            var id = nearbyUpdatedObjects[_sent];
            _hasMoreMessages = id.GetQueuedMessages(deliveryType, connection) > _firstMessage + _messageCount;
            WriteNetworkObject(writer, id, connection);
        }

        private void WriteNetworkObject(BitWriter writer, NetworkWorldId id, NetworkTransportConnection connection)
        {
            SerializeReference(writer, id);
            id.SerializeNetworkMessages(writer, connection, deliveryType, _firstMessage, _messageCount);
        }

        private protected override void Advance()
        {
            _firstMessage += _messageCount;
            if (_hasMoreMessages)
                return;
            _sent++;
            _firstMessage = 0;
            _messageCount = NetworkWorldIdMessageHandler.maxSentMessages;
        }

        private protected override bool TakeLess()
        {
            if (_messageCount == 1)
                return false;
            _messageCount /= 2;
            return true;
        }

        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => WriteObjects(writer, connection);

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection)
        {
            var messageDelay = NetworkWorldIdManager.ReadMessageDelay(reader, connection, deliveryType);
            var count = reader.ReadInt(countBits, readSign: false);
            while (count > 0 && ReadNetworkObject(reader, connection, messageDelay))
                count--;
        }

        /// <summary>Returns false for an unknown object: the length of its messages is not known, so the rest cannot be read.</summary>
        private bool ReadNetworkObject(BitReader reader, NetworkTransportConnection connection, float messageDelay)
        {
            if (DeserializeReference(reader) is not { } id)
                return false;
            id.DeserializeNetworkMessages(reader, connection, deliveryType, messageDelay);
            return true;
        }
    }

    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkWorldReliableUpdateMessage : NetworkWorldUpdateMessage
    {
        internal NetworkWorldReliableUpdateMessage(NetworkWorldIdManager manager)
            : base(manager) { }
    }

    /// <summary>
    /// Can arrive before or after a change of the client's centre, so it includes the id of the centre that its
    /// positions are relative to.
    /// </summary>
    [NetworkTransportMessage(Unreliable)]
    public sealed class NetworkWorldUnreliableUpdateMessage : NetworkWorldUpdateMessage
    {
        internal NetworkWorldUnreliableUpdateMessage(NetworkWorldIdManager manager)
            : base(manager) { }

        protected override bool logDebugData => false;

        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection)
        {
            manager.centerProvider.WriteState(writer, connection);
            base.WriteValues(writer, connection);
        }

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection)
        {
            if (!manager.centerProvider.ReadAndSetState(reader))
                return;
            try
            {
                base.ReadValues(reader, connection);
            }
            finally
            {
                manager.centerProvider.ClearState();
            }
        }
    }
}
