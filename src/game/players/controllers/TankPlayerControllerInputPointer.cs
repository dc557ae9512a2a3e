namespace Game;

/// <summary>
/// Desktop controls: the tank aims at the mouse pointer, which is confined to the window. A gamepad takes over when its
/// stick is used, until the mouse moves again.
/// </summary>
public sealed class TankPlayerControllerInputPointer : TankPlayerControllerInput
{
    /// <summary>The crosshair at the pointer. Its canvas is hidden while the mouse does not aim, for example when a menu is open.</summary>
    public RectTransform crosshair = null!;

    private bool _aimsWithPad;

    protected override void HoldPointer(bool held) => Device.cursorConfined = held;

    protected override bool IsAimInputAxis()
    {
        if (IsAimInputControllerJoystick())
            _aimsWithPad = true;
        else if (Input.mouseDelta != default || Input.GetMouseButton(0))
            _aimsWithPad = false;
        return !_aimsWithPad && GetAxis(aimAxis) != null;
    }

    protected override void OnLateUpdate()
    {
        crosshair.parent!.sceneObject.SetActive(tank != null && Device.cursorConfined && IsAimInputAxis());
        crosshair.anchoredPosition = Canvas.FromScreen(Input.mousePosition);
    }
}
