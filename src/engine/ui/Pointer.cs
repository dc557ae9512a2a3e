using System.Numerics;

namespace Engine;

/// <summary>Sends mouse, touch and keyboard input to the UI once a frame, before the game handles it.</summary>
public static class Pointer
{
    public const int mouse = -1;

    private const float dragDistance = 8;
    private const int mouseButtons = 3;

    /// <summary>The control with the keyboard focus: the last one pressed, until something else is pressed.</summary>
    public static Selectable? selected
    {
        get => _selected is { isActive: true } ? _selected : null;
        set
        {
            if (ReferenceEquals(_selected, value))
                return;
            var before = _selected;
            _selected = value;
            if (before is { destroyed: false })
                before.OnSelectionChange(false);
            if (value is not null && ReferenceEquals(_selected, value))
                value.OnSelectionChange(true);
        }
    }

    private static readonly PointerEvent _mouse = new() { finger = mouse };
    private static readonly List<PointerEvent> _fingers = [];
    private static Selectable? _selected;

    /// <summary>Whether a finger or the mouse is over the UI. 0 to 2 also mean the mouse with its buttons.</summary>
    public static bool IsOverUi(int finger)
    {
        foreach (var pointer in _fingers)
            if (pointer.finger == finger)
                return pointer.over != null;
        return finger is >= mouse and < mouseButtons && _mouse.over != null;
    }

    /// <summary>The topmost graphic of all canvases at this point that takes the pointer or, if asked for, the keys of buttons.</summary>
    public static Graphic? HitTest(Vector2 point, bool forKeys = false)
    {
        var canvases = Canvas.inDrawingOrder;
        for (int i = canvases.Length - 1; i >= 0; i--)
            if (canvases[i].HitTest(point, forKeys) is { } graphic)
                return graphic;
        return null;
    }

    /// <summary>Also works for a control that is no longer active.</summary>
    internal static void Deselect(Selectable control)
    {
        if (ReferenceEquals(_selected, control))
            selected = null;
    }

    internal static void Update()
    {
        // Nobody knows the order of keys and clicks within a long frame. What was typed belongs to the field that had the focus, if any.
        bool keysFirst = selected is TextField;
        if (keysFirst)
            UpdateKeys();
        UpdateMouse();
        UpdateFingers();
        if (!keysFirst)
            UpdateKeys();
    }

    internal static void Reset()
    {
        _fingers.Clear();
        Forget(_mouse);
        _selected = null;
        ButtonKeys.Reset();
    }

    private static void UpdateKeys()
    {
        ButtonKeys.ReleaseLifted();
        bool pressed = false; // one button a frame: nobody has yet seen what it opens
        foreach (var stroke in Input.strokes)
        {
            pressed = pressed || ButtonKeys.TryPress(stroke.key);
            selected?.OnStroke(stroke);
        }
        selected?.OnKeys();
    }

    private static void UpdateMouse()
    {
        Move(_mouse, Input.mousePosition);
        _mouse.scroll = Input.scroll;
        if (_mouse.scroll != default)
            Send<IScroll>(Find<IScroll>(_mouse.over), _mouse, static (handler, pointer) => handler.OnScroll(pointer));
        if (Input.GetMouseButtonDown(0))
            Press(_mouse);
        else if (Input.GetMouseButton(0))
            Drag(_mouse);
        if (Input.GetMouseButtonUp(0))
            Release(_mouse, canceled: !Input.focused);
    }

    private static void UpdateFingers()
    {
        foreach (var touch in Input.touches)
        {
            if (touch.isMouse)
                continue;
            var pointer = FindFinger(touch.fingerId);
            Move(pointer, touch.position);
            if (touch.phase == TouchPhase.Began)
                Press(pointer);
            else
                Drag(pointer);
            if (touch.phase is not (TouchPhase.Ended or TouchPhase.Canceled))
                continue;
            Release(pointer, canceled: touch.phase == TouchPhase.Canceled || !Input.focused);
            Hover(pointer, null);
        }
        // A lifted finger is removed one frame later, because the game may still ask about it.
        for (int i = _fingers.Count - 1; i >= 0; i--)
            if (!IsTouching(_fingers[i].finger))
                _fingers.RemoveAt(i);
    }

    private static PointerEvent FindFinger(int finger)
    {
        foreach (var pointer in _fingers)
            if (pointer.finger == finger)
                return pointer;
        var made = new PointerEvent { finger = finger };
        _fingers.Add(made);
        return made;
    }

