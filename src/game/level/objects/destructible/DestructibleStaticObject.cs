using System.Numerics;

namespace Game;

/// <summary>
/// A level object that can be shot to pieces and comes back later. The authority decides each hit at once, and all peers show its result
/// at the same time, a little later. It starts before the match creates the host's player, which puts the first objects in play.
/// </summary>
[CallOrder(start: -25)]
public abstract class DestructibleStaticObject : TriggerableStaticObject, IDamageReceiver
{
    /// <summary>A hit whose result does not show yet.</summary>
    protected readonly record struct PendingDamageState(TankPlayer.TankPlayerReference player, int health, NetworkTime finishTime);

    public int maxHealth = 1;

    /// <summary>Seconds from a hit until its result shows.</summary>
    public float damageDelay;

    /// <summary>
    /// Seconds from the announcement of a reset until the object is solid. At least 0.3, because clients handle the announcement later
    /// than the next hit.
    /// </summary>
    public float resetDelay = 0.3f;
    public AudioSource? damagedAudioSource;
    public AudioSource? destroyedAudioSource;
    public AudioSource? resetAudioSource;

    /// <summary>Raised on the server for each hit, with the attacker and the object's position.</summary>
    public static event Action<TankPlayer.TankPlayerReference, Vector2>? onDestructibleObjectDamagedServer;

    /// <summary>Tells who stands in the object's place. It searches only while the object waits to come back.</summary>
    internal DestructibleStaticObjectSpawnAreaTrigger? spawnArea;

    /// <summary>The health that shows.</summary>
    protected int health => _health;

    /// <summary>The health after all hits so far.</summary>
    protected int pendingHealth => _pendingHealth;

    /// <summary>What stands in the way of tanks.</summary>
    protected abstract Collider obstacle { get; }

    /// <summary>The object is in pieces, and in nobody's way.</summary>
    protected abstract bool destroyed { get; set; }
    protected abstract bool destroyedOnStart { get; }

    private static readonly List<DestructibleStaticObject> _damaged = []; // those with hits whose result does not show yet
    private static Routine? _damageRoutine; // one for all, because hits are frequent

    /// <summary>In which the trigger notices the tanks that were already there.</summary>
    private const int framesUntilFound = 2;

    private readonly TankCollectionTrigger _tankTrigger = new();
    private readonly Queue<PendingDamageState> _pendingDamageStates = [];
    private NetworkWorldIdMessageHandlerDelayed<DestructibleStaticObjectDamageMessage> _damageMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<DestructibleStaticObjectResetMessage> _resetMessageHandler = null!;
    private Routine? _resetRoutine;
    private int _health;
    private int _pendingHealth;
    private bool _waitingOnReset;

    protected override void OnStart()
    {
        // Messages are written in this order, so it must be the same on all peers.
        _damageMessageHandler = new(id, OnDamageMessageReceived, message => message.healthBits = BitUtilities.GetBitsForValue(maxHealth));
        _resetMessageHandler = new(id, OnResetMessageReceived);
        SetHealth(destroyedOnStart ? 0 : maxHealth);
        destroyed = destroyedOnStart;
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        _damaged.Remove(this);
        ChangingObstacles.Forget(obstacle);
    }

    public void OnColliderEnterSpawnArea(Collider collider) => _tankTrigger.OnColliderEnter(collider);

    public void OnColliderExitSpawnArea(Collider collider) => _tankTrigger.OnColliderExit(collider);

    // Hits.

    /// <summary>Called by switches.</summary>
    [TriggerableStaticObjectMethod("Destroy", 0)]
    public virtual float Destroy(TankPlayer.TankPlayerReference player)
    {
        Damage(player, maxHealth + 1, predicted: true);
        return 0;
    }

    public virtual void Damage(TankPlayer.TankPlayerReference player, int amount, bool predicted)
    {
        if (!CanBeDamaged(amount))
            return;
        // A host gets no messages, so it shows the hits of its guests here.
        if (player.localOwner || NetworkTransportManager.state == NetworkTransportManagerState.Host)
            OnDamaged(player);
        if (!localAuthority)
            return;
        Events.Raise(onDestructibleObjectDamagedServer, player, transform.position.AsVector2());
        SetPendingHealth(Math.Max(_pendingHealth - amount, 0));
        var message = _damageMessageHandler.QueueMessage();
        message.player = player;
        message.health = _pendingHealth;
        message.predicted = predicted;
        Await(new(player, _pendingHealth, NetworkTime.now + damageDelay));
    }

    /// <summary>An object that is about to break takes no further hits.</summary>
    protected bool CanBeDamaged(int amount) => _health > 0 && _pendingHealth > 0 && amount > 0;

    private void OnDamageMessageReceived(DestructibleStaticObjectDamageMessage message, float lateness)
    {
        FinishReset();
        bool isShown = message.predicted && message.player.localOwner;
        if (!isShown)
            OnDamaged(message.player);
        if (message.health > _pendingHealth)
            return;
        SetPendingHealth(message.health);
        Await(new(message.player, message.health, message.creationTime + damageDelay));
    }

    private void SetPendingHealth(int value)
    {
        _pendingHealth = value;
        OnPendingHealthChanged();
        if (value <= 0)
            OnBeginDestroy();
    }

