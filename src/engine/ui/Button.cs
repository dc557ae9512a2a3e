using System.Numerics;

namespace Engine;

/// <summary>A clickable button.</summary>
public class Button : Selectable
{
    public SceneEvent onClick = new();

    /// <summary>The same as onClick, for code.</summary>
    public event Action? onClicked;

    /// <summary>A keyboard shortcut, which works only while nothing covers the button.</summary>
    [AuthoredProperty]
    public Key key
    {
        get => _key;
        set
        {
            ButtonKeys.Remove(this);
            _key = value;
            if (isActive && value != Key.None)
                ButtonKeys.Add(this);
        }
    }

    /// <summary>The key that holds a button down; None without one. Whoever reads that key, too, can leave it to the button.</summary>
    public static Key heldKey => ButtonKeys.held?.key ?? Key.None;

    /// <summary>Whether it can be clicked: it is shown, and nothing covers it, such as a popup.</summary>
    public bool isInReach => isActive && ButtonKeys.IsInReach(this);

    [Authored]
    private Key _key;

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (!interactable)
            return;
        onClick.Invoke();
        Events.Raise(onClicked);
    }

    protected internal override void OnEnable()
    {
        base.OnEnable();
        key = _key;
    }

    protected internal override void OnDisable()
    {
        base.OnDisable();
        ButtonKeys.Remove(this);
    }
}

/// <summary>Keyboard shortcuts of buttons. A button that is covered, as by a popup, ignores its key.</summary>
internal static class ButtonKeys
{
    private static readonly List<Button> _buttons = [];
    private static readonly PointerEvent _pointer = new() { finger = Pointer.mouse };

    public static Button? held { get; private set; }

    public static void Add(Button button) => _buttons.Add(button);

    public static void Remove(Button button) => _buttons.Remove(button);

    public static void Reset()
    {
        _buttons.Clear();
        held = null;
    }

    public static void ReleaseLifted()
    {
        if (held is not null && !Input.GetKey(held.key))
            Release();
    }

    /// <summary>Presses the button with this key. False if there is none in reach, or if the key types into a text field.</summary>
    public static bool TryPress(Key key)
    {
        if (key < Key.Escape && Pointer.selected is TextField)
            return false;
        // The button shown last comes first. Pressing it may change the list.
        for (int i = _buttons.Count - 1; i >= 0; i--)
            if (_buttons[i].key == key && IsInReach(_buttons[i]))
            {
                Press(_buttons[i]);
                return true;
            }
        return false;
    }

    public static bool IsInReach(Button button)
    {
        if (button.transform is not RectTransform rectTransform)
            return false;
        var center = rectTransform.ToWorld(new(rectTransform.rect.center, 0));
        _pointer.position = center.AsVector2();
        return ReferenceEquals(Pointer.Find<IPointerClick>(Pointer.HitTest(_pointer.position, forKeys: true)), button.sceneObject);
    }

    private static void Press(Button button)
    {
        if (held is not null)
            Release();
        held = button;
        Pointer.Send<IPointerDown>(button.sceneObject, _pointer, static (handler, pointer) => handler.OnPointerDown(pointer));
        Pointer.Send<IPointerClick>(button.sceneObject, _pointer, static (handler, pointer) => handler.OnPointerClick(pointer));
    }

    private static void Release()
    {
        var button = held!;
        held = null;
        if (!button.destroyed)
            Pointer.Send<IPointerUp>(button.sceneObject, _pointer, static (handler, pointer) => handler.OnPointerUp(pointer));
    }
}
