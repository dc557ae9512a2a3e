using System.Numerics;

namespace Game;

public enum ProjectileCollisionType
{
    Point,
    Circle,
}

/// <summary>Who can hit a projectile, relative to its owner.</summary>
[Flags]
public enum ProjectileDamageReceiverFlags
{
    None = 0,
    Owner = 1,
    Team = 2,
    Enemy = 4,
}

/// <summary>
/// A projectile in flight. It moves and detects hits; its nodes do the rest and decide when it ends. Every peer simulates its own
/// copy, but only the authority's hits count.
/// </summary>
public sealed class Projectile : TankSpawnedItem<Projectile, IProjectileEventListener>, IDamageReceiver
{
    private const int longestStepMS = 17;
    private const int mostMilliseconds = (int)(maxCatchUpTime * 1000);
    private const double longestWait = 0.3;
    private const float nearby = 1; // also counts as on the way of a shot

    /// <summary>How long clients keep a projectile that ended in its first frame. On its owner's, it still has to fly to the hit.</summary>
    private const double firstFrameHitTime = 0.1;

    /// <summary>Initial speed, in units per second.</summary>
    public TankTurretFireCurve fireVelocity = new();

    /// <summary>Acceleration in the direction that it faces, in units per second squared.</summary>
    public TankTurretFireCurve fireAcceleration = new();

    /// <summary>Share of the tank's velocity that it inherits.</summary>
    public TankTurretFireCurve fireInitialVelocityMultiplier = new();
    public ProjectileCollisionType collisionType;
    public float collisionRadius;

    /// <summary>The projectile cannot hit the tank that fired it.</summary>
    public bool ignoreCreatorOnSpawn = true;

    /// <summary>Who can shoot it down. Without any, it has no hitboxes.</summary>
    public ProjectileDamageReceiverFlags damageReceiverFlags;

    /// <summary>Radius of its hitboxes.</summary>
    public TankTurretFireCurve damageReceiverRadius = new();

    /// <summary>Raised on the shooter's peer when the projectile passes through a teammate.</summary>
    public static event Action<TankPlayer.TankPlayerReference, TankComponents.Tank>? onLocalPlayerProjectileHitTeammate;

    public Vector2 velocity { get; set; }
    public Vector2 initialVelocity { get; private set; }
    public Vector2 initialDirection { get; private set; }
    public float acceleration { get; private set; }

    /// <summary>On the authority: it was fired in this frame. Clients receive it as it is at the frame's end.</summary>
    internal bool isNew => Time.time <= _creationTime;

    private static LinkedList<Projectile> _projectiles = [];
    private static List<Projectile> _awaited = []; // on clients: fired, but hidden until their tank is shown firing

    private readonly LinkedListNode<Projectile> _projectileNode;
    private readonly ProjectileSweep _sweep;
    private readonly List<TrailRenderer> _trailRenderers = [];
    private ProjectileDamageReceiverCollision? _localCollision;
    private ProjectileDamageReceiverCollision? _remoteCollision;
    private StepUpdatesType _stepUpdatesType;
    private bool _damaging;
    private bool _leavesSomething;
    private double _stateEndTime; // of a guessed end, or while it is held for clients

    // On the authority.
    private (Vector3 position, Quaternion rotation) _start;
    private double _creationTime;

    public Projectile()
    {
        _projectileNode = new(this);
        _sweep = new(this);
    }

    internal static void OnNetworkWorldCreated() => ForgetProjectiles();

    internal static new void OnNetworkWorldDestroyed() => ForgetProjectiles();

    private static void ForgetProjectiles()
    {
        _projectiles = [];
        _awaited = [];
    }

    /// <summary>
    /// On clients: whether something at this place may come from a shot that is still to appear. So no explosion is seen before the
    /// tank fires.
    /// </summary>
    internal static bool MayStillBring(TankPlayer.TankPlayerReference player, Vector3 place)
    {
        float delay = NetworkWorld.instance!.clientPlaybackDelay;
        foreach (var shot in _awaited)
            if (shot.player == player && Vector3.Distance(shot.transform.position, place) < shot.velocity.Length() * delay + nearby)
                return true;
        return false;
    }

