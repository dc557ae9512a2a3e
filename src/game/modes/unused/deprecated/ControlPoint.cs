/*
 * Runs a point that a team captures and that then counts down a limited number of resource drops.
 * On the peer with authority, OnUpdate finds the dominant team, moves _normalizedCaptureProgress
 * between 0 and 1, and calls Drop at intervals while it stands at 1. Changes go out through the
 * message handlers, whose callbacks repeat them on the receiving side without deciding anything
 * there. SerializeNetworkState and DeserializeNetworkState carry the whole state at once instead.
 * OnStart must run first, since it creates the handlers that the other methods use.
 */
using System.Numerics;

namespace Game.Deprecated;

/// <summary>
/// An older control point, which a team captures by holding it. No arena has one now. In older ones it is part of the wire format, but hides
/// when the match starts, and nothing activates it.
/// </summary>
public sealed class ControlPoint : NetworkWorldStaticBehaviour, IRandomActiveObjectCollectionItem<ControlPoint>
{
    public const int minimumControlPoints = 1;
    public const float controlPointsPerPlayer = 0.25f;
    /// <summary>
    /// Seven bits hold at most 128 values, so progress arrives in steps of roughly 0.008. The
    /// progress message and the serialized state both use this width, and writer and reader must
    /// agree on it.
    /// </summary>
    public const int normalizedProgressBits = 7;

    private const int mostPlayers = 30;

    /// <summary>Seconds that a team takes to capture the point.</summary>
    public float captureTime;
    public int resourceDropAmount;
    public float resourceDropInterval;
    public int maxResourceDrops;
    public ControlPointObjectiveIndicator? objectiveIndicatorTemplate;
    public float captureProgressSendInterval;

    /// <summary>Height of the band along the border.</summary>
    public float meshHeight;
    public ParticleSystem? resourceDropParticle;

    /// <summary>The corners in the world.</summary>
    public Vector2[] points { get; private set; } = [];
    /// <summary>
    /// A null reference while no team has begun to capture, as after Begin.
    /// </summary>
    public TankPlayerTeam.TankPlayerTeamReference capturingTeam { get; private set; }
    /// <summary>
    /// Counted anew in FindDominantTeam, which runs only with authority, so it stays 0 on a peer
    /// that never has it.
    /// </summary>
    public int capturingTeamPlayerCount { get; private set; }
    /// <summary>
    /// With 50 a drop and 4 drops this is 200. After the first drop resources is 150, because it
    /// follows from the drops that are left.
    /// </summary>
    public int maxResources => resourceDropAmount * maxResourceDrops;
    public int resources => resourceDropAmount * _remainingResourceDrops;
    public LinkedListNode<ControlPoint> activeNode { get; set; } = null!; // null, as nothing makes the collection

    /// <summary>0 on clients.</summary>
    public static int targetControlPointCount => _activeControlPoints?.targetActiveObjectCount ?? 0;

    private static RandomActiveBehaviourCollection<ControlPoint>? _activeControlPoints;

    private readonly TankCollectionTrigger _tankTrigger = new();
    private readonly FiniteList<TankPlayer.TankPlayerReference> _tankPlayers = new(mostPlayers);
    private NetworkWorldIdMessageHandlerDelayed<ControlPointActivateMessage> _activateMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<ControlPointBeginCaptureMessage> _beginCaptureMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<ControlPointFinishCaptureMessage> _finishCaptureMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<ControlPointDepletionMessage> _depletionMessageHandler = null!;
    private NetworkWorldIdMessageHandlerInterpolated<ControlPointUpdateCaptureProgressMessage> _updateCaptureProgressMessageHandler = null!;
    private ControlPointObjectiveIndicator? _indicator;
    private int _remainingResourceDrops;
    /// <summary>
    /// Set when a capture completes and again at each drop. It is not replicated, as only the peer
    /// with authority starts drops.
    /// </summary>
    private double _nextResourceDropTime;
    private float _normalizedCaptureProgress;
    private float _captureIncrement; // in a second
    private double _nextCaptureProgressSendTime;
    private float _previousSentCaptureProgress;

    /// <summary>
    /// The namespace is needed: the plain name ControlPoint means this class here, and the method
    /// would call itself.
    /// </summary>
    public static TankComponents.Tank? GetTank(Collider collider) => Game.ControlPoint.GetTank(collider);

