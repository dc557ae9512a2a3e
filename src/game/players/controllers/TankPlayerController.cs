using System.Numerics;

namespace Game;

/// <summary>
/// Drives the tank of a player who belongs to this peer, and gives that player a camera. What the player wants, the
/// subclasses know: one reads the devices, another decides by itself.
/// </summary>
[CallOrder(update: -90)]
public partial class TankPlayerController : Component
{
    private const string playerControllerInputTemplatePath = "TankPlayerControllerInput";
    private const string playerControllerAITemplatePath = "TankPlayerControllerAI";
    private const float spectateDelay = 0.2f;
    private const float levelUpCameraDuration = 0.2f;

    public TankPlayerControllerCamera cameraTemplate = null!;

    /// <summary>The camera's range and centre while the tank grows.</summary>
    public FloatRange levelUpCameraFollowRange = new(1, 1);
    public float levelUpCameraCenterPercentage;

    /// <summary>The player hears from the own place at 0, and from the camera's at 1.</summary>
    public float normalizedAudioListenerDistance;

    /// <summary>For the user of this device; the other two are for computer players.</summary>
    public static event Action<TankPlayerController>? onControllerAdded;
    public static event Action<TankPlayerController>? onControllerRemoved;
    public static event Action<TankPlayerController>? onAIControllerAdded;
    public static event Action<TankPlayerController>? onAIControllerRemoved;

    /// <summary>The tank is gone, or there was none yet.</summary>
    public event Action? onBeginSpectating;
    public event Action? onBeginPlaying;
    public event Action<PlayerTank>? onTankAdded;
    public event Action<PlayerTank>? onTankRemoved;
    public event Action<TankComponents.Tank>? onProjectileHitTeammateTank;

    // What the player did in this frame.
    public bool isMoveInput { get; private set; }
    public bool isAimInput { get; private set; }
    public bool isFiringInput { get; private set; }

    public TankPlayer player { get; private set; } = null!;

    /// <summary>None between two lives.</summary>
    public PlayerTank? tank { get; private set; }
    public CameraFollow? cameraFollow => _playerControllerCamera == null ? null : _playerControllerCamera.cameraFollow;
    public Camera? cameraFollowCamera => cameraFollow?.camera;
    public Transform? cameraTransform => cameraFollow?.transform;

    /// <summary>That of this device's user; none without one.</summary>
    public static TankPlayerController? localPlayerController { get; private set; }

    private static TankPlayerController? _inputControllerTemplate;
    private static TankPlayerController? _aiControllerTemplate;
    private static readonly List<TankPlayerController> _controllers = [];
    private static LinkedList<ITankPlayerControllerCameraListener> _cameraListeners = [];

    private TankPlayerControllerCamera? _playerControllerCamera;
    private bool _isUser; // and no computer player: hears, and keeps the device awake
    private PlayerTank? _lostTank;
    private FloatRange _initialCameraFollowRange;
    private float _initialCameraCenterPercentage;

    // The world's hooks.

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

    /// <summary>The first player of this peer is its user, all others are computer players.</summary>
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

    // Its life.

    protected override void OnCreate()
    {
        CreateCameraFollow();
        Settings.Tank.onSelectedTankChanged += OnSelectedTankChanged;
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

    /// <summary>For a control on the screen.</summary>
    public void SelfDestructTank() => player.SelfDestructTank();

    // Each frame.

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

    /// <summary>Turns the up of the screen into that of the world.</summary>
    private Quaternion GetScreenRotation()
    {
        if (cameraTransform is not { } camera)
            return Quaternion.Identity;
        var up = camera.up;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(-up.X, up.Y));
    }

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
        driven.SetFiringInput(isFiringInput);
    }

    // What the player wants. Directions are those of the world.

    protected virtual bool IsMoveInput() => false;

    protected virtual bool IsAimInput() => false;

    protected virtual bool IsFiringInput() => false;

    protected virtual bool IsAbilityInput() => false;

    protected virtual bool IsLevelUpInput() => false;

    /// <param name="rotation">From the screen to the world.</param>
    protected virtual Vector2 UpdateMoveInput(Quaternion rotation) => default;

    /// <param name="rotation">From the screen to the world.</param>
    protected virtual Vector2 UpdateAimInput(Quaternion rotation) => default;

    // The tank comes and goes.

    protected virtual void OnTankAdded()
    {
        ForgetLostTank();
        if (_isUser)
            Device.keepAwake = true;
        tank!.onFired += OnTankFired;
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
        tank.onDamaged -= OnTankDamaged;
        _lostTank = tank;
        Events.Raise(onTankRemoved, tank);
        Events.Raise(onBeginSpectating);
    }

    /// <summary>Only after a tank has gone does it tell whether it was destroyed.</summary>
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

    // The account, of which the server hears through the player.

    protected virtual void OnSelectedTankChanged(Settings.Tank settings) => player.tankSettings = settings;

    // The camera.

    /// <summary>Something shook the ground under the player.</summary>
    public void ShakeCamera(TransformShakeSettings settings) => _playerControllerCamera.OrNull()?.cameraShake.Shake(settings);

    /// <summary>It goes with the controller.</summary>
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
        if (cameraTransform is { } camera)
            Tweening.CustomAction(camera, levelUpCameraDuration, step, easeFunction: TweenEasing.Quadratic.EaseOut);
    }

    protected virtual void StartLevelUpCamera(Transform camera, float t) => SetCamera(t);

    protected virtual void EndLevelUpCamera(Transform camera, float t) => SetCamera(1 - t);

    /// <param name="share">Of the way from the usual view to that of a tank that grows.</param>
    private void SetCamera(float share)
    {
        share = Math.Clamp(share, 0, 1);
        var from = _initialCameraFollowRange;
        var to = levelUpCameraFollowRange;
        cameraFollow!.targetRadiusScaleRange = new(float.Lerp(from.min, to.min, share), float.Lerp(from.max, to.max, share));
        cameraFollow.centerPercentage = float.Lerp(_initialCameraCenterPercentage, levelUpCameraCenterPercentage, share);
    }
}
