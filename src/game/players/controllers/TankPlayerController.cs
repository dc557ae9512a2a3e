using System.Numerics;
using BackendPlatform.ClientModels;
using Social;

namespace Game;

/// <summary>
/// Controls the tank of a player owned by this peer, and has that player's camera. Subclasses provide the input: from
/// the devices, or from the AI.
/// </summary>
[CallOrder(update: -90)]
public partial class TankPlayerController : Component
{
    /// <summary>The users at one device. Computer players come on top.</summary>
    public const int maxLocalPlayers = 1;

    private const string playerControllerInputTemplatePath = "TankPlayerControllerInput";
    private const string playerControllerAITemplatePath = "TankPlayerControllerAI";
    private const float spectateDelay = 0.2f;
    private const float levelUpCameraDuration = 0.2f;

    public TankPlayerControllerCamera cameraTemplate = null!;

    /// <summary>The camera's distance range while the tank levels up.</summary>
    public FloatRange levelUpCameraFollowRange = new(1, 1);

    /// <summary>The camera's <see cref="CameraFollow.centerPercentage"/> while the tank levels up.</summary>
    public float levelUpCameraCenterPercentage;

    /// <summary>The position of the audio listener: 0 at the player, 1 at the camera.</summary>
    public float normalizedAudioListenerDistance;

    /// <summary>For the local user's controller. The two AI events are for computer players.</summary>
    public static event Action<TankPlayerController>? onControllerAdded;
    public static event Action<TankPlayerController>? onControllerRemoved;
    public static event Action<TankPlayerController>? onAIControllerAdded;
    public static event Action<TankPlayerController>? onAIControllerRemoved;

    /// <summary>The tank was removed, or the player has none yet.</summary>
    public event Action? onBeginSpectating;
    public event Action? onBeginPlaying;
    public event Action<PlayerTank>? onTankAdded;
    public event Action<PlayerTank>? onTankRemoved;
    public event Action<TankComponents.Tank>? onProjectileHitTeammateTank;

    // The input of the current frame.
    public bool isMoveInput { get; private set; }
    public bool isAimInput { get; private set; }
    public bool isFiringInput { get; private set; }

    public TankPlayer player { get; private set; } = null!;

    /// <summary>Null while the player has no tank.</summary>
    public PlayerTank? tank { get; private set; }
    public CameraFollow? cameraFollow => _playerControllerCamera == null ? null : _playerControllerCamera.cameraFollow;
    public Camera? cameraFollowCamera => cameraFollow?.camera;
    public Transform? cameraTransform => cameraFollow?.transform;

    /// <summary>The local user's controller; null outside of a match.</summary>
    public static TankPlayerController? localPlayerController { get; private set; }

    private static TankPlayerController? _inputControllerTemplate;
    private static TankPlayerController? _aiControllerTemplate;
    private static readonly List<TankPlayerController> _controllers = new(maxLocalPlayers);
    private static LinkedList<ITankPlayerControllerCameraListener> _cameraListeners = [];

    private TankPlayerControllerCamera? _playerControllerCamera;
    private bool _isUser; // false for a computer player; only the user has sound and keeps the device awake
    private PlayerTank? _lostTank;
    private FloatRange _initialCameraFollowRange;
    private float _initialCameraCenterPercentage;
    private Tweening.TweenReference _levelUpCameraTween;

    // Called by the match.

    internal static void OnNetworkWorldCreated()
    {
        _inputControllerTemplate = Resources.Load<TankPlayerController>(playerControllerInputTemplatePath);
        _aiControllerTemplate = Resources.Load<TankPlayerController>(playerControllerAITemplatePath);
        TankPlayer.onPlayerAdded += OnTankPlayerAdded;
        TankPlayer.onPlayerRemoved += OnTankPlayerRemoved;
        PlayerTank.onPlayerTankAdded += OnTankAdded;
        PlayerTank.onPlayerTankRemoved += OnTankRemoved;
        Projectile.onLocalPlayerProjectileHitTeammate += OnLocalPlayerProjectileHitTeammate;
        MatchAudioListener.OnNetworkWorldCreated();
    }

