namespace Utilities.Networking;

/// <summary>A replicated component that the server makes when it is needed and that has no place of its own.</summary>
public abstract class NetworkWorldRecycleableBehaviour : NetworkWorldPooledBehaviour<NetworkWorldRecycleableBehaviour>
{
    private static NetworkWorldRecycleableBehaviourFactory? _factory;

    /// <summary>Makes an object from its template; none on a client and for a template outside of the world's folder.</summary>
    /// <param name="connection">Its owner, if a player has it.</param>
    public static T? CreateNetworkObjectServer<T>(T? template, NetworkTransportConnection? connection)
        where T : NetworkWorldRecycleableBehaviour => (T?)_factory?.CreateNetworkObjectServer(template, connection);

    /// <summary>Removes the object after the next send pass.</summary>
    public static void DestroyNetworkObjectServer(NetworkWorldRecycleableBehaviour instance) =>
        _factory?.DestroyNetworkObjectServer(instance);

    internal static void CreateFactory(string path) => _factory = new NetworkWorldRecycleableBehaviourFactory(path);

    internal static void DestroyFactory() => _factory = null;

    protected override NetworkWorldId.NetworkWorldObjectFactory GetStaticFactory() => _factory!;

    /// <summary>On the server: from now on somebody may see it.</summary>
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
