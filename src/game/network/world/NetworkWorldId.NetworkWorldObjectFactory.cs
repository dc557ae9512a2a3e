namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>
    /// Makes and removes the objects of one kind on clients, and tells them how. Kinds are numbered by the order in which
    /// their factories are made, which must be the same on all peers.
    /// </summary>
    public abstract class NetworkWorldObjectFactory
    {
        public int index { get; internal set; }

        protected NetworkWorldObjectFactory() => _manager?.AddFactory(this);

        /// <summary>Once a frame on a client, before it sends.</summary>
        public virtual void OnManagerClientUpdate() { }

        /// <summary>Once a frame on the server, before it looks who sees what.</summary>
        public virtual void OnManagerServerUpdate() { }

        public abstract void SerializeNetworkWorldBehaviour(BitWriter writer, NetworkWorldId id);

        /// <summary>Finds or makes the object on a client; none when it can do neither.</summary>
        public abstract NetworkWorldId? DeserializeNetworkWorldBehaviour(
            BitReader reader,
            NetworkTransportConnection? owner,
            float messageDelay
        );

        /// <summary>The server no longer shows the object to this client.</summary>
        public abstract void ScheduleBehaviourRemoval(NetworkWorldId id, float messageDelay);

        /// <summary>On the server, once every connection has been told.</summary>
        public abstract void RemoveBehaviour(NetworkWorldId id);

        /// <summary>Gives the object the next free index; false when there is none.</summary>
        protected static bool AddId(NetworkWorldId id, NetworkTransportConnection? connection) => _manager!.AddBehaviour(id, connection);

        /// <summary>Puts the object where the server has it.</summary>
        protected static void AddId(NetworkWorldId id, int index)
        {
            if (index < 0)
                Log.Info($"Couldn't Add Id {id.networkObject} for index: {index}");
            else
                _manager!.AddBehaviour(id, index);
        }

        /// <summary>A pooled object that is used again without a number must not answer to its old one.</summary>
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

        /// <summary>On clients: the index may name another object from now on, while this one still finishes its life.</summary>
        protected static void RemoveBehaviourFromSortedList(NetworkWorldId id) => _manager!.EmptySlot(id);
    }
}
