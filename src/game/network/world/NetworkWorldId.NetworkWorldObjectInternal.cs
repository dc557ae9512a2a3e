/*
 * Gives an object that is not a scene component its identity in the replicated world. The
 * constructor creates the id with a reference back to the object, and the network world reaches
 * its kind through the explicit factory and visibility properties, which forward to the getters of
 * the subclass. ActivateId and DeactivateId pass on to the id.
 */
namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>The base of replicated objects without a scene object, such as a player or a team.</summary>
    public abstract class NetworkWorldObjectInternal : INetworkWorldObject, INetworkWorldObjectInternal
    {
        public NetworkWorldId id { get; }
        public bool localAuthority => id.localAuthority;
        public bool localOwner => id.localOwner;

        NetworkWorldObjectFactory INetworkWorldObjectInternal.factory => GetStaticFactory();
        NetworkWorldObjectVisibility INetworkWorldObjectInternal.visibility => GetStaticVisibility();

        /// <summary>
        /// Runs before the constructor body of a subclass, which can therefore use id already.
        /// </summary>
        protected NetworkWorldObjectInternal() => id = new NetworkWorldId(this);

        public abstract bool IsVisibleToConnection(NetworkTransportConnection connection);
        public abstract void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection);
        public abstract void DeserializeNetworkState(BitReader reader, float messageDelay);

        /// <summary>
        /// Writes no bits, to match the empty reader below. Override both together, so that the
        /// reader consumes exactly what was written.
        /// </summary>
        public virtual void SerializeNetworkRemovalData(BitWriter writer, NetworkTransportConnection connection) { }

        public virtual void DeserializeNetworkRemovalData(BitReader reader, float messageDelay) { }

        protected abstract NetworkWorldObjectFactory GetStaticFactory();
        protected abstract NetworkWorldObjectVisibility GetStaticVisibility();

        internal void ActivateId() => id.Activate();

        internal void DeactivateId() => id.Deactivate();
    }
}

/// <summary>A replicated object without a scene object.</summary>
public abstract class NetworkWorldObject : NetworkWorldId.NetworkWorldObjectInternal;
