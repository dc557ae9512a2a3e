/*
 * Works out, in each send pass, which objects have queued messages for a connection. `Collect`
 * must run first: it sorts the indices of the senders by delivery type and by whether the owner or
 * the others are addressed. `FindVisible` then runs for one connection at a time and narrows those
 * sets to the objects that it sees, keeping the order of its visibility list. The sets and the
 * place buffer are reused, so each call overwrites the previous result.
 */
namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>The objects that have something to send in this pass.</summary>
    internal sealed class Senders
    {
        private readonly Kind _reliable = new(ReliableSequenced);
        private readonly Kind _unreliable = new(Unreliable);
        private readonly NetworkWorldIdSet _found = new();
        /// <summary>
        /// Holds one place for each possible object, so a visibility list without duplicates fits.
        /// </summary>
        private readonly ushort[] _places = new ushort[NetworkWorld.maxDynamicObjects];

        /// <summary>Those of one delivery type.</summary>
        private sealed class Kind(NetworkDeliveryType type)
        {
            /// <summary>Those that one connection sees.</summary>
            public NetworkWorldIdSet found { get; } = new();

            private readonly NetworkWorldIdSet _toOwner = new();
            private readonly NetworkWorldIdSet _toOthers = new();

            public void Clear()
            {
                _toOwner.Clear();
                _toOthers.Clear();
            }

            public void Add(NetworkWorldId id)
            {
                // An object can land in both sets: a message for RemoteAuthority_All is queued in
                // both handler collections.
                if (id._remoteAuthorityLocalOwnerMessageHandlers.GetQueuedMessages(type) > 0)
                    _toOwner.Add(id.index);
                if (id._remoteAuthorityRemoteOwnerMessageHandlers.GetQueuedMessages(type) > 0)
                    _toOthers.Add(id.index);
            }

            /// <summary>
            /// Ownership picks the set, matching the handler collection that serialization later
            /// uses for this connection.
            /// </summary>
            public void Find(NetworkWorldConnectionInfo receiver) =>
                found.Choose(receiver.visibleIds, receiver.ownedIds, _toOwner, _toOthers);
        }

        public void Collect(List<NetworkWorldId> ids)
        {
            _reliable.Clear();
            _unreliable.Clear();
            // An object without an index has -1, which the wire format would turn into null, so it
            // is left out.
            foreach (var id in ids)
                if (id.index >= 0)
                {
                    _reliable.Add(id);
                    _unreliable.Add(id);
                }
        }

        /// <summary>Finds those that the connection sees, in the order of its list.</summary>
        public void FindVisible(
            NetworkWorldConnectionInfo receiver,
            FiniteList<NetworkWorldId> reliable,
            FiniteList<NetworkWorldId> unreliable
        )
        {
            reliable.Clear();
            unreliable.Clear();
            _reliable.Find(receiver);
            _unreliable.Find(receiver);
            // One walk over the list then serves both delivery types, and an object with both
            // kinds queued goes into both results.
            _found.Unite(_reliable.found, _unreliable.found);
            var indices = receiver.visibility.indices;
            foreach (var place in FindPlaces(indices))
            {
                var index = indices[place];
                if (_reliable.found.Contains(index))
                    reliable.Add(receiver.visibility[place]);
                if (_unreliable.found.Contains(index))
                    unreliable.Add(receiver.visibility[place]);
            }
        }

        /// <summary>Where those that were found are in a list of indices. Without a branch, which would be mispredicted often.</summary>
        private ReadOnlySpan<ushort> FindPlaces(ReadOnlySpan<ushort> indices)
        {
            // For indices 7, 3, 9 with 3 and 9 found, places 0 and 1 are both written to slot 0
            // and place 2 to slot 1, giving 1, 2.
            var count = 0;
            for (var place = 0; place < indices.Length; place++)
            {
                _places[count] = (ushort)place; // overwritten by the next one unless it counts
                count += _found.Count(indices[place]);
            }
            // A view of the shared buffer, valid only until the next call.
            return _places.AsSpan(0, count);
        }
    }
}
