/*
 * Gives ids to the objects of this kind placed in the level and shows them to connections at any
 * distance. OnNetworkWorldCreated builds the visibility, then the factory, whose constructor finds
 * the objects in order, adds their ids, activates them and enters them in the visibility. Peers
 * already hold their own copies, so only a reference to an id is written, and nothing is spawned.
 */
namespace Utilities.Networking;

/// <summary>A replicated object in the level that every client always sees, such as the shrinking zone.</summary>
public abstract class NetworkWorldAlwaysVisibleBehaviour : NetworkWorldPlacedBehaviour
{
    private static NetworkWorldAlwaysVisibleBehaviourFactory? _factory;
    private static NetworkWorldAlwaysVisibleBehaviourVisibility? _visibility;

    public override bool IsVisibleToConnection(NetworkTransportConnection connection) => true;

    protected override NetworkWorldId.NetworkWorldObjectFactory GetStaticFactory() => _factory!;

    protected override NetworkWorldId.NetworkWorldObjectVisibility GetStaticVisibility() => _visibility!;

    protected virtual void OnActivated() => ActivateId();

    internal static void OnNetworkWorldCreated()
    {
        // Must exist first, because the factory's constructor fills it. _factory stays null until
        // that constructor returns, so GetStaticFactory gives null during OnActivated.
        _visibility = new NetworkWorldAlwaysVisibleBehaviourVisibility();
        _factory = new NetworkWorldAlwaysVisibleBehaviourFactory(_visibility);
    }

    internal static void OnNetworkWorldDestroyed()
    {
        _factory = null;
        _visibility = null;
    }

    public sealed class NetworkWorldAlwaysVisibleBehaviourFactory : NetworkWorldId.NetworkWorldObjectFactory
    {
        internal NetworkWorldAlwaysVisibleBehaviourFactory(NetworkWorldAlwaysVisibleBehaviourVisibility visibility)
        {
            foreach (var behaviour in FindInOrder<NetworkWorldAlwaysVisibleBehaviour>())
            {
                // Peers agree on the indices because FindInOrder sorts alike everywhere.
                // AddBehaviour stores the index, so it has to follow AddId.
                AddId(behaviour.id, connection: null);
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
            // Looks up the existing object, so messageDelay has nothing to postpone. An unresolved
            // reference gives null, and no owner is set.
            var id = NetworkWorldId.DeserializeReference(reader);
            if (id != null)
                SetIdOwner(id, owner);
            return id;
        }

        /// <summary>Does nothing: these objects are never removed.</summary>
        public override void ScheduleBehaviourRemoval(NetworkWorldId id, float messageDelay) { }

        public override void RemoveBehaviour(NetworkWorldId id) { }
    }

    public sealed class NetworkWorldAlwaysVisibleBehaviourVisibility : NetworkWorldId.NetworkWorldObjectVisibility
    {
        private readonly List<NetworkWorldAlwaysVisibleBehaviour> _behaviours = [];
        private readonly NetworkWorldIdSet _ids = new();

        public void AddBehaviour(NetworkWorldAlwaysVisibleBehaviour behaviour)
        {
            _behaviours.Add(behaviour);
            // The set serves the quick test and the list feeds the loop in UpdateConnectionInfo,
            // so both must hold the same objects.
            _ids.Add(behaviour.id.index);
        }

        public void RemoveBehaviour(NetworkWorldAlwaysVisibleBehaviour behaviour)
        {
            if (_behaviours.Remove(behaviour))
                _ids.Remove(behaviour.id.index);
        }

        public override void UpdateConnectionInfo(
            NetworkWorldConnectionInfo connectionInfo,
            FiniteList<NetworkWorldId> addedIds,
            NetworkWorldIdSet visibleIds
        )
        {
            visibleIds.Add(_ids);
            // With ids 0, 1 and 2, a connection that has only 0 and 1 fails this test, and all
            // three go through AddVisibleId.
            if (connectionInfo.visibility.ContainsAll(_ids))
                return; // the usual case
            foreach (var behaviour in _behaviours)
                AddVisibleId(behaviour.id.index, connectionInfo, addedIds, visibleIds);
        }
    }
}
