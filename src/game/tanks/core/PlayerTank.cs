using System.Numerics;
using Game.TankComponents;

namespace Game;

/// <summary>
/// A player's tank. The owner sends inputs and predicts their result; the authority simulates them and replies with the actual
/// state (see <see cref="TankPrediction"/>).
/// </summary>
public sealed partial class PlayerTank : Tank, INetworkWorldConnectionVisibilityProvider
{
    /// <summary>Seconds between the authority's decision to level up and its effect on all peers.</summary>
    public const float levelUpDelay = 0.15f;
    internal const int resourcesBits = 16;

    private const float droppedShare = 0.33f;
    private const int maxDroppedResources = 1000;
    private const int deadlyDamage = 1000000;

    /// <summary>Seconds until the tank is destroyed after its player has left.</summary>
    public float selfDestructDelay = 20;
    public float levelUpDuration = 1.2f;

    /// <summary>Shown under the tank while it levels up.</summary>
    public TweenVisible? levelUpIndicator;
    public ParticleSystem? levelUpParticle;

    /// <summary>Shows teammates where the tank is.</summary>
    public TankObjectiveIndicator? objectiveIndicatorTemplate;

    /// <summary>Scale of the avatar, from the first level to the last.</summary>
    public FloatRange avatarScale = new(1, 1);

    public static event Action<PlayerTank>? onPlayerTankAdded;
    public static event Action<PlayerTank>? onPlayerTankRemoved;

    /// <summary>Raised on the authority, with the attacker.</summary>
    public static event Action<PlayerTank, TankPlayer.TankPlayerReference>? onTankDestroyedServer;
    public static event Action<PlayerTank, TankPlayer.TankPlayerReference>? onTankDamagedServer;
    public static event Action<PlayerTank>? onTankLevelUpServer;

    /// <summary>Raised before the tank has its new level.</summary>
    public event Action? onLevelUpStarted;

    /// <summary>Raised a little before the tank can drive again, and when the tank is removed in the middle.</summary>
    public event Action? onLevelUpEnded;

    /// <summary>Raised on the owner's client and on the authority.</summary>
    public event Action? onAbilityUsed;

    public TankPlayer.TankPlayerReference player { get; private set; }
    public Settings.Tank? settings
    {
        get => _progress.settings;
        private set => _progress.settings = value;
    }

    /// <summary>Number of upgrades that the owner has bought.</summary>
    public int upgradeLevel { get; private set; }

    /// <summary>Level in this match, from 0.</summary>
    public int level => _progress.level;

    /// <summary>All resources collected in this life.</summary>
    public int resources => _progress.resources;

    /// <summary>Resources collected towards the next level.</summary>
    public int currentLevelResources => _progress.levelResources;

    /// <summary>Total resources that the next level costs, or 0 at the last level.</summary>
    public int nextLevelResourceRequirement => _progress.nextLevelCost;

    /// <summary>Resources from the current level to the next one, or 0 at the last level.</summary>
    public int netNextLevelResourceRequirement => _progress.levelRequirement;
    public int resourcesNeededForNextLevel => _progress.missingResources;
    public float normalizedCurrentLevelResources => _progress.normalizedLevelResources;
    public bool canLevelUp => _progress.isNextLevelPaid && specialState == TankSpecialState.None && !destroyed;
    public TankMovementCollision movementCollision { get; private set; } = null!;

    public override bool controlledByPlayer => true;
    public override bool abandoned => player.isNullReference;
    public override int droppedResources => Math.Min((int)(resources * droppedShare), maxDroppedResources);
    public override string displayName => player.name ?? "";
    public override int stars => level;
    public override Sprite? icon => player.team.icon;
    public override Effect[] muzzleFlashEffects => settings == null ? [] : settings.muzzleFlashes;
    public override bool createMuzzleFlashPerProjectile => settings != null && settings.muzzleFlashPerProjectile;

    private static readonly Dictionary<int, PlayerTank> _idSortedTanks = [];

