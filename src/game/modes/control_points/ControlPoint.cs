using System.Numerics;
using Game.TankComponents;

namespace Game;

/// <summary>
/// A field that spills resources while players' tanks stand in it. The server activates a few at a time, more with more players, and each
/// only until it is used up.
/// </summary>
public sealed class ControlPoint : NetworkWorldStaticBehaviour, IRandomActiveObjectCollectionItem<ControlPoint>
{
    public const int minimumControlPoints = 1;
    public const float controlPointsPerPlayer = 0.08f;
    public const int maximumControlPoints = 3;

    public LocalizedString displayName = new();
    public ResourceDrop resourceDropTemplate = null!;

    /// <summary>Shows all players where the point is while it is live.</summary>
    public ControlPointObjectiveIndicator? objectiveIndicatorTemplate;

    /// <summary>What each drop holds.</summary>
    public int resourceDropAmount = 50;

    /// <summary>Seconds between two drops while one tank is inside.</summary>
    public float resourceDropInterval = 10;

    /// <summary>How much each tank speeds the drops up.</summary>
    public float resourceDropSpeedPlayerMultiplier = 1;

    /// <summary>Further tanks do not speed it up.</summary>
    public int maxPlayers = 4;

    /// <summary>Drops until it is used up.</summary>
    public int maxResourceDrops = 15;

    /// <summary>Where drops appear, relative to the object. Without any, in its middle.</summary>
    public Vector2[] spawnPoints = [];

    /// <summary>Height of the glowing band along the border.</summary>
    public float meshHeight;

    /// <summary>How fast the band's stripes move, from no tanks to the most that count.</summary>
    public FloatRange scrollSpeedRange;

    /// <summary>Colour while a tank is inside.</summary>
    public Color activeColor = new(0, 0, 1);
    public Color inactiveColor = new(1, 0, 0);

    /// <summary>Played when the first tank enters.</summary>
    public AudioSource? activatedAudioSource;

    /// <summary>Played when the last tank leaves.</summary>
    public AudioSource? deactivatedAudioSource;

    public NPCTankArea? bossTankArea;
    public NPCTank? bossTankTemplate;
    public Settings.NPCTank[] bossTankSettings = [];

    /// <summary>The chance that an activation brings a boss, from 0 to 1.</summary>
    public float bossTankSpawnChance;

    /// <summary>Raised on the server when a control point is used up, before it is deactivated.</summary>
    public static event Action? onControlPointCaptured;

    public LinkedListNode<ControlPoint> activeNode { get; set; } = null!; // null until the match has begun

    /// <summary>The corners in the world.</summary>
    public Vector2[] points { get; private set; } = [];

    /// <summary>On the server. False as soon as it is used up.</summary>
    public bool active => activeNode != null && sceneObject.activeSelf && _remainingResourceDrops > 0;
    public int resources => resourceDropAmount * _remainingResourceDrops;
    public int maxResources => resourceDropAmount * maxResourceDrops;

    private const int framesUntilBoss = 5;

    private static readonly List<ControlPoint> _controlPoints = [];
    private static RandomActiveBehaviourCollection<ControlPoint>? _activeControlPointsCollection;

    private readonly TankCollectionTrigger _tankTrigger = new();
    private NetworkWorldIdMessageHandlerDelayed<ControlPointChangeActiveMessage> _activateMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<ControlPointChangeActiveMessage> _deactivateMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<ControlPointUpdateResourcesMessage> _updateResourcesMessage = null!;
    private ControlPointLook _look = null!;
    private NPCTank? _bossTank;
    private ControlPointObjectiveIndicator? _indicator; // server only
    private int _remainingResourceDrops;
    private float _resourceDropCounter;

    // Called by the match.

    /// <summary>On every peer, when the arena is loaded.</summary>
    public static void OnTankGameManagerCreated()
    {
        Scenes.FindAll(_controlPoints);
        _activeControlPointsCollection = new([.. _controlPoints], ValidateControlPoint);
        TankPlayer.onPlayerAdded += OnPlayerAdded;
        TankPlayer.onPlayerRemoved += OnPlayerRemoved;
    }

    /// <summary>On every peer, before the first player comes.</summary>
    public static void InitializeControlPoints()
    {
        foreach (var point in _controlPoints)
            point.sceneObject.SetActive(false);
    }

    public static void OnTankGameManagerDestroyed()
    {
        _controlPoints.Clear();
        _activeControlPointsCollection = null;
        TankPlayer.onPlayerAdded -= OnPlayerAdded;
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
    }

    /// <summary>The tank whose hitbox this is, a player's or a computer's; null for other colliders. The game does not use it.</summary>
    public static Tank? GetTank(Collider collider) => collider.GetComponent<TankDamageReceiverCollision>()?.damageReceiver.OrNull();

    public static int GetTarget(int players) =>
        Math.Clamp((int)(players * controlPointsPerPlayer), minimumControlPoints, maximumControlPoints);

    private static void OnPlayerAdded(TankPlayer player) => UpdateTarget();

    private static void OnPlayerRemoved(TankPlayer player) => UpdateTarget();

    private static void UpdateTarget()
    {
        if (NetworkTransportManager.isServer)
            _activeControlPointsCollection!.targetActiveObjectCount = GetTarget(TankPlayer.playerCount);
    }