    /// <summary>Called once a frame, before the tanks are updated. New projectiles start to move in the next frame.</summary>
    public static void UpdateProjectiles()
    {
        for (var node = _projectiles.First; node != null; )
        {
            var projectile = node.Value;
            node = node.Next;
            bool hasWaited = Time.time >= projectile._stateEndTime;
            switch (projectile.state)
            {
                case TankSpawnedItemState.Live when projectile.sceneObject.activeInHierarchy:
                    projectile.UpdateProjectile();
                    break;
                case TankSpawnedItemState.GuessedEnd when hasWaited:
                    projectile.FlyOn();
                    break;
                case TankSpawnedItemState.HeldForClients when hasWaited:
                    DestroyNetworkObjectServer(projectile);
                    break;
            }
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        TakeMaxima(fireVelocity);
        TakeMaxima(fireAcceleration);
        if (damageReceiverFlags != 0)
        {
            _localCollision = ProjectileDamageReceiverCollision.Create(this, nameof(_localCollision), Layers.localProjectile);
            _remoteCollision = ProjectileDamageReceiverCollision.Create(this, nameof(_remoteCollision), Layers.remoteProjectile);
        }
        GetComponentsBelow(_trailRenderers);
    }

    private void TakeMaxima(TankTurretFireCurve curve) =>
        ExtendMaxima(
            maxTime: -1,
            TankSpawnedItemNode.TankTurretFireCurveMaxTime(curve, TankTurretFireCurveType.HoldTime),
            (int)TankSpawnedItemNode.TankTurretFireCurveMaxTime(curve, TankTurretFireCurveType.Shots)
        );

    public override void RegisterEventListener(IProjectileEventListener listener)
    {
        base.RegisterEventListener(listener);
        if (listener.stepUpdatesType > _stepUpdatesType)
            _stepUpdatesType = listener.stepUpdatesType;
        _sweep.Add(listener);
        _leavesSomething |= listener is ProjectileNodes.CreateExplosionNode or ProjectileNodes.CreateTankSpawnedItemsNode;
    }

    public override void OnActivate()
    {
        base.OnActivate();
        _projectiles.AddFirst(_projectileNode);
        _awaited.Remove(this);
        foreach (var trail in _trailRenderers)
            trail.Clear();
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        _projectiles.Remove(_projectileNode);
        _sweep.Clear();
    }

    protected override float GetDeactivateDelay() => 0;

    protected override bool UseRotation() => true;

    protected override bool UseZPosition() => true;

    public override bool CanBeCreatedAtLocation(Vector2 location) => true;

    // Creation.

    private protected override void Begin(Vector2 direction, Vector2 initialVelocity, float age)
    {
        this.initialVelocity = initialVelocity * fireInitialVelocityMultiplier.Evaluate(holdTime, shotNumber);
        initialDirection = direction;
        ConfigureProjectile();
        SendCreatedMessages();
        _creationTime = Time.time;
        _start = (transform.position, transform.rotation);
        predictDamage = false; // in its first frame, because it may fly on, and then no client sees what it has hit
        CatchUp(age);
    }

    /// <summary>The tank's velocity can redirect and accelerate a shot, but never slow it down.</summary>
    private void ConfigureProjectile()
    {
        float speed = fireVelocity.Evaluate(holdTime, shotNumber);
        var whole = initialDirection * speed + initialVelocity;
        velocity = Maths.Normalize(whole) * MathF.Max(whole.Length(), speed);
        acceleration = fireAcceleration.Evaluate(holdTime, shotNumber);
        float hitRadius = damageReceiverRadius.Evaluate(holdTime, shotNumber);
        _localCollision?.SetRadius(hitRadius);
        _remoteCollision?.SetRadius(hitRadius);
        if (!ignoreCreatorOnSpawn)
            return;
        _sweep.Ignore(player.tank.localCollider);
        _sweep.Ignore(player.tank.remoteCollider);
    }

    /// <summary>For a client's copy that arrived turned by this, although only its look turns.</summary>
    internal void FlyWithoutTurn(float degrees)
    {
        initialDirection = direction.OffsetDirection(-degrees);
        ConfigureProjectile();
    }

    private protected override void CatchUp(float seconds)
    {
        int milliseconds = Math.Min(Maths.RoundToInt(seconds * 1000), mostMilliseconds);
        if (_stepUpdatesType == StepUpdatesType.On || (_stepUpdatesType == StepUpdatesType.Acceleration && acceleration > 0))
            for (; milliseconds >= longestStepMS; milliseconds -= longestStepMS)
                UpdateProjectile(longestStepMS * 0.001f);
        if (milliseconds > 0)
            UpdateProjectile(milliseconds * 0.001f);
    }

    /// <summary>The velocity is not sent, as clients calculate it from the initial values.</summary>
    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        base.SerializeNetworkState(writer, connection);
        writer.Write(initialVelocity, initialVelocityMaxMagnitude, initialVelocityRotationBits, initialVelocityMagnitudeBits);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkState(reader, messageDelay);
        initialVelocity = reader.ReadDirection(initialVelocityMaxMagnitude, initialVelocityRotationBits, initialVelocityMagnitudeBits);
        initialDirection = direction;
        ConfigureProjectile();
        SendCreatedMessages();
        predictDamage = true;
        if (matchesTank && !localOwner)
            _awaited.Add(this);
    }