    private readonly TankProgress _progress = new();
    private NetworkWorldIdMessageHandlerDelayed<UpdateInputMessage> _updateInputMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<EmptyRequest> _useAbilityRequestHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<EmptyRequest> _levelUpRequestHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<AddResourcesMessage> _addResourcesMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<LevelUpMessage> _levelUpMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<UpdateRemoteStateMessage> _updateRemoteStateMessageHandler = null!;
    private NetworkWorldIdMessageHandlerDelayed<ChangePlayerMessage> _changePlayerMessageHandler = null!;
    private TankAbilityManager _abilityManager = null!;
    private TankPrediction _prediction = null!;
    private TankLevelUp _levelUp = null!;
    private readonly InputTimeBudget _inputTimeBudget = new();
    private readonly InputClock _inputClock = new(); // on the authority
    private readonly MaxVelocityHistory _maxVelocities = new();
    private Vector2 _moveInput;
    private Vector2 _aimInput;
    private bool _firingInput;
    private TankObjectiveIndicator? _indicator; // server only
    private float _openTime; // rest that was lost to rounding, added to the next step

    // Callbacks of NetworkWorld.

    internal static new void OnNetworkWorldCreated()
    {
        _idSortedTanks.Clear();
        TankPrediction.positionAdjustmentCount = TankPrediction.droppedInputCount = 0;
        TankPrediction.largestPositionAdjustment = 0;
        TankPlayer.onPlayerRemoved += OnPlayerRemoved;
    }

    internal static new void OnNetworkWorldDestroyed()
    {
        _idSortedTanks.Clear();
        TankPlayer.onPlayerRemoved -= OnPlayerRemoved;
        Engine.Analytics.Send(
            "Position_Adjustments",
            new Dictionary<string, object> { ["Count"] = TankPrediction.positionAdjustmentCount }
        );
    }

    /// <summary>Null if this peer has no player's tank with this id.</summary>
    public static PlayerTank? GetTankForReference(int tankId) => _idSortedTanks.GetValueOrDefault(tankId);