    internal static void OnNetworkWorldDestroyed()
    {
        _controllers.Clear();
        localPlayerController = null;
        EnemyDetector.Clear();
        _cameraListeners = [];
        TankPlayer.onPlayerAdded -= OnTankPlayerAdded;
        TankPlayer.onPlayerRemoved -= OnTankPlayerRemoved;
        PlayerTank.onPlayerTankAdded -= OnTankAdded;
        PlayerTank.onPlayerTankRemoved -= OnTankRemoved;
        Projectile.onLocalPlayerProjectileHitTeammate -= OnLocalPlayerProjectileHitTeammate;
        MatchAudioListener.OnNetworkWorldDestroyed();
    }

    public static void AddCameraListener(ITankPlayerControllerCameraListener listener)
    {
        if (listener.node.List == null)
            _cameraListeners.AddLast(listener.node);
    }

    public static void RemoveCameraListener(ITankPlayerControllerCameraListener listener)
    {
        if (listener.node.List == _cameraListeners)
            _cameraListeners.Remove(listener.node);
    }

    /// <summary>The first player owned by this peer is its user, all others are computer players.</summary>
    private static void OnTankPlayerAdded(TankPlayer player)
    {
        if (!player.id.localOwner)
            return;
        bool isUser = localPlayerController == null;
        var template = isUser ? _inputControllerTemplate : _aiControllerTemplate;
        if (template == null)
            return;
        var controller = SceneObject.Copy(template);
        controller.player = player;
        controller._isUser = isUser;
        if (controller.cameraFollow is { } camera)
            camera.target = player;
        _controllers.Add(controller);
        if (isUser)
            localPlayerController = controller;
        Events.Raise(isUser ? onControllerAdded : onAIControllerAdded, controller);
    }

    private static void OnTankPlayerRemoved(TankPlayer player)
    {
        if (!player.id.localOwner || _controllers.Find(known => known.player == player) is not { } controller)
            return;
        bool isUser = controller == localPlayerController;
        if (isUser)
            localPlayerController = null;
        Events.Raise(isUser ? onControllerRemoved : onAIControllerRemoved, controller);
        SceneObject.Destroy(controller.sceneObject);
        _controllers.Remove(controller);
    }

    private static void OnTankAdded(PlayerTank added)
    {
        if (_controllers.Count > 0)
            EnemyDetector.OnTankAdded(added);
        if (!added.localOwner)
            return;
        foreach (var controller in _controllers)
        {
            if (added.player != controller.player)
                continue;
            if (controller.tank != null)
                controller.OnTankRemoved(); // the next tank may arrive before the removal of the last one
            controller.tank = added;
            controller.OnTankAdded();
        }
    }

    private static void OnTankRemoved(PlayerTank removed)
    {
        EnemyDetector.OnTankRemoved(removed);
        foreach (var controller in _controllers)
        {
            if (!ReferenceEquals(controller.tank, removed))
                continue;
            controller.OnTankRemoved();
            controller.tank = null;
        }
    }

    private static void OnLocalPlayerProjectileHitTeammate(TankPlayer.TankPlayerReference shooter, TankComponents.Tank hit)
    {
        foreach (var controller in _controllers)
        {
            if (shooter != controller.player)
                continue;
            controller.OnProjectileHitTeammateTank(hit);
            return;
        }
    }

    // Lifecycle.

    protected override void OnCreate()
    {
        CreateCameraFollow();
        Settings.Tank.onSelectedTankChanged += OnSelectedTankChanged;
        TankUpgradeProgress.onOverrideUpgradeLevelChanged += OnTankUpgradeLevelChanged;
        SocialUserTankUpgradeProgressCollection.chestInventory.onOpenChest += OnChestOpened;
        SocialUserTankUpgradeProgressCollection.dailyChests.onOpenChest += OnChestOpened;
        SocialUserTankUpgradeProgressCollection.engramInventory.onOpenEngrams += OnEngramsOpened;
        SocialUserTankUpgradeProgressCollection.progressionCollection.onTankUpgraded += OnTankUpgraded;
        SocialUserTankUpgradeProgressCollection.store.onPurchaseStoreItemTank += OnTankPurchased;
        SocialUser.localUser.onInventoryRefreshed += OnInventoryRefreshed;
    }