    /// <summary>Creates the message handlers. Messages are written in this order, so it must be the same on all peers.</summary>
    protected override void OnStart()
    {
        // The share of the capture that is gained in a second: 20 seconds give 0.05. With 0 or
        // less the huge value fills the progress in a single step, which Math.Min in GainProgress
        // cuts to 1.
        _captureIncrement = captureTime > 0 ? 1 / captureTime : float.MaxValue;
        _activateMessageHandler = new(id, (_, _) => Begin());
        _beginCaptureMessageHandler = new(id, (message, _) => BeginCapture(message.team));
        // Progress itself is sent unreliably, so this reliable message sets the full value even if
        // the last update was lost.
        _finishCaptureMessageHandler = new(id, (_, _) => _normalizedCaptureProgress = 1);
        _depletionMessageHandler = new(
            id,
            (message, _) => ShowDrop(message.remainingResourceDrops),
            message => message.maxResourceDrops = maxResourceDrops
        );
        _updateCaptureProgressMessageHandler = new(id, OnCaptureProgressInterpolated);
        Vector2[] outline = GetComponent<PolygonCollider>()!.path;
        if (GetComponent<MeshRenderer>() is { } renderer)
            renderer.mesh = ControlPointLook.CreateMesh(outline, meshHeight);
        // Converted once, so points does not follow the object if it moves later.
        points = Array.ConvertAll(outline, corner => transform.ToWorld(new(corner, 0)).AsVector2());
        // Stays hidden until Begin or a received network state shows it.
        sceneObject.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (!localAuthority)
            return;
        // Must come before GainProgress, which compares the number of tanks with that of the
        // team's players. A stale entry would make them differ and hold up the capture.
        _tankTrigger.PurgeEmptyTanks();
        TankPlayerTeam.TankPlayerTeamReference dominantTeam = FindDominantTeam();
        float step = _captureIncrement * Time.deltaTime;
        // The null check is not redundant: before the first capture capturingTeam is null too, so
        // the two would be equal and progress would grow for no team.
        if (dominantTeam.isNullReference || dominantTeam != capturingTeam)
            LoseProgress(dominantTeam, step);
        else if (_normalizedCaptureProgress < 1)
            GainProgress(step);
        else if (Time.time >= _nextResourceDropTime)
            Drop();
        SendProgress();
    }

    protected override void OnColliderEnter(Collider other) => _tankTrigger.OnColliderEnter(other);

    protected override void OnColliderExit(Collider other) => _tankTrigger.OnColliderExit(other);

    void IRandomActiveObjectCollectionItem<ControlPoint>.OnActivated()
    {
        Begin();
        if (localAuthority)
            _activateMessageHandler.QueueMessage();
    }

    void IRandomActiveObjectCollectionItem<ControlPoint>.OnDeactivated()
    {
        sceneObject.SetActive(false);
        // Tanks from this activation must not count in the next one.
        _tankTrigger.Clear();
        if (_indicator != null)
            NetworkWorldRecycleableBehaviour.DestroyNetworkObjectServer(_indicator);
        _indicator = null;
    }

    private void Begin()
    {
        // Runs for a local activation and for a received one, so both start with all drops, no
        // team and no progress.
        sceneObject.SetActive(true);
        _remainingResourceDrops = maxResourceDrops;
        BeginCapture(team: default);
    }

    /// <summary>
    /// Sends nothing, as the message callback uses it too. LoseProgress queues the message itself.
    /// </summary>
    private void BeginCapture(TankPlayerTeam.TankPlayerTeamReference team)
    {
        capturingTeam = team;
        _normalizedCaptureProgress = 0;
    }

    /// <summary>The team with most players in the point. Of two equal ones the capturing team wins, then the first.</summary>
    private TankPlayerTeam.TankPlayerTeamReference FindDominantTeam()
    {
        TankPlayerTeam.TankPlayerTeamReference dominantTeam = default;
        capturingTeamPlayerCount = CountPlayers(capturingTeam);
        int most = capturingTeamPlayerCount;
        // Without this check an empty point would still name the capturing team as dominant, and
        // it would keep its progress and drops.
        if (most > 0)
            dominantTeam = capturingTeam;
        for (int i = 0; i < _tankPlayers.Count; i++)
        {
            int players = CountPlayers(_tankPlayers[i].team);
            // Equal counts change nothing. If the capturing team has 2 players, another team with
            // 2 does not replace it, but one with 3 does.
            if (players <= most)
                continue;
            most = players;
            dominantTeam = _tankPlayers[i].team;
        }
        return dominantTeam;
    }

    private int CountPlayers(TankPlayerTeam.TankPlayerTeamReference team)
    {
        int players = 0;
        for (int i = 0; i < _tankPlayers.Count; i++)
            if (_tankPlayers[i].team == team)
                players++;
        return players;
    }

