namespace Utilities.Networking;

/// <summary>A replicated object without a scene object that is visible to chosen players, such as a player or a team.</summary>
public abstract class NetworkWorldConnectionVisibleObject : NetworkWorldObject
{
    private readonly NetworkWorldConnectionVisibility _connectionVisibility;

    protected NetworkWorldConnectionVisibleObject() => _connectionVisibility = new(id);

    public void AddVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider) =>
        _connectionVisibility.AddVisibilityProvider(provider);

    public void RemoveVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider) =>
        _connectionVisibility.RemoveVisibilityProvider(provider);

    public override bool IsVisibleToConnection(NetworkTransportConnection connection) =>
        _connectionVisibility.IsVisibleToConnection(connection);

    internal NetworkWorldViewers GetViewers(NetworkWorldSendPass pass) => _connectionVisibility.GetViewers(pass);

    /// <summary>Adds the connections that see this object.</summary>
    public void AddViewers(NetworkWorldViewers viewers) => viewers.Add(GetViewers(viewers.pass));
}

/// <summary>Gives each subclass its own list, factory and kind index on the wire.</summary>
public abstract class NetworkWorldConnectionVisibleObject<T> : NetworkWorldConnectionVisibleObject
    where T : NetworkWorldConnectionVisibleObject<T>, new()
{
    private static NetworkWorldConnectionVisibleObjectFactory? _factory;
    private static NetworkWorldConnectionVisibleObjectVisibility? _visibility;

    /// <summary>All current objects, in the order of their creation; null outside of a match.</summary>
    public static IReadOnlyList<T>? items => _factory?.items;

    /// <summary>Registers this kind of object. Every peer must register all kinds in the same order.</summary>
    public static void InitializeStaticVariables()
    {
        _factory = new NetworkWorldConnectionVisibleObjectFactory();
        _visibility = new NetworkWorldConnectionVisibleObjectVisibility(_factory);
    }

    public static void DestroyStaticVariables()
    {
        _factory = null;
        _visibility = null;
    }

    /// <summary>Creates an object on the server; returns null on a client.</summary>
    /// <param name="connection">The owner; null when it belongs to no player.</param>
    public static T? CreateItem(NetworkTransportConnection? connection)
    {
        if (!NetworkTransportManager.isServer)
            return null;
        var item = new T();
        return CreateItem(item, connection) ? item : null;
    }

    public static bool CreateItem(T item, NetworkTransportConnection? connection) =>
        NetworkTransportManager.isServer && _factory!.CreateItem(item, connection);

    /// <summary>Removes the object after the next send pass.</summary>
    public static void DestroyItem(T item)
    {
        if (NetworkTransportManager.isServer)
            _factory!.DestroyItem(item);
        else
            Log.Info("Not Called From Server");
    }

    protected override NetworkWorldId.NetworkWorldObjectFactory GetStaticFactory() => _factory!;

    protected override NetworkWorldId.NetworkWorldObjectVisibility GetStaticVisibility() => _visibility!;

    public sealed class NetworkWorldConnectionVisibleObjectFactory : NetworkWorldId.NetworkWorldObjectFactory
    {
        private readonly record struct RemovedId(NetworkWorldId id, NetworkTime removalTime);

        internal readonly List<T> items = [];

        private readonly List<RemovedId> _removedIds = []; // on a client: removed from view, waiting for their removal time

        internal bool CreateItem(T item, NetworkTransportConnection? connection)
        {
            if (!AddId(item.id, connection))
                return false;
            AddItem(item);
            return true;
        }

        internal void DestroyItem(T item) => RemoveId(item.id);

        private void AddItem(T item)
        {
            items.Add(item);
            item.ActivateId();
        }

        private void RemoveItem(T item)
        {
            items.Remove(item);
            item.DeactivateId();
        }

        public override void SerializeNetworkWorldBehaviour(BitWriter writer, NetworkWorldId id) =>
            SerializeNetworkWorldBehaviourIndex(writer, id);

        public override NetworkWorldId DeserializeNetworkWorldBehaviour(
            BitReader reader,
            NetworkTransportConnection? owner,
            float messageDelay
        )
        {
            var index = DeserializeNetworkWorldBehaviourIndex(reader);
            var item = new T();
            SetIdOwner(item.id, owner);
            AddId(item.id, index);
            AddItem(item);
            return item.id;
        }

        public override void ScheduleBehaviourRemoval(NetworkWorldId id, float messageDelay)
        {
            RemoveBehaviourFromSortedList(id);
            _removedIds.Add(new(id, NetworkTime.now - messageDelay));
        }

        public override void OnManagerClientUpdate()
        {
            for (var i = 0; i < _removedIds.Count; i++)
                if (_removedIds[i].removalTime <= NetworkTime.now)
                    RemoveItem((T)_removedIds[i].id.networkObject);
            _removedIds.RemoveAll(static removed => removed.removalTime <= NetworkTime.now);
        }

        public override void RemoveBehaviour(NetworkWorldId id)
        {
            if (NetworkTransportManager.isServer)
                RemoveItem((T)id.networkObject);
            else
                Log.Info("Function Should Only Be Called From Server");
        }
    }

    public sealed class NetworkWorldConnectionVisibleObjectVisibility(NetworkWorldConnectionVisibleObjectFactory factory)
        : NetworkWorldBatchedVisibility
    {
        protected override void ShowObjects(NetworkWorldSendPass pass)
        {
            foreach (var item in factory.items)
                Show(item.id, item.GetViewers(pass));
        }
    }
}