    private static bool IsTouching(int finger)
    {
        foreach (var touch in Input.touches)
            if (touch.fingerId == finger)
                return true;
        return false;
    }

    private static void Move(PointerEvent pointer, Vector2 pixels)
    {
        var position = Canvas.FromScreen(pixels);
        pointer.delta = position - pointer.position;
        pointer.position = position;
        // A locked cursor has no position.
        pointer.over = pointer.finger == mouse && Device.cursorLocked ? null : HitTest(position);
        Hover(pointer, Find<IPointerEnter>(pointer.over));
    }

    private static void Hover(PointerEvent pointer, SceneObject? target)
    {
        if (ReferenceEquals(pointer.hovered, target))
            return;
        var before = pointer.hovered;
        pointer.hovered = target;
        Send<IPointerExit>(before, pointer, static (handler, pointer) => handler.OnPointerExit(pointer));
        Send<IPointerEnter>(target, pointer, static (handler, pointer) => handler.OnPointerEnter(pointer));
    }

    private static void Press(PointerEvent pointer)
    {
        pointer.pressPosition = pointer.position;
        pointer.isDragging = false;
        var over = pointer.over;
        selected = over?.sceneObject.GetComponentInParent<Selectable>() is { interactable: true } control ? control : null;
        pointer.pressed = Find<IPointerDown>(over);
        pointer.clicked = Find<IPointerClick>(over);
        pointer.dragged = Find<IDrag>(over);
        Send<IPointerDown>(pointer.pressed, pointer, static (handler, pointer) => handler.OnPointerDown(pointer));
        Send<IDrag>(pointer.dragged, pointer, static (handler, pointer) => handler.OnBeginDrag(pointer));
    }

    private static void Drag(PointerEvent pointer)
    {
        if (pointer.dragged == null || pointer.delta == default)
            return;
        if (!pointer.isDragging)
        {
            if (Vector2.Distance(pointer.position, pointer.pressPosition) < dragDistance)
                return;
            pointer.isDragging = true;
            // Dragging a scroll view must not click the button under the finger.
            if (!ReferenceEquals(pointer.clicked, pointer.dragged))
            {
                pointer.clicked = null;
                Lift(pointer);
            }
        }
        Send<IDrag>(pointer.dragged, pointer, static (handler, pointer) => handler.OnDrag(pointer));
    }

    private static void Release(PointerEvent pointer, bool canceled)
    {
        var clicked = pointer.clicked;
        var dragged = pointer.dragged;
        pointer.clicked = null;
        pointer.dragged = null;
        Lift(pointer);
        if (!canceled && clicked != null && ReferenceEquals(clicked, Find<IPointerClick>(pointer.over)))
            Send<IPointerClick>(clicked, pointer, static (handler, pointer) => handler.OnPointerClick(pointer));
        Send<IDrag>(dragged, pointer, static (handler, pointer) => handler.OnEndDrag(pointer));
        pointer.isDragging = false;
    }

    private static void Lift(PointerEvent pointer)
    {
        var pressed = pointer.pressed;
        pointer.pressed = null;
        Send<IPointerUp>(pressed, pointer, static (handler, pointer) => handler.OnPointerUp(pointer));
    }

    private static void Forget(PointerEvent pointer)
    {
        pointer.over = null;
        pointer.hovered = null;
        pointer.pressed = null;
        pointer.clicked = null;
        pointer.dragged = null;
        pointer.isDragging = false;
    }

    /// <summary>The first object from the graphic upwards that has a handler.</summary>
    internal static SceneObject? Find<T>(Graphic? graphic)
        where T : class
    {
        for (Transform? at = graphic?.transform; at is not null; at = at.parent)
            foreach (var component in at.sceneObject.componentList)
                if (component is T && component.isActive)
                    return at.sceneObject;
        return null;
    }

    internal static void Send<T>(SceneObject? target, PointerEvent pointer, Action<T, PointerEvent> call)
        where T : class
    {
        if (target == null)
            return;
        for (int i = 0; i < target.componentList.Count; i++)
        {
            var component = target.componentList[i];
            if (component is not T handler || component.destroyed || !component.enabled)
                continue;
            try
            {
                call(handler, pointer);
            }
            catch (Exception exception)
            {
                component.Report(exception);
            }
        }
    }
}