    protected override void OnStart()
    {
        StartRoutine(BeginSpectating());
        if (_isUser)
            StartRoutine(MatchAudioListener.FadeIn());
    }

    protected override void OnRemove()
    {
        Settings.Tank.onSelectedTankChanged -= OnSelectedTankChanged;
        TankUpgradeProgress.onOverrideUpgradeLevelChanged -= OnTankUpgradeLevelChanged;
        SocialUserTankUpgradeProgressCollection.chestInventory.onOpenChest -= OnChestOpened;
        SocialUserTankUpgradeProgressCollection.dailyChests.onOpenChest -= OnChestOpened;
        SocialUserTankUpgradeProgressCollection.engramInventory.onOpenEngrams -= OnEngramsOpened;
        SocialUserTankUpgradeProgressCollection.progressionCollection.onTankUpgraded -= OnTankUpgraded;
        SocialUserTankUpgradeProgressCollection.store.onPurchaseStoreItemTank -= OnTankPurchased;
        SocialUser.localUser.onInventoryRefreshed -= OnInventoryRefreshed;
        ForgetLostTank();
        if (_isUser)
            Device.keepAwake = false;
    }

    private Steps BeginSpectating()
    {
        yield return Wait.Frame;
        yield return Wait.Seconds(spectateDelay);
        Events.Raise(onBeginSpectating);
    }

    /// <summary>Called by a button on the screen.</summary>
    public void SelfDestructTank() => player.SelfDestructTank();

    // Every frame.

    protected override void OnUpdate()
    {
        ForgetLostTank();
        if (_isUser)
            MatchAudioListener.PlaceListener(player.position, cameraTransform, normalizedAudioListenerDistance);
        if (tank == null)
        {
            player.spottedEnemy = false;
            return;
        }
        Drive(tank, GetScreenRotation());
        if (cameraFollowCamera is { } camera)
            player.spottedEnemy = EnemyDetector.SeesEnemy(camera, player.team);
    }

    /// <summary>The rotation from screen directions to world directions.</summary>
    private Quaternion GetScreenRotation() => cameraTransform is { } camera ? camera.up.AsVector2().ToRotation() : Quaternion.Identity;

    private void Drive(PlayerTank driven, Quaternion screenRotation)
    {
        var move = UpdateMoveInput(screenRotation);
        var aim = UpdateAimInput(screenRotation);
        isMoveInput = IsMoveInput();
        isAimInput = IsAimInput();
        isFiringInput = IsFiringInput();
        if (isMoveInput)
            driven.AddMoveInput(Maths.Normalize(move));
        if (isAimInput)
            driven.AddAimInput(aim);
        if (IsAbilityInput())
            driven.UseAbility();
        if (IsLevelUpInput())
            driven.LevelUp();
        driven.SetFiringInput(isFiringInput);
    }

    // Input, for subclasses to override. Directions are in world space.

    protected virtual bool IsMoveInput() => false;

    protected virtual bool IsAimInput() => false;

    protected virtual bool IsFiringInput() => false;

    protected virtual bool IsAbilityInput() => false;

    protected virtual bool IsLevelUpInput() => false;

    /// <param name="rotation">Rotates screen directions to world directions.</param>
    protected virtual Vector2 UpdateMoveInput(Quaternion rotation) => default;

    /// <param name="rotation">Rotates screen directions to world directions.</param>
    protected virtual Vector2 UpdateAimInput(Quaternion rotation) => default;

    // Tank events.

    protected virtual void OnTankAdded()
    {
        ForgetLostTank();
        if (_isUser)
            Device.keepAwake = true;
        tank!.onFired += OnTankFired;
        tank.onLevelUpStarted += OnTankLevelUpStarted;
        tank.onLevelUpEnded += OnTankLevelUpEnded;
        tank.onDamaged += OnTankDamaged;
        tank.onDestroyed += OnTankDestroyed;
        Events.Raise(onTankAdded, tank);
        Events.Raise(onBeginPlaying);
    }