    private void Await(PendingDamageState state)
    {
        _pendingDamageStates.Enqueue(state);
        if (state.health <= 0)
            ChangingObstacles.Add(obstacle, stands: false, state.finishTime + Math.Max(ChangingObstacles.noticeTime - damageDelay, 0));
        FinishDueStates();
        if (_pendingDamageStates.Count == 0 || _damaged.Contains(this))
            return;
        _damaged.Add(this);
        if (_damageRoutine is not { isRunning: true })
            _damageRoutine = RoutineHelper.StartRoutineOnInstance(FinishStates());
    }

    private static Steps FinishStates()
    {
        while (_damaged.Count > 0)
        {
            yield return Wait.Frame;
            for (int i = 0; i < _damaged.Count; i++) // a blast may add some
                _damaged[i].FinishDueStates();
            _damaged.RemoveAll(static damaged => damaged._pendingDamageStates.Count == 0);
        }
    }

    private void FinishDueStates()
    {
        while (_pendingDamageStates.TryPeek(out var state) && state.finishTime <= NetworkTime.now)
            FinishNextState();
    }

    /// <summary>Before a reset: the authority's object had shown all hits by then. In a long frame, they may still wait here.</summary>
    private void FinishAllStates()
    {
        while (_pendingDamageStates.Count > 0)
            FinishNextState();
    }

    private void FinishNextState() => OnPendingDamageStateFinished(_pendingDamageStates.Dequeue());

    protected virtual void OnPendingDamageStateFinished(PendingDamageState state)
    {
        if (state.health >= _health)
            return;
        _health = state.health;
        OnHealthChanged();
        if (_health <= 0)
            OnObjectDestroyed(state.player);
    }

    /// <summary>Shows a hit.</summary>
    protected virtual void OnDamaged(TankPlayer.TankPlayerReference player) => damagedAudioSource.OrNull()?.Play();

    protected virtual void OnBeginDestroy() { }

    protected virtual void OnObjectDestroyed(TankPlayer.TankPlayerReference player)
    {
        destroyed = true;
        _pendingDamageStates.Clear();
        destroyedAudioSource.OrNull()?.Play();
    }

    protected virtual void OnPendingHealthChanged() { }

    protected virtual void OnHealthChanged() { }

    // Resets.

    /// <summary>On the authority: makes the object whole as soon as no player's tank is in its place.</summary>
    public virtual void BeginReset()
    {
        if (!localAuthority || _waitingOnReset || _health > 0 || _pendingHealth > 0)
            return;
        _waitingOnReset = true;
        _resetRoutine = RoutineHelper.StartRoutineOnInstance(ResetWhenFree());
    }

    private Steps ResetWhenFree()
    {
        if (spawnArea != null)
            spawnArea.searching = true;
        for (int i = 0; i < framesUntilFound || _tankTrigger.tanks.Count > 0; i++)
        {
            yield return Wait.Frame;
            _tankTrigger.PurgeEmptyTanks();
        }
        if (spawnArea != null)
            spawnArea.searching = false;
        BeginAnnouncedReset();
        _resetMessageHandler.QueueMessage();
        _waitingOnReset = false;
        _resetRoutine = RoutineHelper.StartRoutineOnInstance(ResetAt(NetworkTime.now + resetDelay));
    }

    private void OnResetMessageReceived(DestructibleStaticObjectResetMessage message, float lateness)
    {
        FinishAllStates();
        BeginAnnouncedReset();
        RoutineHelper.EndRoutineOnInstance(_resetRoutine);
        _resetRoutine = RoutineHelper.StartRoutineOnInstance(ResetAt(message.creationTime + resetDelay));
    }

    private Steps ResetAt(NetworkTime time)
    {
        ChangingObstacles.Add(obstacle, stands: true, time);
        while (NetworkTime.now < time)
            yield return Wait.Frame;
        OnReset();
    }

    /// <summary>Before the next hit: the authority's object took it only after the reset, which may still wait for its time here.</summary>
    private void FinishReset()
    {
        if (_resetRoutine is not { isRunning: true })
            return;
        RoutineHelper.EndRoutineOnInstance(_resetRoutine);
        OnReset();
    }

    private void BeginAnnouncedReset()
    {
        OnBeginReset();
        _pendingHealth = maxHealth;
        OnPendingHealthChanged();
    }

    protected virtual void OnBeginReset() { }

    protected virtual void OnReset()
    {
        _health = _pendingHealth;
        OnHealthChanged();
        destroyed = false;
        resetAudioSource.OrNull()?.Play();
    }

    // What a client learns when the object comes into view.

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(_pendingHealth <= 0);
        writer.Write(_pendingHealth, BitUtilities.GetBitsForValue(maxHealth), writeSign: false);
    }

    /// <summary>Hits and resets from before are part of the state, so those still waiting are dropped.</summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        bool isDestroyed = reader.ReadBool();
        int received = reader.ReadInt(BitUtilities.GetBitsForValue(maxHealth), readSign: false);
        _pendingDamageStates.Clear();
        RoutineHelper.EndRoutineOnInstance(_resetRoutine);
        SetHealth(Math.Min(received, maxHealth));
        destroyed = isDestroyed;
        ChangingObstacles.Forget(obstacle);
    }

    private void SetHealth(int value)
    {
        _health = _pendingHealth = value;
        OnPendingHealthChanged();
        OnHealthChanged();
    }
}
