using System.Numerics;

namespace Engine;

public enum TouchPhase { Began, Moved, Stationary, Ended, Canceled }

/// <summary>One finger on the screen during one frame.</summary>
public struct Touch
{
    public int fingerId;
    public Vector2 position;
    public TouchPhase phase;
}

/// <summary>Keys by their place on a keyboard of the common layout; the numbers are those of GLFW.</summary>
public enum Key
{
    None = 0, Space = 32, Apostrophe = 39, Comma = 44, Minus, Period, Slash,
    Digit0 = 48, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Semicolon = 59, Equal = 61,
    A = 65, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    LeftBracket, Backslash, RightBracket, Grave = 96,
    Escape = 256, Enter, Tab, Backspace, Insert, Delete, Right, Left, Down, Up, PageUp, PageDown, Home, End,
    F1 = 290, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    LeftShift = 340, LeftControl, LeftAlt, LeftSuper, RightShift, RightControl, RightAlt, RightSuper,
}

/// <summary>What the player does, as data: the window writes it in step 2 of the frame, and so may a test or a script.</summary>
public static class Input
{
    private const int keyCount = 512, buttonCount = 8, axisCount = 16;
    private static readonly bool[] _keys = new bool[keyCount], _keysBefore = new bool[keyCount];
    private static readonly bool[] _buttons = new bool[buttonCount], _buttonsBefore = new bool[buttonCount];
    private static readonly float[] _axes = new float[axisCount];

    /// <summary>Pixels, from the lower left corner.</summary>
    public static Vector2 mousePosition { get; set; }
    public static Vector2 mouseDelta { get; set; }
    public static Vector2 scroll { get; set; }
    public static Vector2 screenSize { get; set { if (field != value) { field = value; Canvas.FollowScreen(); } } } = new(1280, 720);
    public static float dpi { get; set => field = value > 0 ? value : 96; } = 96;
    /// <summary>Letters typed since the last frame.</summary>
    public static string typed { get; set; } = "";
    public static List<Touch> touches { get; } = [];
    public static bool focused { get; set; } = true;

    public static bool GetKey(Key key) => _keys[(int)key];
    public static bool GetKeyDown(Key key) => _keys[(int)key] && !_keysBefore[(int)key];
    public static bool GetKeyUp(Key key) => !_keys[(int)key] && _keysBefore[(int)key];
    public static bool GetMouseButton(int button) => _buttons[button];
    public static bool GetMouseButtonDown(int button) => _buttons[button] && !_buttonsBefore[button];
    public static bool GetMouseButtonUp(int button) => !_buttons[button] && _buttonsBefore[button];

    /// <summary>Axes of the first game pad: 0 and 1 left stick, 2 and 3 right stick (x right, y up), 4 and 5 triggers.</summary>
    public static float GetAxis(int axis) => _axes[axis];

    public static void SetKey(Key key, bool down) => _keys[(int)key] = down;
    public static void SetMouseButton(int button, bool down) => _buttons[button] = down;
    public static void SetAxis(int axis, float value) => _axes[axis] = value;

    /// <summary>Keeps the state of the frame that ends, so that presses and releases show once.</summary>
    internal static void EndFrame()
    {
        _keys.CopyTo(_keysBefore, 0);
        _buttons.CopyTo(_buttonsBefore, 0);
    }
}
