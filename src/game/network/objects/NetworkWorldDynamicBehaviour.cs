using System.Numerics;

namespace Utilities.Networking;

/// <summary>Hears when a dynamic object appears and disappears on this peer.</summary>
public interface INetworkWorldDynamicObjectListener
{
    void OnActivate();
    void OnDeactivate();
}

/// <summary>
/// A replicated object that is spawned and removed during the match, such as a tank, a projectile or a pickup. It is
/// visible to players near it.
/// </summary>
public abstract partial class NetworkWorldDynamicBehaviour : NetworkWorldPooledBehaviour<NetworkWorldDynamicBehaviour>
{
    private static NetworkWorldDynamicBehaviourFactory? _factory;
    private static GridVisibility? _visibility;

    private readonly List<INetworkWorldDynamicObjectListener> _listeners = [];

    /// <summary>
    /// Spawns an object from its template. Returns null on a client, and for a template outside of the network world's
    /// folder.
    /// </summary>
    /// <param name="connection">The owner; null when it belongs to no player.</param>
    public static T? CreateNetworkObjectServer<T>(
        T? template,
        NetworkTransportConnection? connection,
        Vector3 position = default,
        Quaternion? rotation = null
    )
        where T : NetworkWorldDynamicBehaviour =>
        (T?)_factory?.CreateNetworkObjectServer(template, connection, position, rotation ?? Quaternion.Identity);

    /// <summary>
    /// Client-side prediction: spawns the player's own object at once, without waiting for the server. It gets its
    /// index later, through <see cref="Validate"/>. Returns null on the server. The game does not use it.
    /// </summary>
    public static T? CreateNetworkObjectClient<T>(T? template, Vector3 position, Quaternion? rotation = null)
        where T : NetworkWorldDynamicBehaviour =>
        (T?)_factory?.CreateNetworkObjectClient(template, position, rotation ?? Quaternion.Identity);

    /// <summary>Makes one object for later, of a template with fewer than this many. False when all have enough.</summary>
    public static bool Reserve(int copies) => _factory?.Reserve(copies) == true;

    /// <summary>
    /// Removes the object after the next send pass. Messages that are queued on it are lost: what clients must know of its end belongs in
    /// SerializeNetworkRemovalData.
    /// </summary>
    public static void DestroyNetworkObjectServer(NetworkWorldDynamicBehaviour instance) => _factory?.DestroyNetworkObjectServer(instance);

    /// <summary>For as long as the object exists, also while it waits in its pool.</summary>
    public void AddListener(INetworkWorldDynamicObjectListener listener) => _listeners.Add(listener);

    public override void OnActivate()
    {
        base.OnActivate();
        foreach (var listener in _listeners)
            listener.OnActivate();
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        foreach (var listener in _listeners)
            listener.OnDeactivate();
    }

    /// <summary>The object never leaves the place where it was spawned, so it need not be looked for.</summary>
    protected internal virtual bool staysInPlace => false;

    public override bool IsVisibleToConnection(NetworkTransportConnection connection) =>
        _visibility!.IsBehaviourVisibleToConnection(this, connection);

    /// <summary>Adds the connections that see the object. Only valid during a send pass.</summary>
    public void AddViewers(NetworkWorldViewers viewers) => GridVisibility.AddViewers(this, viewers);

    protected override NetworkWorldId.NetworkWorldObjectFactory GetStaticFactory() => _factory!;

    protected override NetworkWorldId.NetworkWorldObjectVisibility GetStaticVisibility() => _visibility!;

    /// <summary>Writes the position relative to a centre that both sides know, which takes few bits.</summary>
    protected static void WritePosition(BitWriter writer, NetworkTransportConnection connection, Vector2 position) =>
        NetworkWorldId.WritePosition(writer, connection, position);

    protected static Vector2 ReadPosition(BitReader reader) => NetworkWorldId.ReadPosition(reader);

    /// <summary>What the owner's client needs to match its predicted object with the server's.</summary>
    public NetworkWorldDynamicBehaviourValidationData GetValidationData() => new(id.index);

    public void Validate(NetworkWorldDynamicBehaviourValidationData validationData) =>
        _factory!.ValidateDynamicBehaviour(this, validationData);

    internal static void OnNetworkWorldCreated(GridVisibilitySettings settings)
    {
        _factory = new NetworkWorldDynamicBehaviourFactory(NetworkWorld.dynamicObjectsDirectory);
        _visibility = new GridVisibility(settings);
    }

    internal static void OnNetworkWorldDestroyed()
    {
        _factory = null;
        _visibility = null;
    }

    public sealed class NetworkWorldDynamicBehaviourFactory(string path)
        : NetworkWorldPooledBehaviourFactory<NetworkWorldDynamicBehaviour>(path)
    {
        public NetworkWorldDynamicBehaviour? CreateNetworkObjectServer(
            NetworkWorldDynamicBehaviour? template,
            NetworkTransportConnection? connection,
            Vector3 position,
            Quaternion rotation
        )
        {
            if (CreateOnServer(template, connection) is not { } instance)
                return null;
            instance.transform.position = position;
            instance.transform.rotation = rotation;
            _visibility!.AddBehaviour(instance);
            return instance;
        }

        public NetworkWorldDynamicBehaviour? CreateNetworkObjectClient(
            NetworkWorldDynamicBehaviour? template,
            Vector3 position,
            Quaternion rotation
        )
        {
            if (NetworkTransportManager.isServer || loader.GetObject(template) is not { } instance)
                return null;
            ForgetIndex(instance.id);
            SetIdOwner(instance.id, NetworkTransportManager.instance.clientConnection);
            instance.transform.position = position;
            instance.transform.rotation = rotation;
            loader.KeepUpdated(instance.recycler);
            return instance;
        }

        public void ValidateDynamicBehaviour(
            NetworkWorldDynamicBehaviour instance,
            NetworkWorldDynamicBehaviourValidationData validationData
        ) => AddId(instance.id, validationData.index);

        protected override void OnKnownObjectAdded(
            NetworkWorldDynamicBehaviour instance,
            NetworkTransportConnection? owner,
            int recyclerIndex,
            int index
        )
        {
            if (owner != instance.id.owner)
                Log.Error("ATTEMPTING TO VALIDATE OBJECT WITH NO LOCAL OWNER: " + instance);
            if (recyclerIndex != loader.GetRecyclerIndex(instance))
                Log.Error(
                    $"RECYCLER INDEX MISMATCH FOR OBJECT: {instance}: {loader.GetObjectTemplate(recyclerIndex)}: {index}: {instance.id.index}"
                );
            if (instance.id.index >= 0 && instance.id.index != index)
                Log.Error("INDEX MISMATCH FOR OBJECT: " + instance.id.index);
        }

        public override void RemoveBehaviour(NetworkWorldId id)
        {
            _visibility!.RemoveBehaviour((NetworkWorldDynamicBehaviour)id.networkObject);
            base.RemoveBehaviour(id);
        }
    }
}
