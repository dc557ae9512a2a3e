namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>A replicated scene component. The subclasses for each kind say who sees it and who makes it.</summary>
    public abstract class NetworkWorldBehaviourInternal : Component, INetworkWorldObject, INetworkWorldObjectInternal
    {
        public NetworkWorldId id { get; private set; } = null!;
        public bool localAuthority => id.localAuthority;
        public bool localOwner => id.localOwner;

        NetworkWorldObjectFactory INetworkWorldObjectInternal.factory => GetStaticFactory();
        NetworkWorldObjectVisibility INetworkWorldObjectInternal.visibility => GetStaticVisibility();

        /// <summary>Subclasses make their message handlers after this, on every peer in the same order.</summary>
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
