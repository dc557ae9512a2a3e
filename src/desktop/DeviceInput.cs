using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>Writes what keyboard, mouse and game pad do into <see cref="Input"/>, before each frame.</summary>
internal sealed class DeviceInput
{
    private static readonly Key[] _keys = Enum.GetValues<Key>();
    private static readonly (GamepadAxis axis, float sign)[] _axes =
    [
        (GamepadAxis.LeftX, 1), (GamepadAxis.LeftY, -1), (GamepadAxis.RightX, 1), (GamepadAxis.RightY, -1),
        (GamepadAxis.LeftTrigger, 1), (GamepadAxis.RightTrigger, 1),
    ];

    private const int mouseButtons = 3, firstTrigger = 4, usualDpi = 96;
    private const float stickRest = 0.2f;
    private readonly char[] _letters = new char[32];
    private Vector2 _pointer;               // in the window's own units, from the upper left corner
    private bool _isHeld;

    /// <summary>The left mouse button also counts as the first finger on a screen.</summary>
    public bool mouseTouches = true;

    public void FollowScreen()
    {
        var size = new Vector2(Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (size is { X: > 0, Y: > 0 }) Input.screenSize = size;   // a minimised window may have none
        Input.dpi = usualDpi * Raylib.GetWindowScaleDPI().X;
    }

    public void Write()
    {
        if (Input.focused != Raylib.IsWindowFocused()) Input.focused = Raylib.IsWindowFocused();
        if (!Input.focused) return;
        WriteMouse();
        WriteKeys();
        WriteLetters();
        WriteGamePad();
    }

    /// <summary>
    /// A held pointer is the game's own: the system's stands still behind it, so that no quick move can end in another
    /// window. The game draws it.
    /// </summary>
    public void HoldPointer(bool held)
    {
        if (held == _isHeld) return;
        _isHeld = held;
        if (held) Raylib.DisableCursor();
        else
        {
            Raylib.EnableCursor();
            Raylib.SetMousePosition((int)_pointer.X, (int)_pointer.Y);
        }
    }

    private void MovePointer()
    {
        var last = new Vector2(Raylib.GetScreenWidth() - 1, Raylib.GetScreenHeight() - 1);
        _pointer = _isHeld ? Vector2.Clamp(_pointer + Raylib.GetMouseDelta(), default, Vector2.Max(last, default)) : Raylib.GetMousePosition();
    }

    private void WriteMouse()
    {
        MovePointer();
        var scale = Input.screenSize.Y / Math.Max(1, Raylib.GetScreenHeight());
        var at = _pointer * scale;
        Input.mousePosition = new(at.X, Input.screenSize.Y - at.Y);
        Input.mouseDelta = Raylib.GetMouseDelta() * new Vector2(scale, -scale);
        Input.scroll = Raylib.GetMouseWheelMoveV();
        for (int button = 0; button < mouseButtons; button++) Input.SetMouseButton(button, Raylib.IsMouseButtonDown((MouseButton)button));
        if (mouseTouches) Input.SetTouch(0, Input.mousePosition, Raylib.IsMouseButtonDown(MouseButton.Left));
    }

    private static void WriteKeys()
    {
        // During a slow frame a key may be pressed and let go.
        for (int key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed())
            if (Enum.IsDefined((Key)key)) Input.SetKey((Key)key, true);
        foreach (var key in _keys)
            if (key != Key.None) Input.SetKey(key, Raylib.IsKeyDown((KeyboardKey)key));
    }

    private void WriteLetters()
    {
        int count = 0;
        for (int letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed())
            if (count + 1 < _letters.Length) count += new System.Text.Rune(letter).EncodeToUtf16(_letters.AsSpan(count));
        if (count > 0) Input.typed = new(_letters, 0, count);
    }

    private static void WriteGamePad()
    {
        for (int stick = 0; stick < firstTrigger; stick += 2)
        {
            var lean = LeaveOutRest(new(GetAxis(stick), GetAxis(stick + 1)));
            Input.SetAxis(stick, lean.X);
            Input.SetAxis(stick + 1, lean.Y);
        }
        for (int trigger = firstTrigger; trigger < _axes.Length; trigger++)
            Input.SetAxis(trigger, Raylib.IsGamepadAvailable(0) ? (GetAxis(trigger) + 1) / 2 : 0);   // they rest at -1
    }

    private static float GetAxis(int axis) => Raylib.IsGamepadAvailable(0) ? Raylib.GetGamepadAxisMovement(0, _axes[axis].axis) * _axes[axis].sign : 0;

    /// <summary>No stick comes to rest exactly in its middle.</summary>
    private static Vector2 LeaveOutRest(Vector2 lean) =>
        lean.Length() is > stickRest and var length ? lean / length * Math.Min((length - stickRest) / (1 - stickRest), 1) : default;
}
