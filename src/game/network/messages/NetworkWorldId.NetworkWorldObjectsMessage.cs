namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Splits a list of objects over several messages: each takes as many as fit, until none are left.</summary>
    public abstract class NetworkWorldObjectsMessage : NetworkTransportMessageReceiveClient
    {
        private protected const int countBits = 12;

        private protected readonly NetworkWorldIdManager manager;

        private protected NetworkWorldObjectsMessage(NetworkWorldIdManager manager) => this.manager = manager;

        private protected abstract bool hasNext { get; }
        private protected abstract void WriteNext(BitWriter writer, NetworkTransportConnection connection);

        /// <summary>Moves on after the next object was written.</summary>
        private protected abstract void Advance();

        /// <summary>
        /// The next object does not fit into an empty message: write less of it. Returns false when that is not
        /// possible.
        /// </summary>
        private protected abstract bool TakeLess();

        private protected void WriteObjects(BitWriter writer, NetworkTransportConnection connection)
        {
            NetworkWorldIdManager.WriteMessageDelay(writer, connection);
            var countIndex = writer.bitIndex;
            writer.Write(0, countBits, writeSign: false);
            var count = 0;
            var maxBits = GetMaxBodyBits(connection);
            while (hasNext)
            {
                var checkpoint = new BitWriterCheckpoint(writer);
                if (TryWriteNext(writer, connection, maxBits, out var failure))
                {
                    Advance();
                    count++;
                    continue;
                }
                checkpoint.TakeBack();
                if (count > 0)
                    break; // it goes into the next message
                if (TakeLess())
                    continue;
                Log.Error("Object Can Not Be Sent: " + failure);
                Advance();
            }
            var end = writer.bitIndex;
            writer.bitIndex = countIndex;
            writer.Write(count, countBits, writeSign: false);
            writer.bitIndex = end;
        }

        private bool TryWriteNext(BitWriter writer, NetworkTransportConnection connection, int maxBits, out string failure)
        {
            failure = "Too Long";
            try
            {
                WriteNext(writer, connection);
            }
            catch (Exception exception)
            {
                failure = exception.ToString();
                return false;
            }
            return writer.bitIndex <= maxBits;
        }
    }
}
