using System.Numerics;

namespace Game.TankComponents;

/// <summary>
/// A tank of the match. The authority decides where it is, what it bears and when it ends; the other peers show it. What
/// drives it, and whose side it is on, the subclasses know.
/// </summary>
public abstract class Tank : NetworkWorldDynamicBehaviour, IDamageReceiver, ITankPlayerControllerCameraListener
{
    public const int moveRotationBits = 9;
    public const int healthBits = 10;

    /// <summary>What the tank is busy with. Whatever it is, nothing can hurt it meanwhile.</summary>
    public enum TankSpecialState
    {
        None,
        PreparingToLevel,
        Leveling,
        Spawning,
    }

    /// <summary>What a client was told about the tank's end.</summary>
    public enum DeathState
    {
        Alive,
        DestroyedByLocalOwner,
        DestroyedByRemoteOwner,
    }

    public CircleCollider localCollider = null!;

    /// <summary>Stands where the players who shoot at the tank see it.</summary>
    public CircleCollider remoteCollider = null!;

    /// <summary>Seconds between two messages about where the tank is.</summary>
    public float transformUpdateInterval = 0.1f;

    public Material? damageMaterial;
    public Material? healMaterial;
    public Material? destroyedMaterial;
    public float damageDuration = 0.1f;
    public float healDuration = 0.1f;

    /// <summary>The second one shows that the health came from somebody else.</summary>
    public ParticleSystem? healParticle;
    public ParticleSystem? vampireParticle;

    /// <summary>Lies under the tank in the colour of its side.</summary>
    public FlatRenderer? mark;
    public Color ownMarkColor = Color.white;
    public Color teammateMarkColor = Color.white;
    public Color enemyMarkColor = Color.white;
    public TankDeathEffect? deathEffectTemplate;
    public float emojiDuration = 3;

    /// <summary>Shows its owner where shots will go, one for each muzzle.</summary>
    public RecycleableBehaviour? aimingIndicator;

    public TankSpawnCapsuleEffect? capsuleEffect;

    /// <summary>The capsule falls from this height, rests and opens.</summary>
    public float spawnHeight = 12;
    public float spawnFallDuration = 0.6f;
    public float spawnOpenDelay = 0.3f;
    public float spawnOpenDuration = 0.4f;

    /// <summary>A tank came into the match, or left it, as far as this peer sees.</summary>
    public static event Action<Tank>? onTankAdded;
    public static event Action<Tank>? onTankRemoved;

    public event Action? onDamaged;
    public event Action? onHealed;

    /// <summary>A shot is seen to leave one of its barrels.</summary>
    public event Action? onFired;
    public event Action<Tank>? onDestroyed;

    /// <summary>Its own values, and those with all buffs.</summary>
    public Stats defaultStats { get; } = new();
    public Stats stats { get; } = new();
    public Avatar.Tank? avatar => _look.avatar;
    public WeaponCollection weaponCollection { get; private set; } = null!;
    public EmojiSettings? currentEmoji => _emoji.current;

    public int health => _health.health;
    public int shield => _health.shield;
    public int overshield => _health.overshield;
    public bool destroyed => health <= 0;
    public bool invincible => specialState != TankSpecialState.None;

    public Vector2 velocity => avatar?.movement.velocity ?? default;
    public Vector2 localPosition => new(transform.position.X, transform.position.Y);
    public Vector2 remotePosition => _transformSync.remotePosition;

    public abstract bool controlledByPlayer { get; }

    /// <summary>Its player has left.</summary>
    public abstract bool abandoned { get; }

    /// <summary>What it leaves to others when it is destroyed.</summary>
    public abstract int droppedResources { get; }
    public abstract string displayName { get; }
    public abstract int stars { get; }
    public abstract Sprite? icon { get; }
    public abstract Effect[] muzzleFlashEffects { get; }
    public abstract bool createMuzzleFlashPerProjectile { get; }

    public abstract bool IsTeammate(TankPlayer.TankPlayerReference player);
    public abstract bool IsTeammate(TankPlayer? player);
    public abstract bool IsOwner(TankPlayer.TankPlayerReference player);
    public abstract bool IsOwner(TankPlayer? player);

    private protected TankSpecialState specialState { get; set; }
    internal bool leveling => specialState == TankSpecialState.Leveling;

    private static LinkedList<Tank> _tanks = [];

    private readonly LinkedListNode<Tank> _tankUpdateNode;
    private readonly LinkedListNode<ITankPlayerControllerCameraListener> _cameraListenerNode;
    private TankBuffManager _buffManager = null!;
    private TankHealth _health = null!;
    private TankLook _look = null!;
    private TankTransformSync _transformSync = null!;
    private TankEmoji _emoji = null!;
    private TankSpawnSequence _spawnSequence = null!;
    private DeathState _deathState;

