namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>
    /// Creates and removes the objects of one kind, and describes them to clients. Factories are numbered by the order
    /// of their creation, which must be the same on all peers.
    /// </summary>
    public abstract class NetworkWorldObjectFactory
    {
        public int index { get; internal set; }

        protected NetworkWorldObjectFactory() => _manager?.AddFactory(this);

        /// <summary>Once per frame on a client, before it sends.</summary>
        public virtual void OnManagerClientUpdate() { }

        /// <summary>Once per frame on the server, before visibility is determined.</summary>
        public virtual void OnManagerServerUpdate() { }

        public abstract void SerializeNetworkWorldBehaviour(BitWriter writer, NetworkWorldId id);

        /// <summary>Finds or creates the object on a client; null when it can do neither.</summary>
        public abstract NetworkWorldId? DeserializeNetworkWorldBehaviour(
            BitReader reader,
            NetworkTransportConnection? owner,
            float messageDelay
        );

        /// <summary>On a client: the object has left its view.</summary>
        public abstract void ScheduleBehaviourRemoval(NetworkWorldId id, float messageDelay);

        /// <summary>On the server, once every connection has been told.</summary>
        public abstract void RemoveBehaviour(NetworkWorldId id);

        /// <summary>Gives the object the next free index; returns false when there is none.</summary>
        protected static bool AddId(NetworkWorldId id, NetworkTransportConnection? connection) => _manager!.AddBehaviour(id, connection);

        /// <summary>Gives the object the index that it has on the server.</summary>
        protected static void AddId(NetworkWorldId id, int index)
        {
            if (index < 0)
                Log.Info($"Couldn't Add Id {id.networkObject} for index: {index}");
            else
                _manager!.AddBehaviour(id, index);
        }

        /// <summary>Clears the old index of a pooled object that is reused before it gets a new one.</summary>
        protected static void ForgetIndex(NetworkWorldId id) => id.index = -1;

        protected static void RemoveId(NetworkWorldId id) => _manager!.RemoveBehaviour(id);

        protected static void SetIdOwner(NetworkWorldId? id, NetworkTransportConnection? connection)
        {
            if (id == null)
                Log.Info("Can't Set Owner For Null Id");
            else
                id.owner = connection;
        }

        protected static NetworkWorldId? GetIdWithIndex(int index) => _manager!.GetBehaviourWithIndex(index);

        protected static int GetIdIndex(NetworkWorldId id) => id.index;

        protected static void SerializeNetworkWorldBehaviourIndex(BitWriter writer, NetworkWorldId id) => SerializeIdIndex(writer, id);

        protected static int DeserializeNetworkWorldBehaviourIndex(BitReader reader) => DeserializeIdIndex(reader);

        /// <summary>On clients: frees the index for another object, while this one is still shown until its playback ends.</summary>
        protected static void RemoveBehaviourFromSortedList(NetworkWorldId id) => _manager!.EmptySlot(id);
    }
}
