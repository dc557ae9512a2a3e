using System.Numerics;

namespace Game;

/// <summary>How far a projectile or mine has come to its end, as this peer knows it.</summary>
internal enum TankSpawnedItemState
{
    Live,

    /// <summary>A client that only watches has seen the projectile end, and waits for the authority to remove it.</summary>
    GuessedEnd,

    /// <summary>It was destroyed. On the owner's client this is a prediction, until the authority removes it.</summary>
    Ended,

    /// <summary>It has ended in its first frame. The authority removes it when the clients have seen it.</summary>
    HeldForClients,
}

/// <summary>A projectile or mine. Its behaviour is defined by the nodes on its object.</summary>
public abstract class TankSpawnedItem : NetworkWorldDynamicBehaviour
{
    /// <summary>Limits lag compensation, so that shots of a player with a high ping do not jump too far ahead.</summary>
    public const float maxCatchUpTime = 0.25f;

    /// <summary>
    /// Clients show it with the playback delay of tanks, to match the tank that fires or lays it. Switched off for what another item
    /// makes: that appears when the other one goes.
    /// </summary>
    public bool matchesTank = true;

    public TankPlayer.TankPlayerReference player { get; private protected set; }
    public float holdTime { get; private protected set; }
    public int shotNumber { get; private protected set; }

    /// <summary>Damage factor of the shooter's tank. Known only to the authority.</summary>
    public float damageMultiplier { get; private protected set; } = 1;

    /// <summary>Damage bonus of the shooter's tank. Known only to the authority.</summary>
    public int additionalDamage { get; private protected set; }

    /// <summary>True if the shooter's client shows the hits as a prediction.</summary>
    public bool predictDamage { get; protected set; }

    /// <summary>Age in seconds.</summary>
    public float time { get; protected set; }

    public Vector2 direction => transform.up.AsVector2();

    internal TankSpawnedItemState state { get; private protected set; }

    /// <summary>It takes no more damage and no more contacts.</summary>
    internal bool ended => state is TankSpawnedItemState.Ended or TankSpawnedItemState.HeldForClients;

    protected override bool canActivate => matchesTank || !Projectile.MayStillBring(player, transform.position);

    /// <summary>Whether the rotation is replicated.</summary>
    protected abstract bool UseRotation();

    /// <summary>Whether the height is replicated.</summary>
    protected abstract bool UseZPosition();

    protected override float GetActivateDelay() => matchesTank ? base.GetActivateDelay() : 0;

    /// <summary>Lag compensation: seconds that the shooter's input took to arrive.</summary>
    public static float GetCatchUpTime(NetworkTransportConnection? owner) =>
        owner == null ? 0 : Math.Min(owner.ping * 0.0005f, maxCatchUpTime);

    /// <summary>Called on the authority after creating the item.</summary>
    /// <param name="direction">Normalised.</param>
    /// <param name="initialVelocity">Velocity inherited from the tank or item that created it.</param>
    /// <param name="holdTime">Seconds for which the shot was charged.</param>
    /// <param name="shotNumber">Index of the shot in the magazine.</param>
    /// <param name="time">Seconds by which the item is ahead, to make up for network latency.</param>
    public void SetInitialValues(
        TankPlayer.TankPlayerReference player,
        Vector2 direction,
        Vector2 initialVelocity,
        float holdTime,
        int shotNumber,
        float time,
        float damageMultiplier,
        int additionalDamage
    )
    {
        this.player = player;
        this.holdTime = holdTime;
        this.shotNumber = shotNumber;
        this.damageMultiplier = damageMultiplier;
        this.additionalDamage = additionalDamage;
        transform.rotation = UseRotation() ? direction.ToRotation() : Quaternion.Identity;
        if (!UseZPosition())
            transform.position = transform.position with { Z = 0 };
        sceneObject.SetActive(true);
        Begin(direction, initialVelocity, time);
    }

    /// <summary>On the authority, with the last of the initial values.</summary>
    private protected virtual void Begin(Vector2 direction, Vector2 initialVelocity, float age) { }

    /// <summary>The charge time after which nothing changes any more. Called on templates.</summary>
    public float GetMaximumHoldTime()
    {
        float longest = 0;
        foreach (var component in sceneObject.components)
            if (component is TankSpawnedItemNode node)
                longest = Math.Max(longest, node.maxHoldTime);
        return longest;
    }

    /// <summary>Called on templates.</summary>
    public abstract bool CanBeCreatedAtLocation(Vector2 location);

    /// <summary>
    /// Whether a wall, block or gate stops it. Walls of the floor plan only do so if they are higher than it flies (z points down). Also
    /// called on templates, for the muzzle and the aim line.
    /// </summary>
    internal bool IsStoppedBy(Collider wall, float height) => wall.sceneObject.layer != Layers.wall || wall.transform.position.Z < height;
}