    protected virtual void OnTankRemoved()
    {
        if (_isUser)
            Device.keepAwake = false;
        tank!.onFired -= OnTankFired;
        tank.onLevelUpStarted -= OnTankLevelUpStarted;
        tank.onLevelUpEnded -= OnTankLevelUpEnded;
        tank.onDamaged -= OnTankDamaged;
        _lostTank = tank;
        Events.Raise(onTankRemoved, tank);
        Events.Raise(onBeginSpectating);
    }

    /// <summary>
    /// Unsubscribes from the last tank. That waits until here, because a tank reports its destruction only after its
    /// removal.
    /// </summary>
    private void ForgetLostTank()
    {
        if (_lostTank is { } lost)
            lost.onDestroyed -= OnTankDestroyed;
        _lostTank = null;
    }

    private void OnTankFired() => _playerControllerCamera.OrNull()?.OnTankFired();

    protected virtual void OnTankDamaged() => _playerControllerCamera.OrNull()?.OnTankDamaged();

    protected virtual void OnTankDestroyed(TankComponents.Tank destroyed) => _playerControllerCamera.OrNull()?.OnTankDestroyed();

    protected virtual void OnProjectileHitTeammateTank(TankComponents.Tank hit) => Events.Raise(onProjectileHitTeammateTank, hit);

    // The user's account. What is won, bought or upgraded during the match counts from the next tank on.

    /// <summary>Computer players keep the tanks that their spawn points gave them.</summary>
    protected virtual void OnSelectedTankChanged(Settings.Tank? settings)
    {
        if (_isUser && settings != null)
            player.tankSettings = settings;
    }

    protected virtual void OnTankUpgradeLevelChanged() => player.SetUpgradeLevel(TankUpgradeProgress.overrideUpgradeLevel);

    protected virtual void OnChestOpened(Drops.Chest? chest, OpenChestResultChestContents contents) => player.RefreshUserData();

    protected virtual void OnEngramsOpened(OpenEngramsResult result)
    {
        if (result.items?.Exists(static item => item.tanks.Count > 0) == true)
            player.RefreshUserData();
    }

    protected virtual void OnTankUpgraded() => player.RefreshUserData();

    private void OnTankPurchased(StoreItemTank bought) => player.RefreshUserData();

    /// <summary>After the purchase of a starter pack, and whenever the answer to another request got lost.</summary>
    private void OnInventoryRefreshed() => player.RefreshUserData();

    // The camera.

    /// <summary>Shakes the camera, for example after an explosion near the player.</summary>
    public void ShakeCamera(TransformShakeSettings settings) => _playerControllerCamera.OrNull()?.cameraShake.Shake(settings);

    /// <summary>Creates the camera as a child, so that it is removed with the controller.</summary>
    protected virtual void CreateCameraFollow()
    {
        _playerControllerCamera = SceneObject.Copy(cameraTemplate, transform);
        _playerControllerCamera.listener.controller = this;
        _initialCameraFollowRange = cameraFollow!.targetRadiusScaleRange;
        _initialCameraCenterPercentage = cameraFollow.centerPercentage;
    }

    protected virtual void OnTankLevelUpStarted() => MoveCamera(StartLevelUpCamera);

    protected virtual void OnTankLevelUpEnded() => MoveCamera(EndLevelUpCamera);

    private void MoveCamera(Action<Transform, float> step)
    {
        if (cameraTransform is not { } camera)
            return;
        _levelUpCameraTween.Stop(complete: false);
        _levelUpCameraTween = Tweening
            .CustomAction(camera, levelUpCameraDuration, step, easeFunction: TweenEasing.Quadratic.EaseOut)
            .GetReference();
    }

    protected virtual void StartLevelUpCamera(Transform camera, float t) => SetCamera(t);

    protected virtual void EndLevelUpCamera(Transform camera, float t) => SetCamera(1 - t);

    /// <param name="share">The blend from the normal view (0) to the level-up view (1).</param>
    private void SetCamera(float share)
    {
        share = Math.Clamp(share, 0, 1);
        var from = _initialCameraFollowRange;
        var to = levelUpCameraFollowRange;
        cameraFollow!.targetRadiusScaleRange = new(float.Lerp(from.min, to.min, share), float.Lerp(from.max, to.max, share));
        cameraFollow.centerPercentage = float.Lerp(_initialCameraCenterPercentage, levelUpCameraCenterPercentage, share);
    }
}
