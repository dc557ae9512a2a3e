namespace Utilities.Networking;

/// <summary>A replicated component that is spawned during the match and has no position of its own.</summary>
public abstract class NetworkWorldRecycleableBehaviour : NetworkWorldPooledBehaviour<NetworkWorldRecycleableBehaviour>
{
    private static NetworkWorldRecycleableBehaviourFactory? _factory;

    /// <summary>
    /// Spawns an object from its template. Returns null on a client, and for a template outside of the network world's
    /// folder.
    /// </summary>
    /// <param name="connection">The owner; null when it belongs to no player.</param>
    public static T? CreateNetworkObjectServer<T>(T? template, NetworkTransportConnection? connection)
        where T : NetworkWorldRecycleableBehaviour => (T?)_factory?.CreateNetworkObjectServer(template, connection);

    /// <summary>
    /// Removes the object after the next send pass. Messages that are queued on it are lost: what clients must know of its end belongs in
    /// SerializeNetworkRemovalData.
    /// </summary>
    public static void DestroyNetworkObjectServer(NetworkWorldRecycleableBehaviour instance) =>
        _factory?.DestroyNetworkObjectServer(instance);

    internal static void CreateFactory(string path) => _factory = new NetworkWorldRecycleableBehaviourFactory(path);

    internal static void DestroyFactory() => _factory = null;

    protected override NetworkWorldId.NetworkWorldObjectFactory GetStaticFactory() => _factory!;

    /// <summary>Makes the object visible to connections. Server only.</summary>
    protected abstract void AddToVisibility();
    protected abstract void RemoveFromVisibility();

    public sealed class NetworkWorldRecycleableBehaviourFactory(string path)
        : NetworkWorldPooledBehaviourFactory<NetworkWorldRecycleableBehaviour>(path)
    {
        public NetworkWorldRecycleableBehaviour? CreateNetworkObjectServer(
            NetworkWorldRecycleableBehaviour? template,
            NetworkTransportConnection? connection
        )
        {
            var instance = CreateOnServer(template, connection);
            instance?.AddToVisibility();
            return instance;
        }

        public override void RemoveBehaviour(NetworkWorldId id)
        {
            ((NetworkWorldRecycleableBehaviour)id.networkObject).RemoveFromVisibility();
            base.RemoveBehaviour(id);
        }
    }
}
