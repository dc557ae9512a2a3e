using System.Numerics;
using Game.Ads;
using Utilities.Input;

namespace Game;

/// <summary>The local user's controller. It reads the inputs whose names its template sets.</summary>
public class TankPlayerControllerInput : TankPlayerController
{
    private const float closestAim = 0.5f;

    public string moveJoystick = "";

    /// <summary>The virtual joystick on the screen.</summary>
    public string aimJoystick = "";

    /// <summary>The stick of a gamepad.</summary>
    public string aimJoystickController = "";

    /// <summary>
    /// The pointer with which to aim. If a joystick has the same name, touch players only fire when it is tilted by at
    /// least <see cref="fireThreshold"/>.
    /// </summary>
    public string aimAxis = "";

    /// <summary>The button on the screen, mouse or keyboard.</summary>
    public string fireButton = "";

    /// <summary>The button of a gamepad.</summary>
    public string fireButtonController = "";
    public string abilityButton = "";
    public string levelUpButton = "";
    public float fireThreshold;

    public void SendStopIdlingRequest()
    {
        if (player != null)
            player.SendStopIdlingRequest();
    }

    // Whoever watches an advert is not idle.

    protected override void OnCreate()
    {
        base.OnCreate();
        AdManager.onStartViewingAd += SendStopIdlingRequest;
        AdManager.onStopViewingAd += SendStopIdlingRequest;
    }

    // The mouse pointer is locked while the player has a tank.

    protected override void OnTankAdded()
    {
        HoldPointer(true);
        base.OnTankAdded();
    }

    protected override void OnTankRemoved()
    {
        HoldPointer(false);
        base.OnTankRemoved();
    }

    /// <summary>The match may end while the tank still exists.</summary>
    protected override void OnRemove()
    {
        base.OnRemove();
        AdManager.onStartViewingAd -= SendStopIdlingRequest;
        AdManager.onStopViewingAd -= SendStopIdlingRequest;
        HoldPointer(false);
    }

    protected override void OnFocusChange(bool focused)
    {
        if (focused)
            HoldPointer(tank != null);
    }

    protected virtual void HoldPointer(bool held) => Device.cursorLocked = held;

    // Driving.

    protected override bool IsMoveInput() => GetJoystick(moveJoystick) is { input: true };

    protected override Vector2 UpdateMoveInput(Quaternion rotation) =>
        GetJoystick(moveJoystick) is { } joystick ? Rotate(joystick.axis, rotation) : default;

    // Aiming.

    protected override bool IsAimInput() => IsAimInputJoystick() || IsAimInputControllerJoystick() || IsAimInputAxis();

    protected virtual bool IsAimInputJoystick() =>
        GetJoystick(aimJoystick) is { input: true } joystick && !Maths.Approximately(joystick.axis.LengthSquared(), 0);

    protected virtual bool IsAimInputControllerJoystick() => GetJoystick(aimJoystickController) is { input: true };

    protected virtual bool IsAimInputAxis() => false;

    protected override Vector2 UpdateAimInput(Quaternion rotation)
    {
        if (IsAimInputControllerJoystick())
            return GetJoystickAim(aimJoystickController, rotation);
        if (IsAimInputJoystick())
            return GetJoystickAim(aimJoystick, rotation);
        return IsAimInputAxis() ? GetPointerAim() : default;
    }

    private static Vector2 GetJoystickAim(string name, Quaternion rotation) => Rotate(Maths.Normalize(GetJoystick(name)!.axis), rotation);

    /// <summary>The direction from the tank to the point on the floor under the pointer; zero when that is on the tank itself.</summary>
    private Vector2 GetPointerAim()
    {
        if (tank == null || cameraFollowCamera is not { } camera || GetAxis(aimAxis) is not { } pointer)
            return default;
        var way = FloorRaycast.Find(camera, pointer.axis) - tank.localPosition;
        return way is { } aim && aim.Length() > closestAim ? Vector2.Normalize(aim) : default;
    }

    // Buttons.

    protected override bool IsFiringInput()
    {
        if (GetButton(fireButton) is not { } fire)
            return false;
        if (fire.inputState == ButtonInputState.NONE && GetButton(fireButtonController) is not { inputState: not ButtonInputState.NONE })
            return false;
        bool leans = GetJoystick(aimAxis) is not { } joystick || joystick.axis.LengthSquared() >= fireThreshold * fireThreshold;
        return leans || InputManager.inputPlatform == InputPlatform.PC;
    }

    protected override bool IsAbilityInput() => GetButton(abilityButton) is { inputState: ButtonInputState.PRESSED };

    protected override bool IsLevelUpInput() => GetButton(levelUpButton) is { inputState: ButtonInputState.PRESSED };

    private protected static AxisInput? GetAxis(string name) => GetInput(InputManager.current.OrNull()?.axisInputs, name);

    private static JoystickInput? GetJoystick(string name) => GetInput(InputManager.current.OrNull()?.joystickInputs, name);

    private static ButtonInput? GetButton(string name) => GetInput(InputManager.current.OrNull()?.buttonInputs, name);

    private static T? GetInput<T>(Dictionary<string, T>? inputs, string name)
        where T : InputBase => inputs?.GetValueOrDefault(name);

    private static Vector2 Rotate(Vector2 way, Quaternion rotation)
    {
        var rotated = Vector3.Transform(new Vector3(way, 0), rotation);
        return rotated.AsVector2();
    }
}
