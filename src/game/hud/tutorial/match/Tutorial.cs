using static Game.TankComponents.Tank;

namespace Game.InGame;

/// <summary>The tutorial of the training match. It watches what the player does with the tank.</summary>
public sealed class Tutorial : Game.Tutorial.Tutorial<TutorialMessageGroup>
{
    /// <summary>Seconds for which the player must drive without a break, until it counts.</summary>
    public float minimumMoveTime;
    public float minimumFireTime;

    // Whoever has learned it once knows it in the next training, too.
    public static bool playerHasMoved { get; private set; }
    public static bool playerHasFired { get; private set; }

    private Canvas? _canvas;
    private TankPlayerController? _controller;
    private bool _moveInput;
    private bool _firingInput;
    private double _moveInputStartTime;
    private double _firingInputStartTime;

    protected override void OnCreate()
    {
        base.OnCreate();
        _canvas = GetComponent<Canvas>();
        TankPlayerController.onControllerAdded += OnControllerAdded;
        TankPlayerController.onControllerRemoved += OnControllerRemoved;
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        TankPlayerController.onControllerAdded -= OnControllerAdded;
        TankPlayerController.onControllerRemoved -= OnControllerRemoved;
    }

    protected override void OnUpdate()
    {
        if (_controller == null)
            return;
        if (!playerHasMoved)
            playerHasMoved = IsHeld(_controller.isMoveInput, ref _moveInput, ref _moveInputStartTime, minimumMoveTime);
        if (!playerHasFired)
            playerHasFired = IsHeld(_controller.isFiringInput, ref _firingInput, ref _firingInputStartTime, minimumFireTime);
        base.OnUpdate();
        // The celebration of a new star has the screen to itself.
        if (_canvas != null)
            _canvas.enabled =
                _controller.tank.OrNull()?.specialState is not (TankSpecialState.PreparingToLevel or TankSpecialState.Leveling);
    }

    /// <summary>Called by the button of the last message.</summary>
    public void QuitToMenu() => MenuVariableUpdater.LoadMenu();

    private static bool IsHeld(bool input, ref bool known, ref double startTime, float minimumTime)
    {
        if (input && !known)
            startTime = Time.time;
        known = input;
        return input && Time.time - startTime > minimumTime;
    }

    private void OnControllerAdded(TankPlayerController added) => _controller = added;

    private void OnControllerRemoved(TankPlayerController removed)
    {
        if (ReferenceEquals(removed, _controller))
            _controller = null;
    }
}
