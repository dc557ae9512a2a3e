/*
 * Shows pooled components to their owner and to the connections their providers accept, regardless
 * of distance. Each component delegates these decisions to its own
 * NetworkWorldConnectionVisibility, while one static visibility lists the components that are
 * currently shown. In a send pass, ShowObjects walks that list and passes each component's viewers
 * on. The static visibility exists only between OnNetworkWorldCreated and OnNetworkWorldDestroyed.
 */
namespace Utilities.Networking;

/// <summary>A replicated component that is visible to chosen players at any distance, such as the marker of a teammate's tank.</summary>
public abstract class NetworkWorldConnectionVisibleBehaviour : NetworkWorldRecycleableBehaviour
{
    private static NetworkWorldConnectionVisibleBehaviourVisibility? _visibility;

    private NetworkWorldConnectionVisibility _connectionVisibility = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Providers can be added only from here on; before this the field is null.
        _connectionVisibility = new(id);
    }

    /// <summary>
    /// Null is ignored, and a client keeps no providers. A provider added twice must be removed
    /// twice, and leaving the visibility does not clear the list.
    /// </summary>
    public void AddVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider) =>
        _connectionVisibility.AddVisibilityProvider(provider);

    public void RemoveVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider) =>
        _connectionVisibility.RemoveVisibilityProvider(provider);

    public override bool IsVisibleToConnection(NetworkTransportConnection connection) =>
        _connectionVisibility.IsVisibleToConnection(connection);

    protected override NetworkWorldId.NetworkWorldObjectVisibility GetStaticVisibility() => _visibility!;

    protected override void AddToVisibility() => _visibility!.AddConnectionVisibleBehaviour(this);

    protected override void RemoveFromVisibility() => _visibility!.RemoveConnectionVisibleBehaviour(this);

    internal static void OnNetworkWorldCreated()
    {
        _visibility = new NetworkWorldConnectionVisibleBehaviourVisibility();
        CreateFactory(NetworkWorld.dynamicObjectsDirectory);
    }

    internal static void OnNetworkWorldDestroyed()
    {
        _visibility = null;
        DestroyFactory();
    }

    public sealed class NetworkWorldConnectionVisibleBehaviourVisibility : NetworkWorldBatchedVisibility
    {
        private readonly List<NetworkWorldConnectionVisibleBehaviour> _behaviours = [];

        public void AddConnectionVisibleBehaviour(NetworkWorldConnectionVisibleBehaviour behaviour) => _behaviours.Add(behaviour);

        public void RemoveConnectionVisibleBehaviour(NetworkWorldConnectionVisibleBehaviour behaviour) => _behaviours.Remove(behaviour);

        protected override void ShowObjects(NetworkWorldSendPass pass)
        {
            // Adding or removing a behaviour during this loop would make the enumeration throw. An
            // owner plus a provider that accepts two other players gives three viewers.
            foreach (var behaviour in _behaviours)
                Show(behaviour.id, behaviour._connectionVisibility.GetViewers(pass));
        }
    }
}
