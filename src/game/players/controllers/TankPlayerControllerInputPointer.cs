namespace Game;

/// <summary>
/// For a desktop: the tank aims at the pointer, which stays within the window meanwhile. A game pad takes over when its
/// stick is used, until the mouse moves again.
/// </summary>
public sealed class TankPlayerControllerInputPointer : TankPlayerControllerInput
{
    /// <summary>Shows the pointer. Its canvas is hidden while nobody aims with it, as when a menu is open.</summary>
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
