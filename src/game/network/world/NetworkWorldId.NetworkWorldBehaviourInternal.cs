namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>The base of replicated scene components. Subclasses provide the factory and the visibility of their kind.</summary>
    public abstract class NetworkWorldBehaviourInternal : Component, INetworkWorldObject, INetworkWorldObjectInternal
    {
        public NetworkWorldId id { get; private set; } = null!;
        public bool localAuthority => id.localAuthority;
        public bool localOwner => id.localOwner;

        NetworkWorldObjectFactory INetworkWorldObjectInternal.factory => GetStaticFactory();
        NetworkWorldObjectVisibility INetworkWorldObjectInternal.visibility => GetStaticVisibility();

        /// <summary>Subclasses create their message handlers after this call, on every peer in the same order.</summary>
        protected override void OnCreate() => id = new NetworkWorldId(this);

        public abstract bool IsVisibleToConnection(NetworkTransportConnection connection);
        public abstract void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection);
        public abstract void DeserializeNetworkState(BitReader reader, float messageDelay);

        public virtual void SerializeNetworkRemovalData(BitWriter writer, NetworkTransportConnection connection) { }

        public virtual void DeserializeNetworkRemovalData(BitReader reader, float messageDelay) { }

        protected abstract NetworkWorldObjectFactory GetStaticFactory();
        protected abstract NetworkWorldObjectVisibility GetStaticVisibility();

        protected void ActivateId() => id.Activate();

        protected void DeactivateId() => id.Deactivate();
    }
}

/// <summary>A replicated scene component.</summary>
public abstract class NetworkWorldBehaviour : NetworkWorldId.NetworkWorldBehaviourInternal;
