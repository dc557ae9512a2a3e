using System.Numerics;

namespace Game.TankComponents;

/// <summary>
/// A tank in a match. The authority decides on its position, health and destruction; the other peers show the result. Subclasses
/// define who drives it and which team it belongs to.
/// </summary>
public abstract class Tank : NetworkWorldDynamicBehaviour, IDamageReceiver, ITankPlayerControllerCameraListener
{
    public const int moveRotationBits = 9;
    public const int healthBits = 10;

    /// <summary>A special phase of the tank. It is invincible in all of them but None.</summary>
    public enum TankSpecialState
    {
        None,
        PreparingToLevel,
        Leveling,
        Spawning,
    }

    /// <summary>How the tank was destroyed, as reported to clients.</summary>
    public enum DeathState
    {
        Alive,
        DestroyedByLocalOwner,
        DestroyedByRemoteOwner,
    }

    /// <summary>The hitbox at the tank's current position on this peer.</summary>
    public CircleCollider localCollider = null!;

    /// <summary>Lag compensation: the hitbox, rewound to where remote shooters see the tank.</summary>
    public CircleCollider remoteCollider = null!;

    /// <summary>Seconds between two transform updates over the network.</summary>
    public float transformUpdateInterval = 0.1f;

    public Material? damageMaterial;
    public Material? healMaterial;
    public Material? destroyedMaterial;
    public float damageDuration = 0.1f;
    public float healDuration = 0.1f;

    /// <summary>Played when the tank is healed.</summary>
    public ParticleSystem? healParticle;

    /// <summary>Played when the health was drained from an enemy.</summary>
    public ParticleSystem? vampireParticle;

    /// <summary>The bubble that shows the overshield.</summary>
    public TankShield? shieldEffect;

    /// <summary>Team-coloured ring under the tank.</summary>
    public FlatRenderer? mark;
    public Color ownMarkColor = Color.white;
    public Color teammateMarkColor = Color.white;
    public Color enemyMarkColor = Color.white;
    public TankDeathEffect? deathEffectTemplate;
    public float emojiDuration = 3;

    /// <summary>Holds the resources that it leaves behind.</summary>
    public ResourceDrop? resourceDropTemplate;

    /// <summary>Shows the owner where shots will go; one per muzzle.</summary>
    public RecycleableBehaviour? aimingIndicator;

    public TankSpawnCapsuleEffect? capsuleEffect;

    /// <summary>Height from which the spawn capsule falls.</summary>
    public float spawnHeight = 12;

    /// <summary>Seconds until the capsule lands.</summary>
    public float spawnFallDuration = 0.6f;

    /// <summary>Seconds from landing until the capsule opens.</summary>
    public float spawnOpenDelay = 0.3f;

    /// <summary>Seconds in which the capsule opens.</summary>
    public float spawnOpenDuration = 0.4f;

    /// <summary>A tank was added on this peer.</summary>
    public static event Action<Tank>? onTankAdded;

    /// <summary>A tank was removed on this peer.</summary>
    public static event Action<Tank>? onTankRemoved;

    public event Action? onDamaged;
    public event Action? onHealed;

    /// <summary>Raised on the authority.</summary>
    public event Action? onCollectResources;

    /// <summary>A shot was fired, as shown on this peer.</summary>
    public event Action? onFired;
    public event Action<Tank>? onDestroyed;

    /// <summary>Stats without buffs.</summary>
    public Stats defaultStats { get; } = new();

    /// <summary>Stats with all active buffs.</summary>
    public Stats stats { get; } = new();
    public Avatar.Tank? avatar => look.avatar;
    public WeaponCollection weaponCollection { get; private set; } = null!;
    public EmojiSettings? currentEmoji => _emoji.current;

    public int health => _health.health;
    public int shield => _health.shield;
    public int overshield => _health.overshield;
    public bool destroyed => health <= 0;

    /// <summary>The same for a tank that is being removed: a client may learn only by the removal that it was destroyed.</summary>
    public bool wasDestroyed => destroyed || _deathState != DeathState.Alive;
    public bool invincible => specialState != TankSpecialState.None;

    public Vector2 velocity => avatar?.movement.velocity ?? default;
    public Vector2 localPosition => transform.position.AsVector2();
    public Vector2 remotePosition => _transformSync.remotePosition;

    public abstract bool controlledByPlayer { get; }

    /// <summary>True once its player has left.</summary>
    public abstract bool abandoned { get; }

