using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>Writes what keyboard, mouse and game pad do into <see cref="Input"/>, before each frame.</summary>
internal sealed class DeviceInput
{
    private static readonly Key[] _keys = Enum.GetValues<Key>();
    private static readonly (GamepadAxis axis, float sign)[] _axes =
        [(GamepadAxis.LeftX, 1), (GamepadAxis.LeftY, -1), (GamepadAxis.RightX, 1), (GamepadAxis.RightY, -1), (GamepadAxis.LeftTrigger, 1), (GamepadAxis.RightTrigger, 1)];

    private const int mouseButtons = 3, firstTrigger = 4, usualDpi = 96;
    private readonly char[] _letters = new char[32];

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
        foreach (var key in _keys)
            if (key != Key.None) Input.SetKey(key, Raylib.IsKeyDown((KeyboardKey)key));
        WriteLetters();
        WriteGamePad();
    }

    private void WriteMouse()
    {
        var scale = Input.screenSize.Y / Math.Max(1, Raylib.GetScreenHeight());
        var at = Raylib.GetMousePosition() * scale;
        Input.mousePosition = new(at.X, Input.screenSize.Y - at.Y);
        Input.mouseDelta = Raylib.GetMouseDelta() * new Vector2(scale, -scale);
        Input.scroll = Raylib.GetMouseWheelMoveV();
        for (int button = 0; button < mouseButtons; button++) Input.SetMouseButton(button, Raylib.IsMouseButtonDown((MouseButton)button));
        if (mouseTouches) Input.SetTouch(0, Input.mousePosition, Raylib.IsMouseButtonDown(MouseButton.Left));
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
        bool present = Raylib.IsGamepadAvailable(0);
        for (int i = 0; i < _axes.Length; i++)
        {
            float value = present ? Raylib.GetGamepadAxisMovement(0, _axes[i].axis) * _axes[i].sign : 0;
            Input.SetAxis(i, present && i >= firstTrigger ? (value + 1) / 2 : value);   // triggers rest at -1
        }
    }
}
