namespace Game;

/// <summary>
/// The shrinking zone: only the sectors around one control point are open, more of them with more players. The others close one
/// by one, and damage the tanks in them. Without a zone in the arena, everything is open.
/// </summary>
public sealed partial class Redzone : NetworkWorldAlwaysVisibleBehaviour
{
    /// <summary>The sectors have new states, so other spawn points may be in use.</summary>
    public static event Action? onSpawnPointsChanged;

    /// <summary>The closing or closed sector with the local player's tank; null while it is safe.</summary>
    public static RedzoneSector? localPlayerSector { get; private set; }

    /// <summary>Whether the zone damages the local player's tank, or did when the tank was destroyed.</summary>
    public static bool burnsLocalPlayer => localPlayerSector.OrNull() is { state: RedzoneSectorState.Closed };

    /// <summary>Also the first entries of <see cref="sectors"/>, in the same order.</summary>
    public ControlPointRedzoneSector[] controlPointSectors = [];
    public RedzoneSector[] sectors = [];

    /// <summary>The fraction of the sectors that is open, from the fewest to the most players.</summary>
    public FloatRange mapPercentageRange = new(0.1f, 1);
    public int minPlayers;
    public int maxPlayers = 64;

    /// <summary>How long a sector flashes before it closes.</summary>
    public float sectorCloseTime = 10;

    /// <summary>At least so many control points may be activated, also beyond the open sectors.</summary>
    public int minConnectedControlPoints = 3;
    public float damageTickInterval = 0.2f;
    public int damageTickAmount = 20;

    /// <summary>So many players may leave before the zone shrinks.</summary>
    public int reductionBuffer = 6;

    /// <summary>Everything is open, and nothing closes.</summary>
    public bool deactivated;

    private static Redzone? _instance;

    private readonly HashSet<ControlPoint> _availableControlPoints = [];
    private readonly HashSet<SpawnPoint> _availableSpawnPoints = [];
    private readonly HashSet<PlayerTank> _damagedTanks = []; // in the present tick
    private NetworkWorldIdMessageHandlerDelayed<UpdateState> _updateStateMessageHandler = null!;
    private RedzoneState _currentState;
    private RedzoneState _previousState = RedzoneState.none;
    private int _targetSectorCount;
    private NetworkTime _sectorClockStart;
    private double _lastDamageTickedTime;

    private ControlPointRedzoneSector centerSector => controlPointSectors[_currentState.centerIndex];
    private bool isShrinking => _targetSectorCount < _currentState.sectorCount;

    public static bool ContainsSpawnPoint(SpawnPoint spawnPoint) =>
        _instance == null || _instance.deactivated || _instance._availableSpawnPoints.Contains(spawnPoint);

    /// <summary>Whether a control point may be activated. The first one of a match is the one in the centre.</summary>
    public static bool ContainsControlPoint(ControlPoint controlPoint)
    {
        if (_instance == null || _instance.deactivated)
            return true;
        if (_instance._availableControlPoints.Count > 0)
            return _instance._availableControlPoints.Contains(controlPoint);
        if (_instance.centerSector.controlPoint != controlPoint)
            return false;
        _instance.PopulateControlPoints();
        return true;
    }

    /// <summary>The sector's order around the present centre: the lowest one is the last to close.</summary>
    public static bool GetSectorRank(byte sectorIndex, out byte rank)
    {
        rank = 0;
        return _instance != null
            && _instance._currentState.centerIndex >= 0
            && _instance.centerSector.playAreaSectorOrders.TryGetValue(sectorIndex, out rank);
    }

    /// <summary>How many sectors a match of this size needs.</summary>
    public int GetSectorCount(int players)
    {
        float share = minPlayers == maxPlayers ? 0 : Math.Clamp((players - minPlayers) / (float)(maxPlayers - minPlayers), 0, 1);
        return (int)MathF.Round(mapPercentageRange.Lerp(share) * sectors.Length);
    }

    /// <summary>Only in an arena with a zone.</summary>
    public static RedzoneSector GetSector(int sectorIndex) => _instance!.sectors[sectorIndex];