    /// <summary>Creates the message handlers. Messages are written in this order, so it must be the same on all peers.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        _updateInputMessageHandler = new(id, (message, _) => OnInputReceived(message.input));
        _useAbilityRequestHandler = new(id, (_, _) => OnUseAbilityRequested());
        _levelUpRequestHandler = new(id, (_, _) => LevelUp());
        _addResourcesMessageHandler = new(id, (message, _) => _progress.resources = message.resources);
        _levelUpMessageHandler = new(id, (_, lateness) => _levelUp.Begin(lateness));
        _updateRemoteStateMessageHandler = new(id, (message, _) => _prediction.OnAnswered(message));
        _changePlayerMessageHandler = new(id, (message, _) => player = message.player);
        _abilityManager = new(this);
        _prediction = new(this);
        _levelUp = new(this, look, _levelUpRequestHandler, _levelUpMessageHandler);
        movementCollision = GetComponent<TankMovementCollision>()!;
    }

    public override void OnActivate()
    {
        _moveInput = default;
        _aimInput = default;
        _firingInput = false;
        _openTime = 0;
        _prediction.Clear();
        movementCollision.Clear();
        _abilityManager.OnTankActivated();
        _levelUp.Reset();
        if (!localAuthority)
            Register();
        base.OnActivate();
    }

    public override void OnDeactivate()
    {
        _levelUp.Clear();
        Events.Raise(onPlayerTankRemoved, this);
        base.OnDeactivate();
        _abilityManager.OnTankDeactivated();
        _progress.Clear();
        player = default;
        if (GetTankForReference(id.index) == this)
            _idSortedTanks.Remove(id.index);
    }

    /// <summary>Replaces an older tank with the same id, which is about to be removed.</summary>
    private void Register()
    {
        _idSortedTanks[id.index] = this;
        Events.Raise(onPlayerTankAdded, this);
    }

    /// <summary>Called on the server after creating the tank: assigns it to a player.</summary>
    /// <param name="boughtUpgrades">May exceed the number of upgrades that now exist.</param>
    public void Spawn(TankPlayer.TankPlayerReference owner, int boughtUpgrades)
    {
        player = owner;
        settings = owner.tankSettings;
        upgradeLevel = Math.Clamp(boughtUpgrades, 0, upgrades);
        TakeUpgrades();
        ConfigureForCurrentLevel();
        _inputTimeBudget.Fill();
        Spawn();
        Register();
        _indicator = NetworkWorldRecycleableBehaviour.CreateNetworkObjectServer(objectiveIndicatorTemplate, connection: null);
        _indicator?.Create(this);
    }

    private void RemoveIndicator()
    {
        if (_indicator != null)
            NetworkWorldRecycleableBehaviour.DestroyNetworkObjectServer(_indicator);
        _indicator = null;
    }

    private void TakeUpgrades()
    {
        _abilityManager.abilityTemplate = settings == null ? null : settings.GetAbility(upgradeLevel);
        UpdateIgnoredBuffs(settings, upgradeLevel);
    }

    /// <param name="messageDelay">Age of the state in seconds.</param>
    private void ConfigureForCurrentLevel(float messageDelay = 0)
    {
        if (settings == null)
        {
            Log.Warning("NO SETTINGS FOR TANK");
            return;
        }
        settings.SetStats(defaultStats, level, upgradeLevel);
        var weapons = settings.GetWeaponCollection(level, upgradeLevel);
        if (avatar == null || weaponCollection.settings?.avatarTemplate != weapons.avatarTemplate)
            look.SetAvatar(weapons.avatarTemplate, settings.tankSkin);
        Resize();
        if (avatar != null)
            weaponCollection.Configure(weapons, avatar, player);
        RefreshStats(NetworkTime.now - messageDelay);
    }

    private void Resize()
    {
        if (avatar == null)
            return;
        int lastLevel = _progress.lastLevel;
        float scale = avatarScale.Lerp(lastLevel > 0 ? (float)level / lastLevel : 0);
        localCollider.radius = remoteCollider.radius = scale * avatar.colliderRadius;
        look.scale = new(scale);
        if (specialState == TankSpecialState.Spawning)
            PlaceInCapsule();
    }

    /// <summary>Leaves the tank in the match for a while, then destroys it.</summary>
    private static void OnPlayerRemoved(TankPlayer player)
    {
        if (!NetworkTransportManager.isServer)
            return;
        foreach (var tank in _idSortedTanks.Values)
            if (tank.player == player)
                tank.Abandon();
    }

    private void Abandon()
    {
        _abilityManager.StopAbility();
        RemoveIndicator();
        player = default;
        _prediction.Clear();
        _changePlayerMessageHandler.QueueMessage().player = default;
        StartRoutine(SelfDestructLater());
    }

    private Steps SelfDestructLater()
    {
        yield return Wait.Seconds(selfDestructDelay);
        SelfDestruct();
    }

    // Driving.

    public void AddMoveInput(Vector2 moveInput) => _moveInput = Maths.Normalize(_moveInput + moveInput);

    public void AddAimInput(Vector2 aimInput) => _aimInput += aimInput;

    public void SetFiringInput(bool firingInput) => _firingInput = firingInput;

    protected override void UpdateTank()
    {
        if (localOwner)
        {
            _levelUp.ForgetRefusedRequest();
            TakeStep();
        }
        movementCollision.Clear();
        base.UpdateTank();
    }

    private void TakeStep()
    {
        var input = PackInput();
        if (localAuthority)
            ProcessTankInput(input, NetworkTime.now, replay: false);
        else if (_prediction.Add(input))
        {
            _updateInputMessageHandler.QueueMessage().input = input;
            _prediction.Replay();
        }
    }

    private bool isBusy => specialState is TankSpecialState.Leveling or TankSpecialState.Spawning;

    /// <summary>
    /// While the tank spawns or levels up, its owner sends steps without duration, because the authority may process them after that
    /// has ended.
    /// </summary>
    private CompressedInput PackInput()
    {
        _openTime = isBusy || _levelUp.isTooLateForInput ? 0 : _openTime + Time.deltaTime;
        var input = new CompressedInput(
            _moveInput.ClampMagnitude(1),
            Maths.Normalize(_aimInput),
            floorMovement: default, // each step finds its own
            _firingInput,
            _openTime
        )
        {
            creationTime = NetworkTime.now,
        };
        _openTime = Math.Min(_openTime - input.GetDeltaTime(), CompressedInput.shortestStep);
        _moveInput = default;
        _aimInput = default;
        return input;
    }

    /// <summary>The owner replays steps from before a level-up while it runs: the authority has processed them in time.</summary>
    /// <param name="time">Its time on the authority's <see cref="InputClock"/>.</param>
    internal void ProcessTankInput(CompressedInput input, NetworkTime time, bool replay)
    {
        if (avatar == null || input.GetDeltaTimeMS() == 0 || (localAuthority && isBusy))
            return;
        float maxVelocity = localAuthority || time < NetworkTime.now ? _maxVelocities.GetAt(time) : GetComingMaxVelocity(time);
        var way = avatar.movement.UpdateMovement(input.GetMoveInput(), input.GetDeltaTimeMS(), maxVelocity);
        input.SetFloorMovement(movementCollision.FindFloorMovement(localCollider, time));
        movementCollision.Move(way + input.GetFloorMovement(), localAuthority && localOwner ? null : time);
        if (!isBusy)
            weaponCollection.UpdateInput(input.GetAimInput(), input.GetFiringInput(), input.GetDeltaTimeMS(), replay);
    }

    internal override void OnStatsRefreshed(NetworkTime time)
    {
        base.OnStatsRefreshed(time);
        _maxVelocities.Add(stats.maxVelocity, time);
    }

    internal void ResetToRemoteState(Vector2 position, Quaternion rotation, Vector2 velocity)
    {
        transform.position = new(position, 0);
        transform.rotation = rotation;
        if (avatar != null)
            avatar.movement.velocity = velocity;
        weaponCollection.ResetToRemoteState();
    }

    /// <summary>On the authority. Replies to every input, even if the tank could not move.</summary>
    private void OnInputReceived(CompressedInput input)
    {
        if (avatar == null)
            return;
        EndSpawningWhenDue();
        _levelUp.EndWhenDue();
        UpdateBuffsWhenDue();
        var time = _inputClock.Advance(input.GetDeltaTime(), NetworkTime.now);
        input.LimitDeltaTime(_inputTimeBudget.Take(input.GetDeltaTimeMS()));
        ProcessTankInput(input, time, replay: false);
        HoldRemoteCollider();
        var answer = _updateRemoteStateMessageHandler.QueueMessage();
        answer.position = localPosition;
        answer.rotation = transform.rotation;
        answer.velocity = velocity;
    }

    // Resources and levels.

    /// <summary>On the authority. Counts towards the next level, and charges the ability.</summary>
    public void GiveResources(int amount)
    {
        if (destroyed || amount <= 0 || !localAuthority)
            return;
        _abilityManager.OnGatherResources((int)(amount * stats.abilityChargeMultiplier));
        if (_progress.Add((int)(amount * stats.levelChargeMultiplier)))
            _addResourcesMessageHandler.QueueMessage().resources = resources;
        OnResourcesCollected();
    }

    /// <summary>On the authority, right after the spawn: clients learn the level from the tank's first state.</summary>
    public void ForceLevelUp(int newLevel)
    {
        if (!localAuthority)
            return;
        _progress.SetLevel(newLevel);
        ConfigureForCurrentLevel();
        ResetHealth();
    }

    /// <summary>On the owner's client and on the authority. Does nothing unless <see cref="canLevelUp"/>.</summary>
    public void LevelUp()
    {
        if (!player.isNull && canLevelUp && (localOwner || localAuthority))
            _levelUp.Prepare();
    }

    internal void OnLevelUpStarted() => Events.Raise(onLevelUpStarted);

    internal void ReachNextLevel(float lateness)
    {
        specialState = TankSpecialState.Leveling;
        _progress.SetLevel(level + 1);
        if (localAuthority)
            Events.Raise(onTankLevelUpServer, this);
        ConfigureForCurrentLevel(lateness);
        ResetHealth();
        if (avatar != null)
            avatar.movement.velocity = default;
    }

    internal void OnLevelUpEnded() => Events.Raise(onLevelUpEnded);

    // Ability.

    /// <summary>Null if the tank has no ability.</summary>
    public Sprite? abilityIcon => _abilityManager.abilityTemplate.OrNull()?.icon;
    public bool usingAbility => _abilityManager.ability != null;
    public bool canUseAbility => _abilityManager.canUse;
    public float normalizedAbilityResources => _abilityManager.normalizedResources;
    public float normalizedAbilityTimeRemaining => _abilityManager.normalizeTimeRemaining;

    /// <summary>On the owner's client and on the authority. Does nothing unless the ability is charged.</summary>
    public void UseAbility()
    {
        if (!mayUseAbility || !(localOwner || localAuthority))
            return;
        _abilityManager.UseAbility();
        if (!localAuthority)
            _useAbilityRequestHandler.QueueMessage();
        Events.Raise(onAbilityUsed);
    }

    /// <summary>On the authority: charges it fully, unless it is running.</summary>
    public void ChargeAbility() => _abilityManager.OnGatherResources(_abilityManager.abilityTemplate.OrNull()?.cost ?? 0);

    private bool mayUseAbility => !player.isNull && canUseAbility && specialState == TankSpecialState.None;

    private void OnUseAbilityRequested()
    {
        if (mayUseAbility)
            UseAbility();
        else
            _abilityManager.SendResources(); // the owner believes that the charge is spent
    }

    // Health.

    /// <summary>On the authority.</summary>
    public void SelfDestruct()
    {
        if (localAuthority)
            Damage(player, deadlyDamage, predicted: true);
    }

    /// <summary>On the authority.</summary>
    public void CollectHealthPickup(float healthAmount) =>
        GiveHealth(player, (int)(healthAmount * stats.healthPickupMultiplier), vampire: false);

    protected override void OnDamagedServer(TankPlayer.TankPlayerReference player) => Events.Raise(onTankDamagedServer, this, player);

    protected override void OnDestroyedServer(TankPlayer.TankPlayerReference player)
    {
        RemoveIndicator();
        Events.Raise(onTankDestroyedServer, this, player);
    }

    protected internal override TankPlayer.TankPlayerReference GetSpawnBallPlayer() => player;

    // Teams. A player without a team has no teammates.

    public override bool IsTeammate(TankPlayer.TankPlayerReference other) => !player.team.isNullReference && player.team == other.team;

    public override bool IsOwner(TankPlayer.TankPlayerReference other) => !player.isNullReference && player == other;

    /// <summary>Objects attached to the tank are visible to the same connections as the tank.</summary>
    public bool IsConnectionVisible(NetworkTransportConnection connection) => IsVisibleToConnection(connection);

    public override void OnPlayerControllerBeginRender(TankPlayerController controller)
    {
        base.OnPlayerControllerBeginRender(controller);
        if (levelUpIndicator == null || !levelUpIndicator.sceneObject.activeInHierarchy)
            return;
        int layer = leveling && IsOwner(controller.player) ? Layers.overlay : Layers.none;
        levelUpIndicator.sceneObject.layer = layer;
        if (levelUpParticle != null)
            levelUpParticle.sceneObject.layer = layer;
    }

    // Network state for clients that start to see the tank.

    /// <summary>Clients lower the health to the maximum of the level that they are told.</summary>
    private protected override int GetSentHealth() => _levelUp.isAnnounced ? (1 << healthBits) - 1 : base.GetSentHealth();

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        TankPlayer.SerializeTankPlayerReference(writer, player);
        Settings.Tank.WriteTankSettings(writer, settings);
        writer.Write(upgradeLevel, upgradeLevelBits, writeSign: false);
        writer.Write(resources, resourcesBits, writeSign: false);
        writer.Write(_levelUp.isAnnounced ? level + 1 : level, levelBits, writeSign: false);
        _abilityManager.SerializeNetworkState(writer);
        base.SerializeNetworkState(writer, connection);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        player = TankPlayer.DeserializeTankPlayerReference(reader);
        settings = Settings.Tank.ReadTankSettings(reader);
        upgradeLevel = reader.ReadInt(upgradeLevelBits, readSign: false);
        TakeUpgrades();
        _progress.resources = reader.ReadInt(resourcesBits, readSign: false);
        _progress.level = Math.Min(reader.ReadInt(levelBits, readSign: false), _progress.lastLevel);
        _abilityManager.DeserializeNetworkState(reader);
        base.DeserializeNetworkState(reader, messageDelay);
        ConfigureForCurrentLevel(messageDelay);
        _prediction.Reset();
    }

    private int upgrades => settings == null || settings.upgradeProgression == null ? 0 : settings.upgradeProgression.upgrades.Length;
    private int upgradeLevelBits => BitUtilities.GetBitsForValue(upgrades);
    private int levelBits => BitUtilities.GetBitsForValue(settings == null ? 0 : settings.levelProgression.levels.Length);
}
