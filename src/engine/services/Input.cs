using System.Numerics;

namespace Engine;

/// <summary>
/// The state of mouse, touch, keyboard and game pad. The window, a test or an input script writes it before each frame.
/// Every press and touch is followed by its end in a later frame, even when the window loses the focus.
/// </summary>
public static class Input
{
    /// <summary>Pixels, from the lower left corner.</summary>
    public static Vector2 mousePosition { get; set; }
    public static Vector2 mouseDelta { get; set; }
    public static Vector2 scroll { get; set; }
    public static Vector2 screenSize
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Canvas.FollowScreen();
            }
        }
    } = defaultScreenSize;
    public static float dpi
    {
        get;
        set => field = value > 0 ? value : defaultDpi;
    } = defaultDpi;

    /// <summary>Keys that went down and letters that were typed since the last frame, in their order. A key comes after its letter.</summary>
    public static List<Stroke> strokes { get; } = [];

    /// <summary>The fingers on the screen, and those lifted in this frame.</summary>
    public static List<Touch> touches { get; } = [];

    /// <summary>Whether the window has the focus. Losing it releases all keys, buttons and touches.</summary>
    public static bool focused
    {
        get;
        set
        {
            field = value;
            if (!value)
                LetGo();
        }
    } = true;

    private const float defaultDpi = 96;
    private const int keyCount = 512;
    private const int buttonCount = 8;
    private const int axisCount = 16;

    private static readonly ButtonStates _keys = new(keyCount);
    private static readonly ButtonStates _mouseButtons = new(buttonCount);
    private static readonly float[] _axes = new float[axisCount];

    private static Vector2 defaultScreenSize => new(1280, 720);

    public static bool GetKey(Key key) => _keys.IsHeld((int)key);

    public static bool GetKeyDown(Key key) => _keys.IsPressed((int)key);

    public static bool GetKeyUp(Key key) => _keys.IsReleased((int)key);

    public static bool GetMouseButton(int button) => _mouseButtons.IsHeld(button);

    public static bool GetMouseButtonDown(int button) => _mouseButtons.IsPressed(button);

    public static bool GetMouseButtonUp(int button) => _mouseButtons.IsReleased(button);

    /// <summary>Whether a key or mouse button was pressed in this frame.</summary>
    public static bool anyPressed => _keys.isAnyPressed || _mouseButtons.isAnyPressed;

    /// <summary>Axes of the game pad: 0 and 1 left stick, 2 and 3 right stick (x right, y up), 4 and 5 triggers.</summary>
    public static float GetAxis(int axis) => _axes[axis];

    public static void SetKey(Key key, bool down)
    {
        if (_keys.Set((int)key, down))
            strokes.Add(new(key, ""));
    }

    public static void Type(string letters) => strokes.Add(new(Key.None, letters));

    public static void SetMouseButton(int button, bool down) => _mouseButtons.Set(button, down);

    public static void SetAxis(int axis, float value) => _axes[axis] = value;

    /// <summary>Makes the left mouse button also act as the first touch.</summary>
    public static void SetMouseTouch(bool down) => SetTouch(0, mousePosition, down, isMouse: true);

    /// <summary>Sets a finger's position, or that it was lifted there. Call it in every frame in which the finger is down.</summary>
    public static void SetTouch(int finger, Vector2 position, bool down, bool isMouse = false)
    {
        int index = 0;
        while (index < touches.Count && touches[index].fingerId != finger)
            index++;
        if (index == touches.Count)
        {
            if (down)
                touches.Add(
                    new Touch
                    {
                        fingerId = finger,
                        position = position,
                        phase = TouchPhase.Began,
                        isMouse = isMouse,
                    }
                );
            return;
        }
        var touch = touches[index];
        if (touch.isOver)
            return; // the same finger again: that is a new touch, which begins in the next frame
        bool isNew = touch.phase == TouchPhase.Began;
        if (!down && isNew)
            touch.endsNext = true;
        else if (!down)
            touch.phase = TouchPhase.Ended;
        else if (!isNew && touch.position != position)
            touch.phase = TouchPhase.Moved;
        touch.position = position;
        touches[index] = touch;
    }

    /// <summary>Stores this frame's state, so that presses and releases show for one frame only.</summary>
    internal static void EndFrame()
    {
        _keys.EndFrame();
        _mouseButtons.EndFrame();
        mouseDelta = default;
        scroll = default;
        strokes.Clear();
        for (int i = touches.Count - 1; i >= 0; i--)
        {
            var touch = touches[i];
            if (touch.isOver)
            {
                touches.RemoveAt(i);
                continue;
            }
            touch.phase = touch.endsNext ? TouchPhase.Ended : TouchPhase.Stationary;
            touches[i] = touch;
        }
    }

    internal static void Reset()
    {
        _keys.Reset();
        _mouseButtons.Reset();
        Array.Clear(_axes);
        touches.Clear();
        mousePosition = default;
        mouseDelta = default;
        scroll = default;
        strokes.Clear();
        screenSize = defaultScreenSize;
        dpi = defaultDpi;
        focused = true;
    }

    private static void LetGo()
    {
        _keys.ReleaseAll();
        _mouseButtons.ReleaseAll();
        Array.Clear(_axes);
        for (int i = 0; i < touches.Count; i++)
            SetTouch(touches[i].fingerId, touches[i].position, down: false);
    }
}
