using Game;

namespace Utilities.Networking;

/// <summary>
/// Creates and updates the replicated world of a match: handles received messages at the start of a frame and sends at
/// its end (the send pass). It must be the first component of its object, followed by the centre provider.
/// </summary>
[CallOrder(start: -20, update: -70, late: 50)]
public sealed class NetworkWorld : SingletonBehaviourScene<NetworkWorld>
{
    /// <summary>
    /// The width of an object index on the wire, and how many objects it allows: 0 means null, and the highest value
    /// stays unused.
    /// </summary>
    public const int dynamicObjectIdBits = 12;
    public const int maxDynamicObjects = (1 << dynamicObjectIdBits) - 2;

    /// <summary>The resource folder with the templates of replicated objects.</summary>
    public const string dynamicObjectsDirectory = "NetworkWorldObjects";

    /// <summary>
    /// The playback delay: how many seconds late clients show what remote players do. It hides jitter, because the next
    /// message has usually arrived by then.
    /// </summary>
    public float clientPlaybackDelay = 0.2f;

    /// <summary>Nothing reads it: the network library measures the round trip by itself.</summary>
    public int pingUpdateInterval;

    /// <summary>The centre grid, which stands on the same object.</summary>
    internal NetworkWorldId.NetworkWorldCenterProviderInternal centerProvider { get; private set; } = null!;

    private bool _isWorld; // false for a duplicate, which is removed at once

    protected override void OnCreate()
    {
        base.OnCreate();
        _isWorld = instance == this;
        if (!_isWorld)
            return;
        centerProvider = GetComponent<NetworkWorldId.NetworkWorldCenterProviderInternal>()!;
        var vars = SkirmoraServerVars.vars;
        NetworkTransportManager.instance.Initialize(vars.maxPlayers, vars);
        NetworkWorldStringRegistry.OnNetworkWorldCreated();
        NetworkWorldId.OnNetworkWorldCreated(centerProvider);
        // The factories get their indices on the wire here, so this order must be the same on all peers.
        var settings = Resources.Load<GridVisibilitySettings>(nameof(GridVisibilitySettings))!;
        NetworkWorldDynamicBehaviour.OnNetworkWorldCreated(settings);
        NetworkWorldStaticBehaviour.OnNetworkWorldCreated(settings);
        NetworkWorldConnectionVisibleBehaviour.OnNetworkWorldCreated();
    }

    protected override void OnStart() => NetworkWorldAlwaysVisibleBehaviour.OnNetworkWorldCreated();

    protected override void OnUpdate() => NetworkWorldId.OnNetworkWorldUpdate();

    protected override void OnLateUpdate() => NetworkWorldId.OnNetworkWorldLateUpdate();

    protected override void OnRemove()
    {
        base.OnRemove();
        if (!_isWorld)
            return;
        NetworkWorldStringRegistry.OnNetworkWorldDestroyed();
        NetworkWorldId.OnNetworkWorldDestroyed();
        NetworkWorldDynamicBehaviour.OnNetworkWorldDestroyed();
        NetworkWorldStaticBehaviour.OnNetworkWorldDestroyed();
        NetworkWorldAlwaysVisibleBehaviour.OnNetworkWorldDestroyed();
        NetworkWorldConnectionVisibleBehaviour.OnNetworkWorldDestroyed();
    }
}
