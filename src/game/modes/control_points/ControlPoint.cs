using System.Numerics;

namespace Game;

/// <summary>
/// An area in which players' tanks earn resources until it is used up. Only a few of the arena's control points are active at a
/// time, more of them with more players.
/// </summary>
public sealed class ControlPoint : NetworkWorldStaticBehaviour, IRandomActiveObjectCollectionItem<ControlPoint>
{
    public const int minimumControlPoints = 1;
    public const float controlPointsPerPlayer = 0.08f;
    public const int maximumControlPoints = 3;

    /// <summary>A point has spilled its last drop, and is about to be deactivated. Server only.</summary>
    public static event Action? onControlPointCaptured;

    public int resourceDropAmount = 50;
    public float resourceDropInterval = 10;
    public int maxResourceDrops = 15;

    /// <summary>What the HUD calls it.</summary>
    public string displayName = "";

    private static ControlPoint[] _controlPoints = [];
    private static RandomActiveBehaviourCollection<ControlPoint>? _activeControlPointsCollection;

    /// <summary>The corners of its area, in world space.</summary>
    public Vector2[] points { get; private set; } = [];
    public override Bounds bounds => Bounds.Between(new(_collider.bounds.min, 0), new(_collider.bounds.max, 0));

    /// <summary>False from each drop until a tank has stood in the point again. Server only.</summary>
    public bool active => _activeNode != null && sceneObject.activeSelf && _resourceDropCounter > 0;
    public int resources => resourceDropAmount * _remainingResourceDrops;
    public int maxResources => resourceDropAmount * maxResourceDrops;

    LinkedListNode<ControlPoint> IRandomActiveObjectCollectionItem<ControlPoint>.activeNode
    {
        get => _activeNode!;
        set => _activeNode = value;
    }

    private PolygonCollider _collider = null!;
    private LinkedListNode<ControlPoint>? _activeNode;
    private int _remainingResourceDrops;
    private float _resourceDropCounter;

    /// <summary>Call it before the match has players.</summary>
    public static void OnTankGameManagerCreated()
    {
        var found = new List<ControlPoint>();
        Scenes.FindAll(found);
        _controlPoints = [.. found];
        _activeControlPointsCollection = new([.. found], ValidateControlPoint);
        TankPlayer.onPlayerAdded += OnPlayerAdded;
        TankPlayer.onPlayerRemoved += OnPlayerRemoved;
    }

    /// <summary>Hides all points until players have joined. The network world must have numbered them before.</summary>
    public static void InitializeControlPoints()
    {
        foreach (ControlPoint point in _controlPoints)
            point.sceneObject.SetActive(false);
    }

    public static void OnTankGameManagerDestroyed()
    {
        _controlPoints = [];
        _activeControlPointsCollection = null;
        TankPlayer.onPlayerAdded -= OnPlayerAdded;
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
    }

    public static int GetTarget(int players) =>
        Math.Clamp((int)(players * controlPointsPerPlayer), minimumControlPoints, maximumControlPoints);

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = GetComponent<PolygonCollider>()!;
        points = Array.ConvertAll(_collider.path, corner => Vector2.Transform(corner, transform.worldMatrix));
    }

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

    void IRandomActiveObjectCollectionItem<ControlPoint>.OnActivated()
    {
        sceneObject.SetActive(true);
        _remainingResourceDrops = maxResourceDrops;
        _resourceDropCounter = resourceDropInterval;
    }

    void IRandomActiveObjectCollectionItem<ControlPoint>.OnDeactivated() => sceneObject.SetActive(false);

    /// <summary>The last drop is out: another point takes its place. Server only.</summary>
    internal void Capture()
    {
        _resourceDropCounter = 0;
        _remainingResourceDrops = 0;
        onControlPointCaptured?.Invoke();
        _activeControlPointsCollection?.DeactivateObject(this);
    }

    private static bool ValidateControlPoint(ControlPoint point) => Redzone.ContainsControlPoint(point);

    private static void OnPlayerAdded(TankPlayer player) => UpdateTarget();

    private static void OnPlayerRemoved(TankPlayer player) => UpdateTarget();

    private static void UpdateTarget()
    {
        if (NetworkTransportManager.isServer && _activeControlPointsCollection != null)
            _activeControlPointsCollection.targetActiveObjectCount = GetTarget(TankPlayer.playerCount);
    }
}
