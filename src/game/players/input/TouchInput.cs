using System.Numerics;

namespace Utilities.Input;

public enum InputPhase
{
    NONE,
    BEGAN,
    HELD,
    ENDED,
}

public enum SwipePhase
{
    NONE,
    SWIPELEFT,
    SWIPERIGHT,
    SWIPEUP,
    SWIPEDOWN,
    SWIPEHELD,
}

/// <summary>A finger touched an object (pressed), or moved off it.</summary>
public readonly record struct PressInfo(bool pressed, TouchInput input);

/// <summary>Implemented by components of touchable objects, to be notified of <see cref="PressInfo"/>.</summary>
public interface IPressable
{
    void OnPress(PressInfo press);
}

/// <summary>
/// Implemented by components of touchable objects: called when the finger is lifted over the object that it touched
/// first.
/// </summary>
public interface IClickable
{
    void OnClick(TouchInput input);
}

/// <summary>A touch slot: follows one finger from when it touches the screen until it is lifted.</summary>
public sealed class TouchInput(int index)
{
    private const int none = -1;

    public int index { get; } = index;

    /// <summary>The finger's index in the device's list in this frame; -1 while the slot is free.</summary>
    public int touchIndex { get; private set; } = none;

    /// <summary>-1 while the slot is free.</summary>
    public int fingerId { get; private set; } = none;

    // In pixels.
    public Vector2 startPosition { get; private set; }
    public Vector2 position { get; private set; }
    public Vector2 lastPosition { get; private set; }
    public Vector2 deltaPosition { get; private set; }

    public double startTime { get; private set; }
    public double lastTime { get; private set; }
    public float totalTime { get; private set; }
    public float deltaTime { get; private set; }

    public InputPhase inputPhase { get; private set; }
    public SwipePhase swipePhase { get; private set; }

    /// <summary>True when the finger touched no object.</summary>
    public bool uncaught { get; private set; }

    /// <summary>The ray from the camera through the finger's position.</summary>
    public Ray cameraRay { get; private set; }

    /// <summary>The object that the finger touched first, as long as it stays on it.</summary>
    public SphereCollider.Hit selectionInfo { get; private set; }
    public InputCamera? camera { get; private set; }

    private bool _isNew;
    private bool _canAcceptInput;

    private InputSettings settings => camera.OrNull()?.settings ?? InputManager.current!.settings;

    internal void Bind(int finger, int touch)
    {
        _isNew = fingerId != finger;
        fingerId = finger;
        touchIndex = touch;
    }

    public void EndInput()
    {
        touchIndex = none;
        fingerId = none;
        selectionInfo = default;
    }

    public void Update(List<InputCamera> cameras)
    {
        if (touchIndex < 0 || touchIndex >= Engine.Input.touches.Count)
        {
            inputPhase = InputPhase.NONE;
            swipePhase = SwipePhase.NONE;
            return;
        }
        var touch = Engine.Input.touches[touchIndex];
        position = touch.position;
        var phase = _isNew ? TouchPhase.Began : touch.phase; // it may have waited for a free slot
        if (phase == TouchPhase.Began)
            BeginInput(cameras);
        inputPhase = UpdateInputPhase(phase);
        UpdateClickedCollider();
        if (touch.isOver)
            EndInput();
        if (inputPhase == InputPhase.NONE)
            return;
        Measure();
        swipePhase = UpdateSwipePhase();
    }

    private void Measure()
    {
        deltaPosition = position - lastPosition;
        lastPosition = position;
        deltaTime = (float)(Time.time - lastTime);
        lastTime = Time.time;
        totalTime += deltaTime;
    }

    private void BeginInput(List<InputCamera> cameras)
    {
        startPosition = lastPosition = position;
        startTime = lastTime = Time.time;
        totalTime = 0;
        swipePhase = SwipePhase.NONE;
        _canAcceptInput = InputBase.ValidateInputIndex(fingerId);
        if (!_canAcceptInput)
            return;
        foreach (var candidate in cameras)
        {
            if (!CheckInput(candidate))
                continue;
            camera = candidate;
            return;
        }
    }

