/*
 * Carries the queued reliable messages of one object from its owner to the server. SendAll puts
 * the object and a start index into fields, and WriteValues reads them during each Send, so both
 * must be set before it. On the server, ReadValues resolves the object, compares its owner with
 * the sending connection and only then reads the messages and replays them.
 */
namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Sends a client's requests about an object that it owns to the server.</summary>
    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkedWorldUpdateOwnedObjectMessage : NetworkTransportMessageReceiveServerSingleton
    {
        private NetworkWorldId _networkObject = null!;
        private int _firstMessage;

        protected override bool logDebugData => false;

        /// <summary>Sends as many messages as the object's queues need.</summary>
        internal void SendAll(NetworkWorldId networkObject, NetworkTransportConnection connection)
        {
            _networkObject = networkObject;
            var messages = networkObject.GetQueuedMessages(ReliableSequenced, connection);
            // Each message covers the next 79 queue positions: 100 queued messages give two sends,
            // starting at 0 and 79, and an empty queue gives none.
            for (_firstMessage = 0; _firstMessage < messages; _firstMessage += NetworkWorldIdMessageHandler.maxSentMessages)
                Send();
        }

        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection)
        {
            NetworkWorldIdManager.WriteMessageDelay(writer, connection);
            SerializeReference(writer, _networkObject);
            _networkObject.SerializeNetworkMessages(
                writer,
                connection,
                ReliableSequenced,
                _firstMessage,
                NetworkWorldIdMessageHandler.maxSentMessages
            );
        }

        /// <summary>The server handles the requests at once, and ignores those of anyone but the owner.</summary>
        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection)
        {
            var messageDelay = NetworkWorldIdManager.ReadMessageDelay(reader, connection, ReliableSequenced);
            // The reference has to be read first, because the owner is known only from the object.
            // Returning here leaves the messages unread, so nothing is queued.
            if (DeserializeReference(reader) is not { } id || id.owner != connection)
                return;
            id.DeserializeNetworkMessages(reader, connection, ReliableSequenced, messageDelay);
            id.ReplayMessages();
        }
    }
}
