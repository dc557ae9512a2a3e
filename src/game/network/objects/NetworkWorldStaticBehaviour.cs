namespace Utilities.Networking;

/// <summary>A replicated object that is part of the level, such as a door or a control point. It is visible to players near it.</summary>
public abstract partial class NetworkWorldStaticBehaviour : NetworkWorldPlacedBehaviour, IAuthoredCheck
{
    private static NetworkWorldStaticBehaviourFactory? _factory;
    private static GridVisibility? _visibility;

    /// <summary>The area that the object covers: that of its collider, unless a derived class has its own.</summary>
    public virtual Bounds bounds => boundsCollider is { } collider ? GetBounds(collider) : new(transform.position, default);

    /// <summary>Null only after a mistake in the content, or in a class with its own bounds.</summary>
    protected virtual Collider? boundsCollider => GetComponent<Collider>();

    public SheetMistake? FindMistake() =>
        boundsCollider is null && !hasOwnBounds
            ? new(this, $"{GetType().Name} needs a collider, because only players near that see it")
            : null;

    private bool hasOwnBounds => GetType().GetProperty(nameof(bounds))!.DeclaringType != typeof(NetworkWorldStaticBehaviour);

    public override bool IsVisibleToConnection(NetworkTransportConnection connection) =>
        _visibility!.IsBehaviourVisibleToConnection(this, connection);

    protected override NetworkWorldId.NetworkWorldObjectFactory GetStaticFactory() => _factory!;

    protected override NetworkWorldId.NetworkWorldObjectVisibility GetStaticVisibility() => _visibility!;

    /// <summary>The object came into a client's view. Its messages are handled from now on.</summary>
    protected virtual void OnActivated() => ActivateId();

    protected virtual void OnDeactivated() => DeactivateId();

    private static Bounds GetBounds(Collider collider)
    {
        var (min, max) = collider.bounds;
        return Bounds.Between(new(min, 0), new(max, 0));
    }

    internal static void OnNetworkWorldCreated(GridVisibilitySettings settings)
    {
        _visibility = new GridVisibility(settings);
        _factory = new NetworkWorldStaticBehaviourFactory(_visibility);
    }

    internal static void OnNetworkWorldDestroyed()
    {
        _factory = null;
        _visibility = null;
    }

    public sealed class NetworkWorldStaticBehaviourFactory : NetworkWorldId.NetworkWorldObjectFactory
    {
        internal NetworkWorldStaticBehaviourFactory(GridVisibility visibility)
        {
            foreach (var behaviour in FindInOrder<NetworkWorldStaticBehaviour>())
            {
                AddId(behaviour.id, connection: null);
                if (NetworkTransportManager.isServer)
                    behaviour.OnActivated();
                visibility.AddBehaviour(behaviour);
            }
        }

        public override void SerializeNetworkWorldBehaviour(BitWriter writer, NetworkWorldId id) =>
            NetworkWorldId.SerializeReference(writer, id);

        public override NetworkWorldId? DeserializeNetworkWorldBehaviour(
            BitReader reader,
            NetworkTransportConnection? owner,
            float messageDelay
        )
        {
            if (NetworkWorldId.DeserializeReference(reader) is not { networkObject: NetworkWorldStaticBehaviour behaviour } id)
                return null;
            SetIdOwner(id, owner);
            behaviour.OnActivated();
            return id;
        }

        /// <summary>The object stays in the scene with its index, and may come into view again.</summary>
        public override void ScheduleBehaviourRemoval(NetworkWorldId id, float messageDelay) =>
            ((NetworkWorldStaticBehaviour)id.networkObject).OnDeactivated();

        public override void RemoveBehaviour(NetworkWorldId id) { }
    }
}
