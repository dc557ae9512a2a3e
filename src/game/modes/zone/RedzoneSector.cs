namespace Game;

public enum RedzoneSectorState
{
    Open,

    /// <summary>Will close, but is harmless until then.</summary>
    Closing,

    /// <summary>Damages players' tanks.</summary>
    Closed,
}

/// <summary>A part of the shrinking zone. Its trigger and its picture are on the same object, which is inactive while it is open.</summary>
public class RedzoneSector : Component
{
    private const int flashes = 10;
    private const float fullest = 0.99f; // of a sector that still closes

    private static readonly int _colorPropertyId = ShaderProperty.GetId("_Color");
    private static readonly int _flashValuePropertyId = ShaderProperty.GetId("_FlashValue");
    private static readonly int _closedPropertyId = ShaderProperty.GetId("_Closed");

    public SpawnPoint[] spawnPoints = [];
    public RedzoneSectorNeighbor[] neighbors = [];

    /// <summary>Its place among the zone's sectors.</summary>
    public byte index;

    /// <summary>Has two materials, for the area and its edge. Content may leave it out.</summary>
    public MeshRenderer? meshRenderer;
    public Color closingColor;
    public Color closedColor;

    public RedzoneSectorState state { get; private set; } = RedzoneSectorState.Closed;

    /// <summary>Until it closes; null while another sector closes before it.</summary>
    public float? secondsLeft => _closeTime is { } time ? Math.Max(time - NetworkTime.now, 0) : null;

    /// <summary>Always false in an open sector.</summary>
    public bool containsLocalPlayer { get; private set; }

    private readonly TankCollectionTrigger _tankCollectionTrigger = new();
    private readonly PropertyBlock _centerPropertyBlock = new();
    private readonly PropertyBlock _edgePropertyBlock = new();
    private Tweening.TweenReference _flashingReference;
    private NetworkTime? _closeTime; // null without a countdown
    private Action<Transform, float> _animateFlashing = null!;
    private Action<Transform> _finishFlashing = null!;

    /// <summary>Called by the zone, which may be created before its sectors.</summary>
    public void Initialize()
    {
        _animateFlashing = (_, share) => AnimateFlashing(share);
        _finishFlashing = _ => FinishFlashing();
        if (meshRenderer != null && GetComponent<PolygonCollider>() is { } area)
            meshRenderer.mesh ??= new RedzoneSectorMesh(area.path);
    }

    public void SetState(RedzoneSectorState newState)
    {
        if (newState == state)
            return;
        StopCountdown();
        state = newState;
        bool visible = state != RedzoneSectorState.Open;
        if (sceneObject.activeSelf != visible)
        {
            _tankCollectionTrigger.Clear();
            sceneObject.SetActive(visible);
        }
        if (visible)
            PaintState();
    }

    /// <summary>Fills the floor, and flashes faster and faster until the sector closes.</summary>
    public void SetCountdownTime(float seconds)
    {
        StopCountdown();
        _closeTime = NetworkTime.now + seconds;
        if (meshRenderer == null)
            return;
        _flashingReference = Tweening
            .CustomAction(transform, seconds, _animateFlashing, easeFunction: TweenEasing.Quartic.EaseIn)
            .SetCompletionHandler(_finishFlashing)
            .GetReference();
    }

    /// <summary>Another sector closes first.</summary>
    public void StopCountdown()
    {
        if (_closeTime == null)
            return;
        _closeTime = null;
        _flashingReference.Stop(complete: false);
        PaintState();
    }

    /// <param name="damaged">Those whom other sectors have damaged in this tick: a tank on a border is in several.</param>
    public void DamageTanks(int amount, HashSet<PlayerTank> damaged)
    {
        if (state != RedzoneSectorState.Closed)
            return;
        List<PlayerTank> tanks = _tankCollectionTrigger.tanks;
        for (int i = 0; i < tanks.Count; i++)
            if (damaged.Add(tanks[i]))
                tanks[i].Damage(default, amount, predicted: false);
    }

    public void PurgeEmptyTanks() => _tankCollectionTrigger.PurgeEmptyTanks();

    public void RefreshContainsLocalPlayer()
    {
        containsLocalPlayer = false;
        if (state == RedzoneSectorState.Open)
            return;
        foreach (PlayerTank tank in _tankCollectionTrigger.tanks)
            containsLocalPlayer |= IsOfLocalPlayer(tank);
    }

    /// <summary>A host also owns the tanks of computer players.</summary>
    private static bool IsOfLocalPlayer(PlayerTank tank) =>
        tank.localOwner && (TankPlayerController.localPlayerController.OrNull() is not { } controller || tank == controller.tank);

    protected override void OnColliderEnter(Collider other) => _tankCollectionTrigger.OnColliderEnter(other);

    protected override void OnColliderExit(Collider other) => _tankCollectionTrigger.OnColliderExit(other);

    protected override void OnEditorDraw()
    {
        EditorView.color = new(0, 0, 1);
        foreach (RedzoneSectorNeighbor neighbor in neighbors)
            neighbor.Draw();
    }

    private void AnimateFlashing(float share)
    {
        float flash = share * flashes % 1;
        float strength = flash < 0.5f ? 2 * flash : 2 * (1 - flash);
        // The easing is undone, so that the floor fills evenly while the flashes quicken.
        Paint(MathF.Min(MathF.Sqrt(MathF.Sqrt(share)), fullest), strength);
    }

    private void FinishFlashing() => Paint(closed: 1, flashValue: 0);

    private void PaintState() => Paint(closed: state == RedzoneSectorState.Closed ? 1 : 0, flashValue: 0);

    /// <param name="closed">From 0, closing, to 1, closed.</param>
    private void Paint(float closed, float flashValue)
    {
        if (meshRenderer == null)
            return;
        Color color = closed < 1 ? Color.Lerp(closingColor, closedColor, flashValue) : closedColor;
        _centerPropertyBlock.SetFloat(_flashValuePropertyId, flashValue);
        _centerPropertyBlock.SetColor(_colorPropertyId, color);
        _centerPropertyBlock.SetFloat(_closedPropertyId, closed);
        _edgePropertyBlock.SetColor(_colorPropertyId, color);
        _edgePropertyBlock.SetFloat(_closedPropertyId, closed);
        meshRenderer.SetPropertyBlock(_centerPropertyBlock, 0);
        meshRenderer.SetPropertyBlock(_edgePropertyBlock, 1);
    }
}