    /// <summary>Resources dropped when the tank is destroyed.</summary>
    public abstract int droppedResources { get; }
    public abstract string displayName { get; }
    public abstract int stars { get; }
    public abstract Sprite? icon { get; }
    public abstract Effect[] muzzleFlashEffects { get; }
    public abstract bool createMuzzleFlashPerProjectile { get; }

    public abstract bool IsTeammate(TankPlayer.TankPlayerReference player);

    public bool IsTeammate(TankPlayer? player) => IsTeammate(new TankPlayer.TankPlayerReference(player));

    public abstract bool IsOwner(TankPlayer.TankPlayerReference player);

    public bool IsOwner(TankPlayer? player) => IsOwner(new TankPlayer.TankPlayerReference(player));

    internal TankSpecialState specialState { get; set; }
    private protected TankLook look { get; private set; } = null!;
    internal bool leveling => specialState == TankSpecialState.Leveling;

    private static LinkedList<Tank> _tanks = [];

    private readonly LinkedListNode<Tank> _tankUpdateNode;
    private readonly LinkedListNode<ITankPlayerControllerCameraListener> _cameraListenerNode;
    private TankBuffManager _buffManager = null!;
    private TankHealth _health = null!;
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

    /// <summary>Called once a frame, after the projectiles were updated.</summary>
    public static void UpdateTanks()
    {
        for (var node = _tanks.First; node != null; node = node.Next)
        {
            if (!node.Value.sceneObject.activeInHierarchy)
                Log.Info("UPDATING INACTIVE TANK");
            node.Value.UpdateTank();
        }
    }

