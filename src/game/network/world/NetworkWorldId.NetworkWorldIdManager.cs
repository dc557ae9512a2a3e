/*
 * Keeps the table of replicated objects by index and runs the traffic of each frame over it.
 * Objects get a slot through AddBehaviour, and the activation calls put them on the list that
 * replay and client sending walk. SendNetworkMessages then branches: a client sends what its own
 * objects have queued, while a server refreshes visibility, updates the connections in turn,
 * clears the sent messages and only then carries out the removals that RemoveBehaviour has queued.
 * The message objects and their lists are shared by the connections, which therefore have to be
 * handled one after another.
 */
namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>
    /// The state of the replicated world: every object by its index, the factories and, on a server, what each
    /// connection sees.
    /// </summary>
    internal sealed class NetworkWorldIdManager
    {
        /// <summary>
        /// In seconds. ReadMessageDelay applies it after converting from milliseconds: a claimed
        /// 5000 becomes 5 and is cut to 1, while 200 stays 0.2.
        /// </summary>
        private const float maxRequestAge = 1;

        public readonly NetworkWorldCenterProviderInternal centerProvider;
        public INetworkWorldPositionProvider? positionProvider;
        public readonly NetworkWorldSendPass pass = new();

        /// <summary>
        /// Membership is stored in each object's own _activeListNode, so joining and leaving need
        /// no search. A node whose List is null marks an inactive object, and ClearSentMessages
        /// relies on that mark too.
        /// </summary>
        private readonly LinkedList<NetworkWorldId> _activeNetworkWorldBehaviours = [];
        /// <summary>
        /// The slot number is the object's index, from 0 to 4093, since maxDynamicObjects is 4096 -
        /// 2.
        /// </summary>
        private readonly NetworkWorldId?[] _sortedNetworkWorldBehaviours = new NetworkWorldId?[NetworkWorld.maxDynamicObjects];
        private readonly List<NetworkWorldObjectFactory> _factories = [];
        private readonly List<NetworkWorldObjectVisibility> _visibilities = [];
        private readonly UniqueIndexProvider _indexProvider = new(NetworkWorld.maxDynamicObjects);
        /// <summary>
        /// The order matters: the send pass takes a counted number from the front, so objects that
        /// are queued later must stand behind them.
        /// </summary>
        private readonly Queue<NetworkWorldId> _removedBehaviours = new(NetworkWorld.maxDynamicObjects);
        private readonly List<NetworkWorldId> _queued = []; // server only: the objects with queued messages
        private readonly Senders _senders = new();
        private readonly ObjectRecycler<NetworkWorldConnectionInfo> _connectionInfo = new();
        /// <summary>
        /// The active records of _connectionInfo, keyed by connection id for direct lookup.
        /// AddConnection and RemoveConnection change both together.
        /// </summary>
        private readonly Dictionary<int, NetworkWorldConnectionInfo> _sortedConnectionInfo = [];

        private readonly NetworkWorldAddVisibleIdsMessage _addVisibleObjectsMessage;
        private readonly NetworkWorldRemoveVisibleIdsMessage _removeVisibleObjectsMessage;
        private readonly NetworkWorldReliableUpdateMessage _reliableUpdateMessage;
        private readonly NetworkWorldUnreliableUpdateMessage _unreliableUpdateMessage;
        private readonly NetworkedWorldUpdateOwnedObjectMessage _updateOwnedObjectMessage;

        public NetworkWorldIdManager(NetworkWorldCenterProviderInternal centerProvider)
        {
            this.centerProvider = centerProvider;
            _addVisibleObjectsMessage = new(this);
            _removeVisibleObjectsMessage = new(this);
            _reliableUpdateMessage = new(this);
            _unreliableUpdateMessage = new(this);
            _updateOwnedObjectMessage = new();
        }

        public void AddFactory(NetworkWorldObjectFactory factory)
        {
            // Taken before the list grows, so the first factory gets 0 and the third gets 2. The
            // number equals the position in _factories, by which DeserializeNetworkWorldId finds
            // the factory again.
            factory.index = _factories.Count;
            _factories.Add(factory);
        }

        public void AddVisibility(NetworkWorldObjectVisibility visibility) => _visibilities.Add(visibility);

        // Objects and their indices.

        /// <summary>Returns false when no index is free.</summary>
        public bool AddBehaviour(NetworkWorldId id, NetworkTransportConnection? connection)
        {
            var index = _indexProvider.GetNextIndex();
            if (index < 0)
            {
                Log.Error("No Index Left For Behaviour: " + id.networkObject);
                return false;
            }
            AddBehaviour(id, index);
            id.owner = connection;
            // The record lists the owned indices so that RemoveConnection can later clear the
            // owner of each without searching the whole table.
            if (connection != null && _sortedConnectionInfo.TryGetValue(connection.id, out var info))
                info.AddOwnedObject(index);
            return true;
        }

        public void AddBehaviour(NetworkWorldId id, int index)
        {
            // A refused index leaves the table and the object unchanged. An accepted one
            // overwrites the slot without looking at what it held, so the caller must know that
            // the slot is free or mean to replace its object.
            if (index is < 0 or >= NetworkWorld.maxDynamicObjects)
            {
                Log.Error($"Bad Index For Behaviour: {id.networkObject}: {index}");
                return;
            }
            id.index = index;
            _sortedNetworkWorldBehaviours[index] = id;
        }

        public NetworkWorldId? GetBehaviourWithIndex(int index) =>
            index is >= 0 and < NetworkWorld.maxDynamicObjects ? _sortedNetworkWorldBehaviours[index] : null;

        /// <summary>The object keeps its index until every connection has been told that it is removed.</summary>
        public void RemoveBehaviour(NetworkWorldId id)
        {
            // The flag keeps an object from entering the queue twice, which would release its
            // index twice. A negative index means that it has no slot to give up.
            if (id.removed || id.index < 0)
            {
                Log.Info($"Behaviour Already Removed: {id.networkObject}: {id.removed}: {id.index}");
                return;
            }
            _removedBehaviours.Enqueue(id);
            id.removed = true;
        }

        private void RemoveBehaviourImmediate(NetworkWorldId id)
        {
            // The slot, the owner's list and the factory still need id.index after this, so it is
            // reset only at the end.
            _indexProvider.ReleaseIndex(id.index);
            _sortedNetworkWorldBehaviours[id.index] = null;
            if (id.owner != null && _sortedConnectionInfo.TryGetValue(id.owner.id, out var info))
                info.RemoveOwnedObject(id.index);
            id.owner = null;
            try
            {
                id.factory.RemoveBehaviour(id);
            }
            catch (Exception exception)
            {
                // Caught here so that one failing factory does not stop the removals behind it,
                // and so that the object is still reset below.
                Log.Error($"Removal Failed: {id.networkObject}: {exception}");
            }
            id.index = -1;
            id.removed = false;
        }

        /// <summary>
        /// Clears only the table entry. The object keeps its own index, and nothing is released to
        /// _indexProvider, because on a client the index was chosen by the server and not taken
        /// from there.
        /// </summary>
        public void EmptySlot(NetworkWorldId id)
        {
            if (id.index is < 0 or >= NetworkWorld.maxDynamicObjects)
                Log.Info($"Can't remove Behaviour {id.networkObject} with index: {id.index}");
            else if (_sortedNetworkWorldBehaviours[id.index] == null)
                Log.Info("Behaviour already removed from sorted list: " + id.networkObject);
            else
                _sortedNetworkWorldBehaviours[id.index] = null;
        }

        public void ScheduleBehaviourRemoval(NetworkWorldId id, float messageDelay) =>
            id.factory.ScheduleBehaviourRemoval(id, messageDelay);

        public void ActivateNetworkWorldBehaviour(NetworkWorldId id)
        {
            // LinkedList throws when a node that is already in a list is added, so a repeated
            // activation has to be skipped.
            if (id._activeListNode.List == null)
                _activeNetworkWorldBehaviours.AddLast(id._activeListNode);
        }

        public void DeactivateNetworkWorldBehaviour(NetworkWorldId id)
        {
            // Comparing with this list, and not just with null, also catches a node that belongs
            // to another list, which Remove would reject with an exception.
            if (id._activeListNode.List == _activeNetworkWorldBehaviours)
                _activeNetworkWorldBehaviours.Remove(id._activeListNode);
            else
                Log.Warning("Id is not in active list: " + id.networkObject);
        }

        /// <summary>Logs all objects, to compare two peers.</summary>
        public void LogIds()
        {
            for (var slot = 0; slot < _sortedNetworkWorldBehaviours.Length; slot++)
            {
                if (_sortedNetworkWorldBehaviours[slot] is not { } id)
                    continue;
                if (id.index != slot)
                    Log.Error("INDEX MISMATCH");
                Log.Info($"{slot}: {id.networkObject}: {id.index}");
            }
        }

        // Connections, on a server.

        public void AddConnection(NetworkTransportConnection connection)
        {
            var info = _connectionInfo.ActivateObject();
            info.connection = connection;
            centerProvider.AddConnection(connection);
            _sortedConnectionInfo[connection.id] = info;
        }

        /// <summary>The player's objects now belong to the server.</summary>
        public void RemoveConnection(NetworkTransportConnection connection)
        {
            if (_sortedConnectionInfo.Remove(connection.id, out var info))
            {
                // The objects stay in the world and only lose their owner. This must happen before
                // the record goes back to the recycler, where another connection can pick it up.
                foreach (var index in info.ownedObjectIndices)
                    if (GetBehaviourWithIndex(index) is { } id)
                        id.owner = null;
                _connectionInfo.DeactivateObject(info);
            }
            else
                Log.Info($"No Connection Info For Connection: {connection.id}, active: {_connectionInfo.activeObjects}");
            centerProvider.RemoveConnection(connection);
        }

        // The description of an object for one connection.

        public void SerializeNetworkWorldId(BitWriter writer, NetworkWorldId id, NetworkTransportConnection connection)
        {
            // A single factory can only have index 0, so no bits are spent on it. The reader makes
            // the same choice and reads in the same order: factory, ownership bit, then the
            // factory's own data. Peers with different numbers of factories would misread what
            // follows.
            if (_factories.Count > 1)
                writer.Write(id.factory.index, factoryIndexBits, writeSign: false);
            // The receiver learns only whether the object is its own, not which other connection
            // owns it.
            writer.Write(id.owner == connection);
            id.factory.SerializeNetworkWorldBehaviour(writer, id);
        }

        /// <summary>Finds or creates the object; null when its factory can do neither.</summary>
        public NetworkWorldId? DeserializeNetworkWorldId(BitReader reader, NetworkTransportConnection connection, float messageDelay)
        {
            var factoryIndex = _factories.Count > 1 ? reader.ReadInt(factoryIndexBits, readSign: false) : 0;
            var owned = reader.ReadBool();
            // The field can carry more than the valid indices: with three factories the highest is
            // 2, which takes two bits, and two bits can also hold 3.
            if (factoryIndex >= _factories.Count)
                throw new NetworkMessageException("Unknown Kind Of Object: " + factoryIndex);
            return _factories[factoryIndex].DeserializeNetworkWorldBehaviour(reader, owned ? connection : null, messageDelay);
        }

        private int factoryIndexBits => BitUtilities.GetBitsForValue(_factories.Count - 1);

        public static void WriteMessageDelay(BitWriter writer, NetworkTransportConnection connection) =>
            connection.WriteRemoteDelay(writer);

        /// <summary>The age of the message in seconds. The server limits the age that a client claims to one second.</summary>
        public static float ReadMessageDelay(BitReader reader, NetworkTransportConnection connection, NetworkDeliveryType deliveryType)
        {
            var delay = connection.ReadRemoteDelay(reader) * 0.001f;
            if (NetworkTransportManager.isServer)
                delay = Math.Min(delay, maxRequestAge);
            return deliveryType == ReliableSequenced ? connection.clock.KeepOrder(delay, NetworkTime.now.seconds) : delay;
        }

        // Once per frame.

        public void ReplayMessages()
        {
            for (var node = _activeNetworkWorldBehaviours.First; node != null; )
            {
                var id = node.Value;
                // Taken before the replay, because an object may deactivate itself while its
                // messages run. Removing a node clears its Next, so the loop would otherwise end
                // early and skip the objects behind it.
                node = node.Next;
                try
                {
                    id.ReplayMessages();
                }
                catch (Exception exception)
                {
                    Log.Error($"Replay Failed: {id.networkObject}: {exception}");
                }
            }
        }

        public void SendNetworkMessages()
        {
            // Any state other than Client takes the server's path.
            if (NetworkTransportManager.state == NetworkTransportManagerState.Client)
                ClientSendNetworkMessages();
            else
                ServerSendNetworkMessages();
        }

        private void ClientSendNetworkMessages()
        {
            foreach (var factory in _factories)
                factory.OnManagerClientUpdate();
            if (NetworkTransportManager.instance.clientConnection is not { } connection)
                return;
            for (var node = _activeNetworkWorldBehaviours.First; node != null; node = node.Next)
            {
                var id = node.Value;
                if (!id.localOwner || !id.HasQueuedMessages(ReliableSequenced, connection))
                    continue;
                _updateOwnedObjectMessage.SendAll(id, connection);
                id.ClearQueuedMessages();
            }
            NetworkWorldStringRegistry.KeepChanges();
        }

        private void ServerSendNetworkMessages()
        {
            // Factories and view centres are brought up to date first, because the visibility
            // refresh below should work with the objects and positions of this frame.
            foreach (var factory in _factories)
                factory.OnManagerServerUpdate();
            for (var node = _connectionInfo.firstActiveNode; node != null; node = node.Next)
                centerProvider.UpdateConnectionCenter(node.Value);
            pass.Begin(_connectionInfo);
            foreach (var visibility in _visibilities)
                visibility.Refresh(pass);
            // Objects removed during this pass wait for the next one, so that every connection is told.
            var removals = _removedBehaviours.Count;
            foreach (var removed in _removedBehaviours)
                pass.Hide(removed.index);
            _senders.Collect(_queued);
            for (var node = _connectionInfo.firstActiveNode; node != null; node = node.Next)
                try
                {
                    UpdateConnection(node.Value);
                }
                catch (Exception exception)
                {
                    // It is no longer known what this client has received.
                    Log.Error("World Can Not Be Sent: " + exception);
                    NetworkTransportManager.instance.Disconnect(node.Value.connection, "World Can Not Be Sent");
                }
            ClearSentMessages();
            // If three removals were counted and a fourth was queued while the connections were
            // updated, three are dequeued and the fourth stays. This has to follow the updates,
            // since it frees the index under which clients know the object.
            for (; removals > 0; removals--)
                RemoveBehaviourImmediate(_removedBehaviours.Dequeue());
        }

        /// <summary>An object that is not active yet keeps its messages.</summary>
        private void ClearSentMessages()
        {
            // Compacts the list in place. With A active, B inactive and C active, A and C are
            // cleared, B moves to position 0, kept ends at 1 and the last two entries are cut off.
            var kept = 0;
            for (var i = 0; i < _queued.Count; i++)
                if (_queued[i]._activeListNode.List == null)
                    _queued[kept++] = _queued[i];
                else
                    _queued[i].ClearQueuedMessages();
            _queued.RemoveRange(kept, _queued.Count - kept);
        }

        public void AddSender(NetworkWorldId id) => _queued.Add(id);

        private void UpdateConnection(NetworkWorldConnectionInfo info)
        {
            // These lists still hold the entries of the connection that was handled before.
            _addVisibleObjectsMessage.addedIds.Clear();
            _removeVisibleObjectsMessage.removedIds.Clear();
            // The set starts as a copy of shownIds and is passed to each visibility in turn.
            // Whatever is missing from it afterwards counts as out of view, so
            // RemoveObjectsNotInSet must wait until the last visibility has run.
            info.visibleIds.CopyFrom(info.shownIds);
            foreach (var visibility in _visibilities)
                visibility.UpdateConnectionInfo(info, _addVisibleObjectsMessage.addedIds, info.visibleIds);
            info.visibility.RemoveObjectsNotInSet(info.visibleIds, _removeVisibleObjectsMessage.removedIds);
            // Additions go out before updates, so an object that has just come into view is
            // described before its messages are sent.
            _addVisibleObjectsMessage.SendAll(info);
            _removeVisibleObjectsMessage.SendAll(info);
            _senders.FindVisible(info, _reliableUpdateMessage.nearbyUpdatedObjects, _unreliableUpdateMessage.nearbyUpdatedObjects);
            _reliableUpdateMessage.SendAll(info);
            _unreliableUpdateMessage.SendAll(info);
            NetworkWorldStringRegistry.KeepChanges();
        }
    }
}
