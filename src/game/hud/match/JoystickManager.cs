/*
 * Follows the local player and draws his aiming and steering controls while he has a tank. The
 * player callbacks and the user setting decide whether the object is active, and OnUpdate then
 * copies the current input to the graphics. Both depend on _controller, which is set only for a
 * controller whose two joysticks the input manager knows.
 */
using System.Numerics;
using Utilities.Input;

namespace Game.UI.HUD;

/// <summary>Draws the on-screen joysticks of touch controls. With other controls, such as a mouse, it shows nothing.</summary>
public sealed class JoystickManager : Component
{
    /// <summary>Shows the position of the thumb that steers.</summary>
    public RectTransform moveIndicator = null!;
    public Joystick aimJoystick = null!;
    public SceneObject firingIndicator = null!;
    public Graphic firingGraphic = null!;
    public Color firingGraphicAimingColor = Color.white;
    public Color firingGraphicFiringColor = Color.white;

    private readonly LocalPlayerFollower _player = new();
    private TankPlayerControllerInput? _controller;

    private RectTransform rectTransform => (RectTransform)transform;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        UserSettings.onShowJoysticksChanged += OnShowJoysticksChanged;
        _player.onControllerAdded = OnControllerAdded;
        _player.onControllerRemoved = _ => _controller = null;
        _player.onTankAdded = _ => OnShowJoysticksChanged(UserSettings.showJoysticks);
        _player.onTankRemoved = _ => sceneObject.SetActive(false);
        // Comes after the callbacks are set, so that none is missed.
        _player.Begin();
    }

    protected override void OnRemove()
    {
        _player.End();
        // The event is static and would otherwise keep calling this component after its removal.
        UserSettings.onShowJoysticksChanged -= OnShowJoysticksChanged;
    }

    private void OnControllerAdded(TankPlayerController controller)
    {
        if (controller is TankPlayerControllerInput input && IsOnScreen(input.aimJoystick) && IsOnScreen(input.moveJoystick))
            _controller = input;
    }

    /// <summary>False on a desktop, whose input has no on-screen joysticks.</summary>
    private static bool IsOnScreen(string joystick)
    {
        // Without an input manager, the joystick counts as unknown.
        bool isKnown = InputManager.current.OrNull()?.joystickInputs.ContainsKey(joystick) ?? false;
        if (!isKnown)
            Log.Info("No Joystick Is Called: " + joystick);
        return isKnown;
    }

    /// <summary>
    /// All three conditions are checked anew on each call, so switching the setting on without a
    /// tank shows nothing until onTankAdded calls this again.
    /// </summary>
    private void OnShowJoysticksChanged(bool on) => sceneObject.SetActive(on && _controller != null && _player.tank != null);

    protected override void OnUpdate()
    {
        if (_controller is not { } controller)
            return;
        // Not null here, as _controller was only set after IsOnScreen found both names in this
        // manager.
        var joysticks = InputManager.current!.joystickInputs;
        aimJoystick.UpdateJoystick(rectTransform, joysticks[controller.aimJoystick]);
        firingIndicator.SetActive(controller.isFiringInput);
        firingGraphic.color = controller.isFiringInput ? firingGraphicFiringColor : firingGraphicAimingColor;
        PlaceMoveIndicator(joysticks[controller.moveJoystick]);
    }

    private void PlaceMoveIndicator(JoystickInput move)
    {
        var screen = Engine.Input.screenSize;
        // While touched, the thumb's place in pixels: centre (300, 200), radius 100 and axis (0.5,
        // 0) give (350, 200). Otherwise the mark rests at the default centre.
        var finger = move.input ? move.center + move.axis * move.radius : move.defaultCenter;
        moveIndicator.sizeDelta = rectTransform.NormalizedToLocalScale(new Vector2(2 * move.radius) / screen);
        moveIndicator.localPosition = new(rectTransform.NormalizedToLocalPosition(finger / screen), 0);
    }
}