    private void LoseProgress(TankPlayerTeam.TankPlayerTeamReference dominantTeam, float step)
    {
        // Progress falls as fast as it rises, also when nobody dominates. The point changes hands
        // only at 0: from 0.3, with 0.05 a second, a rival needs 6 seconds before its own capture
        // begins.
        _normalizedCaptureProgress = Math.Max(_normalizedCaptureProgress - step, 0);
        if (_normalizedCaptureProgress > 0 || dominantTeam.isNullReference)
            return;
        BeginCapture(dominantTeam);
        _beginCaptureMessageHandler.QueueMessage().team = dominantTeam;
    }

    /// <summary>Stands still while others are inside, too.</summary>
    private void GainProgress(float step)
    {
        // Only capturing waits for this. Once progress is 1, OnUpdate goes on to Drop without
        // comparing the counts.
        if (_tankTrigger.tanks.Count != capturingTeamPlayerCount)
            return;
        _normalizedCaptureProgress = Math.Min(_normalizedCaptureProgress + step, 1);
        if (_normalizedCaptureProgress < 1)
            return;
        // The first drop comes one interval after the capture, not with it. A team that lost some
        // progress and fills it again also waits a whole interval.
        _nextResourceDropTime = Time.time + resourceDropInterval;
        _finishCaptureMessageHandler.QueueMessage();
    }

    private void Drop()
    {
        _nextResourceDropTime = Time.time + resourceDropInterval;
        // Lowered before the message is filled, so that it carries what is left. With 3 drops the
        // messages say 2, 1 and 0; the first two play the particle, the last leads to
        // deactivation.
        _remainingResourceDrops--;
        _depletionMessageHandler.QueueMessage().remainingResourceDrops = _remainingResourceDrops;
        if (_remainingResourceDrops > 0)
            resourceDropParticle.OrNull()?.Play();
        else
            _activeControlPoints?.DeactivateObject(this);
    }

    private void ShowDrop(int remainingResourceDrops)
    {
        // Takes the sender's count instead of lowering its own, so the two cannot drift apart.
        _remainingResourceDrops = remainingResourceDrops;
        if (remainingResourceDrops > 0)
            resourceDropParticle.OrNull()?.Play();
        else
            sceneObject.SetActive(false);
    }

    private void SendProgress()
    {
        // A change that comes too early is not lost: the last sent value stays as it was, so the
        // difference is found again once the interval is over.
        if (Maths.Approximately(_normalizedCaptureProgress, _previousSentCaptureProgress) || Time.time < _nextCaptureProgressSendTime)
            return;
        _nextCaptureProgressSendTime = Time.time + captureProgressSendInterval;
        _previousSentCaptureProgress = _normalizedCaptureProgress;
        _updateCaptureProgressMessageHandler.QueueMessage().normalizedCaptureProgress = _normalizedCaptureProgress;
    }

    /// <summary>
    /// Without a second message the first value holds. Between 0.2 and 0.4 a share of 0.5 gives
    /// 0.3.
    /// </summary>
    private void OnCaptureProgressInterpolated(
        ControlPointUpdateCaptureProgressMessage first,
        ControlPointUpdateCaptureProgressMessage? second,
        float share
    ) =>
        _normalizedCaptureProgress =
            second == null
                ? first.normalizedCaptureProgress
                : float.Lerp(first.normalizedCaptureProgress, second.normalizedCaptureProgress, share);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        // DeserializeNetworkState must read the same fields in this order. The width of the last
        // one comes from maxResourceDrops, which therefore has to be equal on both sides.
        writer.Write(sceneObject.activeSelf);
        TankPlayerTeam.SerializeTankPlayerTeamReference(writer, capturingTeam);
        writer.Write(_normalizedCaptureProgress, maxValue: 1, normalizedProgressBits, writeSign: false);
        writer.Write(_remainingResourceDrops, BitUtilities.GetBitsForValue(maxResourceDrops), writeSign: false);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        // Sets the object directly, because Begin would reset the team, progress and drops.
        sceneObject.SetActive(reader.ReadBool());
        capturingTeam = TankPlayerTeam.DeserializeTankPlayerTeamReference(reader);
        _normalizedCaptureProgress = reader.ReadFloat(maxValue: 1, normalizedProgressBits, readSign: false);
        _remainingResourceDrops = reader.ReadInt(BitUtilities.GetBitsForValue(maxResourceDrops), readSign: false);
    }
}