/// <summary>Forwards events to the item's nodes, and replicates it.</summary>
/// <typeparam name="T">The type of item.</typeparam>
/// <typeparam name="U">The listener interface of its nodes.</typeparam>
public abstract class TankSpawnedItem<T, U> : TankSpawnedItem
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    protected const int initialVelocityRotationBits = 9;
    protected const int initialVelocityMagnitudeBits = 7;
    protected const float initialVelocityMaxMagnitude = 10;

    private const int timeStepsPerSecond = 30;
    private const int holdTimeStepsPerSecond = 30;
    private const int zPositionBits = 8;
    private const int rotationBits = 9;
    private const float zPositionMaxMagnitude = 10;

    protected List<U> listeners { get; } = new(10);

    private Vector3 _defaultScale;
    private float _maxTime = -1;
    private float _maxHoldTime = -1;
    private int _maxShotNumber = -1;
    private int _timeBits;
    private int _holdTimeBits;
    private int _shotNumberBits;
    private bool _hasAdvanced;
    private NetworkTime? _stateTime; // on clients, until the item appears: when it was as the authority described it

    protected override void OnCreate()
    {
        base.OnCreate();
        _defaultScale = transform.localScale;
    }

    public virtual void RegisterEventListener(U listener)
    {
        listeners.Add(listener);
        ExtendMaxima(listener.maxTime, listener.maxHoldTime, listener.maxShots);
    }

    protected void ExtendMaxima(float maxTime, float maxHoldTime, int maxShots)
    {
        _maxTime = Math.Max(_maxTime, maxTime);
        _maxHoldTime = Math.Max(_maxHoldTime, maxHoldTime);
        _maxShotNumber = Math.Max(_maxShotNumber, maxShots);
    }

    /// <summary>All nodes have been registered by now.</summary>
    public override void OnAdd()
    {
        base.OnAdd();
        if (_maxTime > 0)
            _timeBits = BitUtilities.GetBitsForValue(Maths.RoundToInt(_maxTime * timeStepsPerSecond));
        if (_maxHoldTime > 0)
            _holdTimeBits = BitUtilities.GetBitsForValue(Maths.RoundToInt(_maxHoldTime * holdTimeStepsPerSecond));
        if (_maxShotNumber > 0)
            _shotNumberBits = BitUtilities.GetBitsForValue(_maxShotNumber);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        foreach (var listener in listeners)
            listener.OnActivate();
        if (_stateTime is not { } stateTime)
            return;
        _stateTime = null;
        CatchUp(NetworkTime.now - stateTime);
    }

    /// <summary>Makes up for the time that the item's state took to arrive and to be shown.</summary>
    private protected virtual void CatchUp(float seconds) { }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        foreach (var listener in listeners)
            listener.OnDeactivate();
        holdTime = 0;
        shotNumber = 0;
        time = 0;
        _hasAdvanced = false;
        state = TankSpawnedItemState.Live;
        transform.localScale = _defaultScale;
    }

    /// <summary>Sets the age. Called after all nodes have handled the update.</summary>
    protected void AdvanceTo(float newTime)
    {
        time = newTime;
        _hasAdvanced = true;
    }

    /// <summary>
    /// Whether the item reaches this age in the current update. The first update counts from 0 even if the item starts at a later
    /// age, so that no action is skipped. An action at 0 or less never happens.
    /// </summary>
    public bool Reaches(float actionTime, float newTime) => (_hasAdvanced ? time : 0) < actionTime && newTime >= actionTime;

    protected void SendCreatedMessages()
    {
        foreach (var listener in listeners)
            if (listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnCreated))
                listener.OnCreated();
    }

    protected void SendDestroyedMessages()
    {
        foreach (var listener in listeners)
            if (listener.ReceivesMessageType(TankSpawnedItemEventListenerType.OnDestroyed))
                listener.OnDestroyed();
    }

    /// <summary>Ends the item. Its owner predicts this; the other clients wait for the authority.</summary>
    public void Destroy()
    {
        if ((!localAuthority && !localOwner) || id.removed || ended)
            return;
        state = TankSpawnedItemState.Ended; // first, as an explosion that it makes now may hit it again
        SendDestroyedMessages();
        if (localAuthority)
            Remove();
        else
            sceneObject.SetActive(false);
    }

    /// <summary>On the authority.</summary>
    protected virtual void Remove() => DestroyNetworkObjectServer(this);

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        TankPlayer.SerializeTankPlayerReference(writer, player);
        writer.Write(time == 0);
        if (time != 0 && _maxTime > 0)
            writer.Write(time, _maxTime, _timeBits, writeSign: false);
        if (_maxHoldTime > 0)
            writer.Write(holdTime, _maxHoldTime, _holdTimeBits, writeSign: false);
        if (_maxShotNumber > 0)
            writer.Write(Math.Min(shotNumber, _maxShotNumber), _shotNumberBits, writeSign: false);
        WritePosition(writer, connection, transform.position.AsVector2());
        if (UseZPosition())
            writer.Write(transform.position.Z, zPositionMaxMagnitude, zPositionBits);
        if (UseRotation())
            writer.WriteRotation(transform.euler.Z, rotationBits, writeSign: false);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        player = TankPlayer.DeserializeTankPlayerReference(reader);
        bool isNew = reader.ReadBool();
        AdvanceTo(!isNew && _maxTime > 0 ? reader.ReadFloat(_maxTime, _timeBits, readSign: false) : 0);
        if (_maxHoldTime > 0)
            holdTime = reader.ReadFloat(_maxHoldTime, _holdTimeBits, readSign: false);
        if (_maxShotNumber > 0)
            shotNumber = reader.ReadInt(_shotNumberBits, readSign: false);
        var position = ReadPosition(reader);
        transform.position = new(position, UseZPosition() ? reader.ReadFloat(zPositionMaxMagnitude, zPositionBits) : 0);
        transform.rotation = UseRotation() ? Euler.AboutZ(reader.ReadRotation(rotationBits, readSign: false)) : Quaternion.Identity;
        damageMultiplier = 1;
        additionalDamage = 0;
        _stateTime = NetworkTime.now - (localOwner ? GetCatchUpTime(id.owner) : messageDelay);
    }
}
