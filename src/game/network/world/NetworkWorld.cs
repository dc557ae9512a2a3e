using Game;

namespace Utilities.Networking;

/// <summary>
/// Brings up the replicated world of a match and drives it: what arrived is replayed, the match moves on, and at the end of
/// the frame everybody is told. It must be the first component of its object; the centre provider follows it.
/// </summary>
[CallOrder(start: -20, update: -70, late: 50)]
public sealed class NetworkWorld : SingletonBehaviourScene<NetworkWorld>
{
    /// <summary>The width of an object's number on the wire, and how many objects that allows: 0 is none, and the highest stays free.</summary>
    public const int dynamicObjectIdBits = 12;
    public const int maxDynamicObjects = (1 << dynamicObjectIdBits) - 2;

    /// <summary>Where the templates of replicated objects lie.</summary>
    public const string dynamicObjectsDirectory = "NetworkWorldObjects";

    /// <summary>How late clients show what others do, in seconds, so that the next message is there in time.</summary>
    public float clientPlaybackDelay = 0.2f;

    private bool _isWorld; // a second one is removed before it did anything

    protected override void OnCreate()
    {
        base.OnCreate();
        _isWorld = instance == this;
        if (!_isWorld)
            return;
        var vars = SkirmoraServerVars.vars;
        NetworkTransportManager.instance.Initialize(vars.maxPlayers, vars);
        NetworkWorldStringRegistry.OnNetworkWorldCreated();
        NetworkWorldId.OnNetworkWorldCreated(GetComponent<NetworkWorldId.NetworkWorldCenterProviderInternal>()!);
        // Each kind of object gets its number on the wire here, so the order is the same on all peers.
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