    /// <summary>Opens the whole arena, for demos and measurements that put tanks anywhere. Call it before others join.</summary>
    public static void Deactivate()
    {
        if (_instance == null)
            return;
        _instance.deactivated = true;
        _instance.OpenSectors();
        localPlayerSector = null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _instance = this;
        _updateStateMessageHandler = new(id, OnUpdateStateMessageReceived);
        foreach (RedzoneSector sector in sectors)
            sector.Initialize();
        if (!NetworkTransportManager.isServer)
            return;
        ControlPoint.onControlPointCaptured += OnControlPointCaptured;
        _targetSectorCount = GetTargetSectorCount();
        _currentState = new(Random.Range(0, controlPointSectors.Length), _targetSectorCount);
        UpdateActiveSectors();
    }

    protected override void OnStart()
    {
        if (NetworkTransportManager.isServer && deactivated)
            OpenSectors();
    }

    protected override void OnUpdate()
    {
        if (deactivated)
            return;
        foreach (RedzoneSector sector in sectors)
            sector.PurgeEmptyTanks();
        if (NetworkTransportManager.state != NetworkTransportManagerState.Server)
            localPlayerSector = FindLocalPlayerSector();
        if (!localAuthority)
            return;
        UpdateZone();
        DamageTanks();
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        ControlPoint.onControlPointCaptured -= OnControlPointCaptured;
        if (!ReferenceEquals(_instance, this))
            return;
        _instance = null;
        localPlayerSector = null;
    }

    private void OpenSectors()
    {
        foreach (RedzoneSector sector in sectors)
            sector.SetState(RedzoneSectorState.Open);
        Events.Raise(onSpawnPointsChanged);
    }

    /// <summary>The one nearest to the centre, because hitboxes overlap borders.</summary>
    private RedzoneSector? FindLocalPlayerSector()
    {
        RedzoneSector? nearest = null;
        byte nearestRank = byte.MaxValue;
        foreach (RedzoneSector sector in sectors)
        {
            sector.RefreshContainsLocalPlayer();
            if (!sector.containsLocalPlayer || !GetSectorRank(sector.index, out byte rank) || rank >= nearestRank)
                continue;
            nearest = sector;
            nearestRank = rank;
        }
        return nearest;
    }

    private void UpdateZone()
    {
        RedzoneState stateBefore = _currentState;
        int targetBefore = _targetSectorCount;
        bool wasShrinking = isShrinking;
        ControlPointRedzoneSector? nextCenter = FindNextCenter();
        if (nextCenter != null)
            MoveCenter(nextCenter);
        UpdateTarget();
        if (wasShrinking && nextCenter == null)
            AdvanceSectorClock();
        if (_currentState == stateBefore && _targetSectorCount == targetBefore)
            return;
        bool hasClosed = _currentState.sectorCount < stateBefore.sectorCount;
        bool beginsToShrink = isShrinking && !wasShrinking;
        ApplyState(resetSectorClock: nextCenter != null || hasClosed || beginsToShrink);
    }

    /// <summary>Null while the control point in the centre is active, and when no other one is.</summary>
    private ControlPointRedzoneSector? FindNextCenter() =>
        centerSector.controlPoint.active || _availableControlPoints.Count == 0
            ? null
            : Array.Find(controlPointSectors, static sector => sector.controlPoint.active);

    /// <summary>What is closed stays closed, unless it is among the open sectors now.</summary>
    private void MoveCenter(ControlPointRedzoneSector center)
    {
        _previousState = _currentState;
        _currentState = new(center.index, center.playAreaSectorIndices.Length);
        _targetSectorCount = GetTargetSectorCount();
        SkipInactiveSectors();
        PopulateControlPoints();
    }

    /// <summary>
    /// Sectors reopen at once, but close one by one. While others still close, one that the last move has reopened stays open: it was
    /// not in play before, so it would close without a warning.
    /// </summary>
    private void UpdateTarget()
    {
        if (!isShrinking)
            _previousState = RedzoneState.none; // all that is in play is open
        int target = GetTargetSectorCount();
        while (_targetSectorCount > target && WasInPlay(GetSectorOfRank(_targetSectorCount - 1)))
            _targetSectorCount--;
        _targetSectorCount = Math.Max(_targetSectorCount, target);
        _currentState.sectorCount = Math.Max(_currentState.sectorCount, _targetSectorCount);
    }

    private void AdvanceSectorClock()
    {
        if (!isShrinking || NetworkTime.now < _sectorClockStart + sectorCloseTime)
            return;
        _currentState.sectorCount--;
        SkipInactiveSectors();
    }