    /// <summary>Creates the message handlers. Messages are written in this order, so it must be the same on all peers.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        _buffManager = new(this);
        _health = new(this);
        look = new(this);
        _transformSync = new(this);
        _emoji = new(this);
        weaponCollection = new(this, aimingIndicator);
        _spawnSequence = new(this, look);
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
        if (!localAuthority && wasDestroyed)
            PlayDestroyEffect();
        _deathState = DeathState.Alive;
        look.Clear();
        TankPlayerController.RemoveCameraListener(this);
    }

    /// <summary>A destroyed tank disappears at once; other removals wait for the playback delay.</summary>
    protected override float GetDeactivateDelay() => _deathState != DeathState.Alive ? 0 : base.GetDeactivateDelay();

    protected virtual void UpdateTank()
    {
        _buffManager.Update();
        _emoji.Update();
        if (localAuthority || localOwner)
            _transformSync.Update();
    }

    private protected void HoldRemoteCollider() => _transformSync.HoldCollision();

    // Spawning.

    /// <summary>Called on the authority, after the subclass has set stats and avatar.</summary>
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

    /// <summary>Its own player, whose team colours the spawn capsule shows; the null reference for an NPC tank.</summary>
    protected internal abstract TankPlayer.TankPlayerReference GetSpawnBallPlayer();

    internal void OnSpawnSequenceEnded()
    {
        if (specialState == TankSpecialState.Spawning)
            specialState = TankSpecialState.None;
    }

    /// <summary>
    /// The spawn routine ends late in the frame, but messages that arrive earlier in the frame need a tank that has spawned.
    /// </summary>
    private protected void EndSpawningWhenDue()
    {
        if (_spawnSequence.isOver)
            OnSpawnSequenceEnded();
    }

    private protected void PlaceInCapsule() => _spawnSequence.PlaceInCapsule();

    // Health.

    /// <summary>
    /// On the authority, damages the tank. On other peers it only shows the hit as a prediction. The caller checks whether the
    /// attacker may hit this tank.
    /// </summary>
    /// <param name="predicted">The attacker's client has already shown the hit.</param>
    public virtual void Damage(TankPlayer.TankPlayerReference player, int amount, bool predicted)
    {
        if (destroyed || amount <= 0 || invincible)
            return;
        if (!localAuthority)
        {
            if (overshield <= 0)
                PlayDamageEffect();
            else
                shieldEffect.OrNull()?.Damage();
            return;
        }
        bool fatal = _health.Damage(player, amount, predicted);
        OnDamagedServer(player);
        if (fatal)
            Die(player);
    }

    private void Die(TankPlayer.TankPlayerReference killer)
    {
        int resources = droppedResources;
        if (resources > 0)
            CreateNetworkObjectServer(resourceDropTemplate, connection: null, transform.position)?.Drop(resources);
        OnDestroyedServer(killer);
        DestroyNetworkObjectServer(this);
        PlayDestroyEffect();
    }

    protected abstract void OnDamagedServer(TankPlayer.TankPlayerReference player);
    protected abstract void OnDestroyedServer(TankPlayer.TankPlayerReference player);

    /// <param name="vampire">The health was drained from an enemy.</param>
    public void GiveHealth(TankPlayer.TankPlayerReference player, int healthAmount, bool vampire)
    {
        if (destroyed || !localAuthority || !_health.GiveHealth(player, healthAmount))
            return;
        Events.Raise(onHealed);
        PlayHealEffect(vampire);
    }

    /// <param name="temporary">Until <see cref="EndTemporaryOvershield"/>.</param>
    public void GiveOvershield(TankPlayer.TankPlayerReference player, int shieldAmount, bool temporary = false)
    {
        if (!destroyed && localAuthority)
            _health.GiveOvershield(player, shieldAmount, temporary);
    }

    internal void EndTemporaryOvershield()
    {
        if (!destroyed && localAuthority)
            _health.EndTemporaryOvershield();
    }

    public void ResetHealthAndShields() => _health.Fill();

    private protected void ResetHealth() => _health.FillHealth();

    private protected void OnResourcesCollected() => Events.Raise(onCollectResources);

    /// <param name="time">When this state was created. Older health updates are ignored.</param>
    private protected void RefreshStats(NetworkTime time)
    {
        _buffManager.RefreshStats(time);
        _health.ForgetUpdatesBefore(time);
    }

    /// <param name="time">When the change took effect.</param>
    internal virtual void OnStatsRefreshed(NetworkTime time) => _health.OnStatsRefreshed(time);

    // Buffs.

    public int activeBuffs => _buffManager.activeBuffs;

    public TankBuffManager.ActiveTankBuff GetActiveBuff(int index) => _buffManager.GetActiveBuff(index);

    public TankBuffManager.ActiveTankBuff AddBuff(TankBuff buff) => _buffManager.AddBuff(buff);

    private protected float GetComingMaxVelocity(NetworkTime time) => _buffManager.GetComingMaxVelocity(time);

    private protected void UpdateBuffsWhenDue() => _buffManager.UpdateWhenDue();

    public void RemoveBuff(TankBuffManager.ActiveTankBuff activeBuff) => _buffManager.RemoveBuff(activeBuff);

    private protected void UpdateIgnoredBuffs(Settings.Tank? settings, int upgradeLevel) =>
        _buffManager.UpdateIgnoredBuffs(settings, upgradeLevel);

    internal void OnBuffAdded(TankBuff buff)
    {
        if (buff.health > 0)
            GiveHealth(GetSpawnBallPlayer(), buff.health, vampire: false);
        if (buff.shield > 0)
            GiveOvershield(GetSpawnBallPlayer(), buff.shield);
    }

    // Appearance.

    public bool invisible
    {
        get => look.invisible;
        set => look.invisible = value;
    }

    /// <summary>On the authority. The caller has checked that the player owns the emoji.</summary>
    public void UseEmoji(EmojiSettings emoji) => _emoji.Use(emoji);

    LinkedListNode<ITankPlayerControllerCameraListener> ITankPlayerControllerCameraListener.node => _cameraListenerNode;

    public virtual void OnPlayerControllerBeginRender(TankPlayerController controller) => look.ShowTo(controller.player);

    internal void OnFired() => Events.Raise(onFired);

    internal void PlayDamageEffect()
    {
        look.Damage();
        Events.Raise(onDamaged);
    }

    internal void PlayHealEffect(bool vampire) => look.Heal(vampire);

    private void PlayDestroyEffect()
    {
        look.Explode();
        Events.Raise(onDestroyed, this);
    }

    // Network state for clients that start or stop seeing the tank.

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        WritePosition(writer, connection, localPosition);
        writer.WriteRotation(transform.euler.Z, moveRotationBits, writeSign: false);
        writer.Write(GetSentHealth(), healthBits, writeSign: false);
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

    /// <summary>The health that clients get which start to see the tank now.</summary>
    private protected virtual int GetSentHealth() => health;

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        transform.position = new(ReadPosition(reader), 0);
        transform.rotation = Euler.AboutZ(reader.ReadRotation(moveRotationBits, readSign: false));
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