    protected Tank()
    {
        _tankUpdateNode = new(this);
        _cameraListenerNode = new(this);
    }

    internal static void OnNetworkWorldCreated() => _tanks = [];

    internal static new void OnNetworkWorldDestroyed() => _tanks = [];

    /// <summary>Once a frame, after the projectiles.</summary>
    public static void UpdateTanks()
    {
        for (var node = _tanks.First; node != null; node = node.Next)
        {
            if (!node.Value.sceneObject.activeInHierarchy)
                Log.Info("UPDATING INACTIVE TANK");
            node.Value.UpdateTank();
        }
    }

    /// <summary>The order of the message handlers is the order of their messages on the wire.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        _buffManager = new(this);
        _health = new(this);
        _look = new(this);
        _transformSync = new(this);
        _emoji = new(this);
        weaponCollection = new(this, aimingIndicator);
        _spawnSequence = new(this, _look);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        _tanks.AddLast(_tankUpdateNode);
        _health.Begin();
        _transformSync.Begin();
        _buffManager.OnTankActivated();
        _emoji.Clear();
        TankPlayerController.AddCameraListener(this);
        if (localAuthority)
            return;
        Events.Raise(onTankAdded, this);
        if (specialState == TankSpecialState.Spawning)
            DoSpawn();
    }

    public override void OnDeactivate()
    {
        Events.Raise(onTankRemoved, this);
        _tanks.Remove(_tankUpdateNode);
        base.OnDeactivate();
        _buffManager.ClearBuffs();
        _spawnSequence.Clear();
        weaponCollection.Clear();
        if (!localAuthority && (destroyed || _deathState != DeathState.Alive))
            PlayDestroyEffect();
        _deathState = DeathState.Alive;
        _look.Clear();
        TankPlayerController.RemoveCameraListener(this);
    }

    /// <summary>A destroyed tank bursts at once, however late the others are shown.</summary>
    protected override float GetDeactivateDelay() => _deathState != DeathState.Alive ? 0 : base.GetDeactivateDelay();

    protected virtual void UpdateTank()
    {
        _buffManager.Update();
        _emoji.Update();
        if (localAuthority || localOwner)
            _transformSync.Update();
    }

    private protected void HoldRemoteCollider() => _transformSync.HoldCollision();

    // Coming into the match.

    /// <summary>On the authority, once the subclass has given the tank its stats and its look.</summary>
    protected void Spawn()
    {
        specialState = TankSpecialState.Spawning;
        _spawnSequence.time = 0;
        _transformSync.OnSpawned();
        ResetHealthAndShields();
        weaponCollection.OnTankSpawned();
        Events.Raise(onTankAdded, this);
        DoSpawn();
    }

    private void DoSpawn() => StartRoutine(_spawnSequence.Run());

    /// <summary>Whose colours the capsule has.</summary>
    protected internal abstract TankPlayer.TankPlayerReference GetSpawnBallPlayer();

    internal void OnSpawnSequenceEnded()
    {
        if (specialState == TankSpecialState.Spawning)
            specialState = TankSpecialState.None;
    }

    /// <summary>Its routine goes on late in the frame, but what arrives in this frame is for a tank that is there.</summary>
    private protected void EndSpawningWhenDue()
    {
        if (_spawnSequence.isOver)
            OnSpawnSequenceEnded();
    }

    private protected void SetAvatar(Avatar.Tank? template, Material? skin) => _look.SetAvatar(template, skin);

    // Health.

    /// <summary>
    /// Hurts the tank on the authority; on other peers it only shows the hit, ahead of the answer. Who may be hit is for
    /// the caller to know.
    /// </summary>
    /// <param name="predicted">The attacker's own client shows the hit by itself.</param>
    public virtual void Damage(TankPlayer.TankPlayerReference player, int amount, bool predicted)
    {
        if (destroyed || amount <= 0 || invincible)
            return;
        if (!localAuthority)
        {
            if (overshield <= 0)
                PlayDamageEffect();
            return;
        }
        bool fatal = _health.Damage(player, amount, predicted);
        OnDamagedServer(player);
        if (fatal)
            Die(player);
    }

    private void Die(TankPlayer.TankPlayerReference killer)
    {
        OnDestroyedServer(killer);
        DestroyNetworkObjectServer(this);
        PlayDestroyEffect();
    }

    protected abstract void OnDamagedServer(TankPlayer.TankPlayerReference player);
    protected abstract void OnDestroyedServer(TankPlayer.TankPlayerReference player);

    /// <param name="vampire">It was taken from somebody else.</param>
    public void GiveHealth(TankPlayer.TankPlayerReference player, int healthAmount, bool vampire)
    {
        if (destroyed || !localAuthority || !_health.GiveHealth(player, healthAmount))
            return;
        Events.Raise(onHealed);
        PlayHealEffect(vampire);
    }

    public void GiveOvershield(TankPlayer.TankPlayerReference player, int shieldAmount)
    {
        if (!destroyed && localAuthority)
            _health.GiveOvershield(player, shieldAmount);
    }

    public void ResetHealthAndShields() => _health.Fill();

    /// <param name="time">When the tank became what it is: what was decided about its health before counts no more.</param>
    private protected void RefreshStats(double time)
    {
        _buffManager.RefreshStats();
        _health.ForgetUpdatesBefore(time);
    }

    internal void OnStatsRefreshed() => _health.OnStatsRefreshed();

    // Buffs.

    public int activeBuffs => _buffManager.activeBuffs;

    public TankBuffManager.ActiveTankBuff GetActiveBuff(int index) => _buffManager.GetActiveBuff(index);

    public TankBuffManager.ActiveTankBuff AddBuff(TankBuff buff) => _buffManager.AddBuff(buff);

    public void RemoveBuff(TankBuffManager.ActiveTankBuff activeBuff) => _buffManager.RemoveBuff(activeBuff);

    private protected void UpdateIgnoredBuffs(Settings.Tank? settings, int upgradeLevel) =>
        _buffManager.UpdateIgnoredBuffs(settings, upgradeLevel);

    protected internal abstract void OnBuffAdded(TankBuff buff);

    // What it shows.

    public bool invisible
    {
        get => _look.invisible;
        set => _look.invisible = value;
    }

    /// <summary>On the authority. Whether the player has it, others have checked.</summary>
    public void UseEmoji(EmojiSettings emoji) => _emoji.Use(emoji);

    LinkedListNode<ITankPlayerControllerCameraListener> ITankPlayerControllerCameraListener.node => _cameraListenerNode;

    public virtual void OnPlayerControllerBeginRender(TankPlayerController controller) =>
        _look.ShowTo(controller.player, isInTheAir: specialState == TankSpecialState.Spawning && _spawnSequence.isInTheAir);

    internal void OnFired() => Events.Raise(onFired);

    internal void PlayDamageEffect()
    {
        _look.Damage();
        Events.Raise(onDamaged);
    }

    internal void PlayHealEffect(bool vampire) => _look.Heal(vampire);

    private void PlayDestroyEffect()
    {
        _look.Explode();
        Events.Raise(onDestroyed, this);
    }

    // What clients learn when they first see it, and when it goes.

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        WritePosition(writer, connection, localPosition);
        writer.WriteRotation(transform.euler.Z, moveRotationBits, writeSign: false);
        writer.Write(health, healthBits, writeSign: false);
        writer.Write((byte)shield);
        writer.Write((byte)overshield);
        _buffManager.SerializeNetworkState(writer);
        weaponCollection.SerializeNetworkState(writer);
        bool spawning = specialState == TankSpecialState.Spawning;
        writer.Write(spawning);
        if (spawning)
            _spawnSequence.WriteTime(writer);
        writer.Write(invisible);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        transform.position = new(ReadPosition(reader), 0);
        transform.rotation = Euler.ToRotation(new(0, 0, reader.ReadRotation(moveRotationBits, readSign: false)));
        _health.health = reader.ReadInt(healthBits, readSign: false);
        _health.shield = reader.ReadByte();
        _health.overshield = reader.ReadByte();
        _buffManager.DeserializeNetworkState(reader);
        weaponCollection.DeserializeNetworkState(reader);
        bool spawning = reader.ReadBool();
        specialState = spawning ? TankSpecialState.Spawning : TankSpecialState.None;
        if (spawning)
            _spawnSequence.ReadTime(reader, messageDelay);
        invisible = reader.ReadBool();
    }

    public override void SerializeNetworkRemovalData(BitWriter writer, NetworkTransportConnection connection)
    {
        base.SerializeNetworkRemovalData(writer, connection);
        writer.Write(destroyed);
        if (destroyed)
            writer.Write(_health.killer.owner == connection);
    }

    public override void DeserializeNetworkRemovalData(BitReader reader, float messageDelay)
    {
        base.DeserializeNetworkRemovalData(reader, messageDelay);
        _deathState =
            !reader.ReadBool() ? DeathState.Alive
            : reader.ReadBool() ? DeathState.DestroyedByLocalOwner
            : DeathState.DestroyedByRemoteOwner;
    }
}