    private bool CheckInput(InputCamera candidate) =>
        candidate.inputEnabled && (candidate.catchAllInputs || SphereCollider.Raycast(GetRay(candidate), layers: -1, out _));

    private Ray GetRay(InputCamera from) => from.attachedCamera.Ray(position / Engine.Input.screenSize);

    private InputPhase UpdateInputPhase(TouchPhase phase)
    {
        if (!_canAcceptInput || index >= settings.allowedInputs)
            return InputPhase.NONE;
        return phase switch
        {
            TouchPhase.Began => InputPhase.BEGAN,
            TouchPhase.Ended or TouchPhase.Canceled => InputPhase.ENDED,
            _ => InputPhase.HELD,
        };
    }

    // Touched objects.

    private void UpdateClickedCollider()
    {
        if (inputPhase == InputPhase.NONE)
            return;
        if (camera == null)
        {
            uncaught = true;
            return;
        }
        cameraRay = GetRay(camera);
        if (selectionInfo.collider is { } picked)
            FollowPick(picked);
        else if (inputPhase == InputPhase.BEGAN)
            Pick(camera);
    }

    private void Pick(InputCamera from)
    {
        uncaught = !SphereCollider.Raycast(cameraRay, from.collisionLayers, out var hit);
        if (uncaught)
            return;
        selectionInfo = hit;
        SendPress(hit.collider!, pressed: true);
    }

    /// <summary>After the finger has moved off its object, it cannot touch another one.</summary>
    private void FollowPick(SphereCollider picked)
    {
        if (picked != null && picked.Raycast(cameraRay, out var hit))
        {
            selectionInfo = hit;
            if (inputPhase == InputPhase.ENDED)
                SendClick(picked);
            return;
        }
        selectionInfo = default;
        if (picked != null)
            SendPress(picked, pressed: false);
    }

    private void SendPress(SphereCollider target, bool pressed)
    {
        var receivers = new List<IPressable>();
        target.GetComponents(receivers);
        foreach (var receiver in receivers)
            receiver.OnPress(new(pressed, this));
    }

    private void SendClick(SphereCollider target)
    {
        var receivers = new List<IClickable>();
        target.GetComponents(receivers);
        foreach (var receiver in receivers)
            receiver.OnClick(this);
    }

    // Swipes: at most one per touch.

    private SwipePhase UpdateSwipePhase()
    {
        if (swipePhase != SwipePhase.NONE)
            return SwipePhase.SWIPEHELD;
        var inches = (position - startPosition) / InputManager.current!.screenDPI;
        float right = ProcessSwipeDelta(inches.X, settings.swipeLeft, settings.swipeRight);
        float up = ProcessSwipeDelta(inches.Y, settings.swipeDown, settings.swipeUp);
        if (MathF.Abs(right) > MathF.Abs(up))
            return right > 0 ? SwipePhase.SWIPERIGHT : SwipePhase.SWIPELEFT;
        return up > 0 ? SwipePhase.SWIPEUP
            : up < 0 ? SwipePhase.SWIPEDOWN
            : SwipePhase.NONE;
    }

    private float ProcessSwipeDelta(float delta, SwipeSettings backwards, SwipeSettings forwards) =>
        delta > 0 ? ProcessSwipeDelta(delta, forwards) : -ProcessSwipeDelta(-delta, backwards);

    /// <summary>Returns 0 when this is not a swipe, or not yet.</summary>
    private float ProcessSwipeDelta(float delta, SwipeSettings swipe)
    {
        bool inTime = swipe.maxSwipeTime <= 0 || totalTime <= swipe.maxSwipeTime;
        bool ready = !swipe.swipeOnRelease || inputPhase == InputPhase.ENDED;
        return swipe.allowed && inTime && ready && delta >= swipe.swipeTolerance ? delta : 0;
    }
}
