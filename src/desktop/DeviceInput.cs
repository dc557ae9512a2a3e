using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>Copies the state of keyboard, mouse and gamepads into <see cref="Input"/> before each frame.</summary>
internal sealed class DeviceInput
{
    private const int gamePads = 4;
    private const int usualDpi = 96;

    /// <summary>Dead zone: a stick that is deflected less counts as centred.</summary>
    private const float stickDeadZone = 0.2f;

    private readonly Keyboard _keyboard = new();
    private readonly QuickClicks _quickClicks = new();
    private Vector2 _pointer; // in window coordinates, from the upper left corner
    private bool _isHeld;

    public void UpdateScreenSize()
    {
        var size = new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (size is { X: > 0, Y: > 0 })
            Input.screenSize = size; // a minimised window may have none
        Input.dpi = usualDpi * Raylib.GetWindowScaleDPI().X;
    }

    public void Write()
    {
        if (Input.focused != Raylib.IsWindowFocused())
            Input.focused = Raylib.IsWindowFocused();
        bool clicked = _quickClicks.Take();
        if (!Input.focused)
            return;
        WriteMouse(clicked);
        _keyboard.Write();
        WriteGamePads();
    }

    /// <summary>
    /// Captures the mouse, so that a quick move cannot leave the window. The system's cursor is hidden, and the game moves and draws
    /// its own.
    /// </summary>
    public void HoldPointer(bool held)
    {
        if (held == _isHeld)
            return;
        _isHeld = held;
        if (held)
            Raylib.DisableCursor();
        else
        {
            Raylib.EnableCursor();
            Raylib.SetMousePosition((int)_pointer.X, (int)_pointer.Y);
        }
    }

    private void MovePointer()
    {
        var last = new Vector2(Raylib.GetScreenWidth() - 1, Raylib.GetScreenHeight() - 1);
        _pointer = _isHeld
            ? Vector2.Clamp(_pointer + Raylib.GetMouseDelta(), default, Vector2.Max(last, default))
            : Raylib.GetMousePosition();
    }

    private void WriteMouse(bool clicked)
    {
        MovePointer();
        var scale = Input.screenSize.Y / Math.Max(1, Raylib.GetScreenHeight());
        var at = _pointer * scale;
        Input.mousePosition = new(at.X, Input.screenSize.Y - at.Y);
        Input.mouseDelta = Raylib.GetMouseDelta() * new Vector2(scale, -scale);
        Input.scroll = Raylib.GetMouseWheelMoveV();
        if (clicked)
            WriteButton(MouseButton.Left, down: true);
        for (var button = MouseButton.Left; button <= MouseButton.Middle; button++)
            WriteButton(button, Raylib.IsMouseButtonDown(button));
    }

    private static void WriteButton(MouseButton button, bool down)
    {
        Input.SetMouseButton((int)button, down);
        if (button == MouseButton.Left)
            Input.SetMouseTouch(down);
    }

    /// <summary>The gamepad deflected farthest counts: the first may be a wheel, or a keyboard that reports as a joystick.</summary>
    private static void WriteGamePads()
    {
        Vector2 left = default,
            right = default,
            triggers = default;
        for (int pad = 0; pad < gamePads; pad++)
        {
            if (!Raylib.IsGamepadAvailable(pad))
                continue;
            left = GetFarther(left, GetStick(pad, GamepadAxis.LeftX, GamepadAxis.LeftY));
            right = GetFarther(right, GetStick(pad, GamepadAxis.RightX, GamepadAxis.RightY));
            triggers = Vector2.Max(triggers, new(GetTrigger(pad, GamepadAxis.LeftTrigger), GetTrigger(pad, GamepadAxis.RightTrigger)));
        }
        ReadOnlySpan<float> axes = [left.X, left.Y, right.X, right.Y, triggers.X, triggers.Y];
        for (int axis = 0; axis < axes.Length; axis++)
            Input.SetAxis(axis, axes[axis]);
    }

    private static Vector2 GetFarther(Vector2 one, Vector2 other) => other.LengthSquared() > one.LengthSquared() ? other : one;

    private static Vector2 GetStick(int pad, GamepadAxis across, GamepadAxis down) =>
        LeaveOutRest(new(Raylib.GetGamepadAxisMovement(pad, across), -Raylib.GetGamepadAxisMovement(pad, down)));

    /// <summary>Maps -1 to 1 to 0 to 1. A device with an unknown layout reports 0, which must not count as half pressed.</summary>
    private static float GetTrigger(int pad, GamepadAxis axis) =>
        Raylib.GetGamepadAxisMovement(pad, axis) is not 0 and var value ? (value + 1) / 2 : 0;

    /// <summary>Applies the dead zone: no stick returns exactly to its centre.</summary>
    private static Vector2 LeaveOutRest(Vector2 lean)
    {
        float length = lean.Length();
        return length > stickDeadZone ? lean / length * Math.Min((length - stickDeadZone) / (1 - stickDeadZone), 1) : default;
    }
}