    /// <summary>How many sectors should be open: enough for the players, and to contain all active control points.</summary>
    private int GetTargetSectorCount()
    {
        int count = centerSector.playAreaSectorIndices.Length;
        int target = Math.Max(
            GetSectorCount(TankPlayer.playerCount),
            Math.Min(_targetSectorCount, GetSectorCount(TankPlayer.playerCount + reductionBuffer))
        );
        foreach (ControlPointRedzoneSector sector in controlPointSectors)
            if (sector != centerSector && sector.controlPoint.active && GetSectorRank(sector.index, out byte rank))
                target = Math.Max(target, Math.Min(rank + 1, count));
        return Math.Max(target, 1);
    }

    /// <summary>Does not wait for sectors that are closed already.</summary>
    private void SkipInactiveSectors()
    {
        while (isShrinking && GetOutermostSector().state == RedzoneSectorState.Closed)
            _currentState.sectorCount--;
    }

    /// <summary>The next sector to close.</summary>
    private RedzoneSector GetOutermostSector() => GetSectorOfRank(_currentState.sectorCount - 1);

    private RedzoneSector GetSectorOfRank(int rank) => sectors[centerSector.playAreaSectorIndices[rank]];

    private void ApplyState(bool resetSectorClock)
    {
        UpdateState message = _updateStateMessageHandler.QueueMessage();
        message.currentState = _currentState;
        message.previousState = _previousState;
        message.targetCount = (byte)_targetSectorCount;
        message.resetSectorClock = resetSectorClock;
        UpdateActiveSectors();
        if (resetSectorClock)
            ResetCurrentSectorClock(NetworkTime.now);
    }

    private void ResetCurrentSectorClock(NetworkTime start)
    {
        _sectorClockStart = start;
        foreach (RedzoneSector sector in sectors)
            sector.StopCountdown();
        if (isShrinking)
            GetOutermostSector().SetCountdownTime(start + sectorCloseTime - NetworkTime.now);
    }

    private void UpdateActiveSectors()
    {
        _availableSpawnPoints.Clear();
        byte[] order = centerSector.playAreaSectorIndices;
        for (int i = 0; i < order.Length; i++)
        {
            RedzoneSector sector = sectors[order[i]];
            bool open = i < _targetSectorCount;
            if (open)
                _availableSpawnPoints.UnionWith(sector.spawnPoints);
            sector.SetState(
                open ? RedzoneSectorState.Open
                : i < _currentState.sectorCount && WasInPlay(sector) ? RedzoneSectorState.Closing
                : RedzoneSectorState.Closed
            );
        }
        Events.Raise(onSpawnPointsChanged);
    }

    /// <summary>Whether the sector was open or closing before the last move of the centre.</summary>
    private bool WasInPlay(RedzoneSector sector) =>
        _previousState.centerIndex < 0
        || (
            controlPointSectors[_previousState.centerIndex].playAreaSectorOrders.TryGetValue(sector.index, out byte order)
            && order < _previousState.sectorCount
        );

    /// <summary>The control points in open sectors, and the nearest others up to the minimum.</summary>
    private void PopulateControlPoints()
    {
        _availableControlPoints.Clear();
        foreach (ControlPointRedzoneSector sector in centerSector.orderedControlPointSectors)
        {
            if (!GetSectorRank(sector.index, out byte rank))
                continue;
            if (rank >= _targetSectorCount && _availableControlPoints.Count >= minConnectedControlPoints)
                return;
            _availableControlPoints.Add(sector.controlPoint);
        }
    }

    /// <summary>Moves on at once if another control point is active. Otherwise the next update does, once there is one.</summary>
    private void OnControlPointCaptured()
    {
        if (deactivated || FindNextCenter() is not { } nextCenter)
            return;
        MoveCenter(nextCenter);
        ApplyState(resetSectorClock: true);
    }

    private void DamageTanks()
    {
        if (Time.time - _lastDamageTickedTime <= damageTickInterval)
            return;
        _lastDamageTickedTime = Time.time;
        _damagedTanks.Clear();
        foreach (RedzoneSector sector in sectors)
            sector.DamageTanks(damageTickAmount, _damagedTanks);
    }
}