    // Flight.

    public void UpdateProjectile() => UpdateProjectile(Time.deltaTime);

    public void UpdateProjectile(float deltaTime)
    {
        if (Maths.Approximately(deltaTime, 0) || id.removed || state != TankSpawnedItemState.Live)
            return;
        predictDamage |= !isNew;
        var flight = new ProjectileFlight(this);
        bool ends = _sweep.Fly(ref flight, deltaTime);
        if (ended)
            return; // an explosion at the contact has hit it
        float newTime = time + deltaTime; // a bounce may have set the time back
        var position = new Vector3(flight.position, flight.height);
        foreach (var listener in listeners)
            if (listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnUpdated))
                ends |= listener.OnUpdated(newTime, ref position, ref flight.velocity, ref flight.rotation);

        transform.position = position;
        transform.rotation = Euler.AboutZ(flight.rotation);
        velocity = flight.velocity;
        AdvanceTo(newTime);
        if (ends)
            End();
    }

    /// <summary>
    /// A client that is neither authority nor owner only guesses the hit. It hides the projectile until the authority removes it, or
    /// lets it fly on after a short time. One that explodes or leaves a mine stays visible until that comes, which is with the removal.
    /// </summary>
    private void End()
    {
        Destroy();
        if (localAuthority || localOwner)
            return;
        SetState(TankSpawnedItemState.GuessedEnd, longestWait);
        sceneObject.SetActive(_leavesSomething);
    }

    private void FlyOn()
    {
        state = TankSpawnedItemState.Live;
        sceneObject.SetActive(true);
    }

    private void SetState(TankSpawnedItemState newState, double seconds)
    {
        state = newState;
        _stateEndTime = Time.time + seconds;
    }

    /// <summary>
    /// At close range a projectile hits in its first frame, before any client knows it. Clients then receive it as it left the muzzle,
    /// so that they see and hear the hit.
    /// </summary>
    protected override void Remove()
    {
        if (!isNew)
        {
            base.Remove();
            return;
        }
        (transform.position, transform.rotation) = _start;
        AdvanceTo(0);
        sceneObject.SetActive(false);
        SetState(TankSpawnedItemState.HeldForClients, firstFrameHitTime);
    }

    public void SetTime(float newTime) => AdvanceTo(newTime);

    internal static void RaiseHitTeammate(TankPlayer.TankPlayerReference shooter, TankComponents.Tank teammate) =>
        Events.Raise(onLocalPlayerProjectileHitTeammate, shooter, teammate);

    /// <summary>A projectile has no health; its nodes react to the damage.</summary>
    public void Damage(TankPlayer.TankPlayerReference player, int damage, bool predicted)
    {
        if (_damaging || ended)
            return; // its own explosion may hit it
        _damaging = true;
        bool ends = false;
        foreach (var listener in listeners)
            if (listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnDamaged))
                ends |= listener.OnDamaged(player, damage);
        if (ends)
            Destroy();
        _damaging = false;
    }

    protected override void OnEditorDraw()
    {
        if (collisionType != ProjectileCollisionType.Circle)
            return;
        EditorView.DrawSphere(transform.position, collisionRadius * transform.localScale.X);
    }
}
