/*
 * Shows a client the objects that enter its view, in as many messages as needed. SendAll works
 * through the filled addedIds by repeating Send, and WriteValues searches for a number of objects
 * that fits, then moves _sent past them. A message holds the delay, the count, the id data of its
 * objects and then their states in the same order. ReadValues therefore has the whole batch of
 * objects in place before it reads the first state.
 */
namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Creates objects on a client when they come into its view: first a description of each, then the state of each.</summary>
    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class NetworkWorldAddVisibleIdsMessage : NetworkTransportMessageReceiveClient
    {
        /// <summary>
        /// Twelve unsigned bits hold a count from 0 to 4095, and both sides must use the same
        /// width.
        /// </summary>
        private const int countBits = 12;

        public FiniteList<NetworkWorldId> addedIds { get; } = new(NetworkWorld.maxDynamicObjects);

        private readonly NetworkWorldIdManager _manager;
        private NetworkWorldConnectionInfo _connectionInfo = null!;
        /// <summary>
        /// Index in addedIds of the first object that no earlier message of this SendAll has taken.
        /// </summary>
        private int _sent;

        internal NetworkWorldAddVisibleIdsMessage(NetworkWorldIdManager manager) => _manager = manager;

        /// <summary>Sends as many messages as the objects need.</summary>
        internal void SendAll(NetworkWorldConnectionInfo connectionInfo)
        {
            _connectionInfo = connectionInfo;
            _sent = 0;
            // WriteValues either advances _sent or removes an object from the list, so the loop
            // comes to an end. A false result from Send ends it early, and the list is cleared in
            // both cases.
            while (_sent < addedIds.Count && Send(connectionInfo.connection)) { }
            addedIds.Clear();
        }

        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection)
        {
            NetworkWorldIdManager.WriteMessageDelay(writer, connection);
            // Taken after the delay is written, so a retry rewrites only the count, the ids and
            // the states.
            var checkpoint = new BitWriterCheckpoint(writer);
            var count = addedIds.Count - _sent;
            while (true)
            {
                var written = WriteObjects(writer, connection, count, out var failure);
                if (written == count)
                    break;
                checkpoint.TakeBack();
                // With 10 objects left of which 6 fit, the second pass writes 6. If not even the
                // first state fits, the count falls from 10 to 5, 2 and 1, because fewer ids leave
                // more room for that state.
                if (written > 0)
                    count = written;
                else if (count > 1)
                    count /= 2;
                else
                {
                    // Mark it as not visible, or the client would get updates for an object that it does not have.
                    Log.Error($"Object Can Not Be Shown: {addedIds[_sent].networkObject}: {failure}");
                    _connectionInfo.visibility.Remove(addedIds[_sent]);
                    _manager.pass.ShowAgain(addedIds[_sent].index, connection);
                    // The next object moves into this index, so _sent must stay. A count of 0
                    // makes the next pass write an empty list, which ends the loop because 0
                    // equals 0.
                    addedIds.RemoveAt(_sent);
                    count = 0;
                }
            }
            _sent += count;
        }

        /// <summary>
        /// Returns how many objects fitted with their state. The count is written first, so a smaller count means
        /// writing everything again.
        /// </summary>
        private int WriteObjects(BitWriter writer, NetworkTransportConnection connection, int count, out string failure)
        {
            failure = "Too Long";
            var written = 0;
            try
            {
                writer.Write(count, countBits, writeSign: false);
                for (var i = 0; i < count; i++)
                    _manager.SerializeNetworkWorldId(writer, addedIds[_sent + i], connection);
                // The position is taken before it is written itself; the reader compares it with
                // its own to find out whether both sides handled the same number of bits.
                writer.Write(writer.bitIndex);
                for (; written < count; written++)
                {
                    addedIds[_sent + written].networkObject.SerializeNetworkState(writer, connection);
                    writer.Write(writer.bitIndex);
                    // Leaves before written is raised, so the object that crossed the limit is not
                    // counted.
                    if (writer.bitIndex > GetMaxBodyBits(connection))
                        break;
                }
            }
            catch (Exception exception)
            {
                // An exception counts like a lack of space: written keeps the number of objects
                // finished before it, and the caller tries again with fewer.
                failure = exception.ToString();
            }
            return written;
        }

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection)
        {
            addedIds.Clear();
            var messageDelay = NetworkWorldIdManager.ReadMessageDelay(reader, connection, ReliableSequenced);
            var count = reader.ReadInt(countBits, readSign: false);
            var allKnown = true;
            for (var i = 0; i < count; i++)
            {
                var id = _manager.DeserializeNetworkWorldId(reader, connection, messageDelay);
                allKnown &= id != null;
                // Once an id is null, later ones are still read but not added. For A, null, C only
                // A is kept, which matches the states that can be read in order.
                if (allKnown)
                    addedIds.Add(id!);
            }
            if (reader.bitIndex != reader.ReadInt())
                Log.Info("Read/Write mismatch for object ids");
            for (var i = 0; i < addedIds.Count; i++)
                ReadState(reader, addedIds[i].networkObject, messageDelay);
            if (!allKnown)
                Log.Error("NULL ID IN ADD MESSAGE"); // the length of the unknown object's state is not known, so the rest cannot be read
            addedIds.Clear();
        }

        private static void ReadState(BitReader reader, INetworkWorldObjectInternal networkObject, float messageDelay)
        {
            networkObject.DeserializeNetworkState(reader, messageDelay);
            // The position must be captured before ReadInt moves it.
            int read = reader.bitIndex,
                written = reader.ReadInt();
            if (read != written)
                Log.Info($"Read/Write Mismatch For Object: {networkObject}: {read}: {written}");
        }
    }
}