    /// <summary>Whether the point may be activated now.</summary>
    private static bool ValidateControlPoint(ControlPoint point) => Redzone.ContainsControlPoint(point);

    /// <summary>Creates the message handlers. Messages are written in this order, so it must be the same on all peers.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        _activateMessageHandler = new(id, (_, _) => OnActivatedByServer());
        _deactivateMessageHandler = new(id, (_, _) => sceneObject.SetActive(false));
        _updateResourcesMessage = new(
            id,
            (message, _) => _remainingResourceDrops = message.remainingResourceDrops,
            message => message.maxResourceDrops = maxResourceDrops
        );
        Vector2[] outline = GetComponent<PolygonCollider>()!.path;
        points = Array.ConvertAll(outline, corner => transform.ToWorld(new(corner, 0)).AsVector2());
        _look = new(this, outline);
    }

    protected override void OnUpdate()
    {
        if (activeNode == null)
            return;
        _tankTrigger.PurgeEmptyTanks();
        int tanks = _tankTrigger.tanks.Count;
        _look.Show(tanks);
        if (localAuthority && tanks > 0)
            AdvanceDropClock(tanks);
    }

    protected override void OnColliderEnter(Collider other) => _tankTrigger.OnColliderEnter(other);

    protected override void OnColliderExit(Collider other) => _tankTrigger.OnColliderExit(other);

    protected override void OnDisable()
    {
        _tankTrigger.Clear();
        _look.Reset();
    }

    // On the server. The base has operations of the same names, which mean that a client sees the object.

    void IRandomActiveObjectCollectionItem<ControlPoint>.OnActivated()
    {
        sceneObject.SetActive(true);
        _remainingResourceDrops = maxResourceDrops;
        if (!NetworkTransportManager.isServer)
            return;
        bool hasBoss = bossTankArea != null && bossTankTemplate != null && bossTankSettings.Length > 0;
        if (hasBoss && _bossTank == null && Random.Value() < bossTankSpawnChance)
            StartRoutine(SpawnBossTank());
        _deactivateMessageHandler.CancelMessages(static _ => true); // of this frame: clients would handle it after the activation
        _activateMessageHandler.QueueMessage();
        _resourceDropCounter = resourceDropInterval; // the first tank is paid at once
        _indicator = NetworkWorldRecycleableBehaviour.CreateNetworkObjectServer(objectiveIndicatorTemplate, connection: null);
        _indicator?.Create(this);
    }

    void IRandomActiveObjectCollectionItem<ControlPoint>.OnDeactivated()
    {
        sceneObject.SetActive(false);
        _deactivateMessageHandler.QueueMessage();
        if (_indicator != null)
            NetworkWorldRecycleableBehaviour.DestroyNetworkObjectServer(_indicator);
        _indicator = null;
    }

    private void AdvanceDropClock(int tanks)
    {
        _resourceDropCounter += Math.Min(tanks, maxPlayers) * resourceDropSpeedPlayerMultiplier * Time.deltaTime;
        if (_resourceDropCounter < resourceDropInterval)
            return;
        _resourceDropCounter = 0;
        var place = spawnPoints.Length > 0 ? spawnPoints[Random.Range(0, spawnPoints.Length)] : default;
        CreateDrop(transform.ToWorld(new(place, 0)));
        _remainingResourceDrops--;
        if (_remainingResourceDrops > 0)
            _updateResourcesMessage.QueueMessage().remainingResourceDrops = _remainingResourceDrops;
        else
            Capture();
    }

    /// <summary>The last drop is out: another point takes its place.</summary>
    internal void Capture()
    {
        _resourceDropCounter = 0;
        _remainingResourceDrops = 0;
        Events.Raise(onControlPointCaptured);
        _activeControlPointsCollection!.DeactivateObject(this);
    }

    private void CreateDrop(Vector3 place) =>
        NetworkWorldDynamicBehaviour
            .CreateNetworkObjectServer(resourceDropTemplate, connection: null, place with { Z = 0 })
            ?.Drop(resourceDropAmount);

    private Steps SpawnBossTank()
    {
        for (int i = 0; i < framesUntilBoss; i++)
            yield return Wait.Frame;
        Vector3 place = new(bossTankArea!.GetRandomIdlePoint(), 0);
        _bossTank = NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(bossTankTemplate, connection: null, place);
        if (_bossTank == null)
            yield break;
        _bossTank.Spawn(bossTankSettings[Random.Range(0, bossTankSettings.Length)], bossTankArea);
        _bossTank.onDestroyed += OnBossTankDestroyed;
    }

    private void OnBossTankDestroyed(Tank boss)
    {
        boss.onDestroyed -= OnBossTankDestroyed;
        _bossTank = null;
    }

    // On clients.

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(sceneObject.activeSelf);
        writer.Write(_remainingResourceDrops, BitUtilities.GetBitsForValue(maxResourceDrops), writeSign: false);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        sceneObject.SetActive(reader.ReadBool());
        _remainingResourceDrops = reader.ReadInt(BitUtilities.GetBitsForValue(maxResourceDrops), readSign: false);
    }

    private void OnActivatedByServer()
    {
        _remainingResourceDrops = maxResourceDrops;
        sceneObject.SetActive(true);
    }
}
