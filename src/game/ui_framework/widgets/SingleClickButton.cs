/*
 * Makes a button usable once and lets a label below it follow that state. A click sets
 * hasBeenClicked, which turns interactable off and raises an event, on which SingleClickButtonText
 * swaps its text. Setting hasBeenClicked to false reverses both.
 */
namespace Game.UI;

/// <summary>A button that can be clicked once, until other code resets hasBeenClicked.</summary>
public class SingleClickButton : Button
{
    public event Action<bool>? onHasBeenClickedChanged;

    public bool hasBeenClicked
    {
        get => _hasBeenClicked;
        set
        {
            // Compares interactable too: if other code has enabled a clicked button again, setting
            // true once more disables it and raises the event.
            if (_hasBeenClicked == value && interactable == !value)
                return;
            _hasBeenClicked = value;
            interactable = !value;
            Events.Raise(onHasBeenClickedChanged, value);
        }
    }

    private bool _hasBeenClicked;

    public override void OnPointerClick(PointerEvent pointer)
    {
        // Read first, so that the click still counts if the base call turns interactable off.
        bool couldBeUsed = interactable;
        base.OnPointerClick(pointer);
        if (couldBeUsed)
            hasBeenClicked = true;
    }
}

/// <summary>A label that changes its text when the button above it in the hierarchy has been clicked.</summary>
public class SingleClickButtonText : Text, ILocalizedObject
{
    public LocalizedString clickedText = new();

    private string _unclickedText = "";
    private SingleClickButton? _button;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Text assigned later is not remembered; a reset brings this one back.
        _unclickedText = text;
        _button = GetComponentInParent<SingleClickButton>();
        if (_button is not null)
            _button.onHasBeenClickedChanged += OnHasBeenClickedChanged;
    }

    protected override void OnRemove()
    {
        if (_button is not null)
            _button.onHasBeenClickedChanged -= OnHasBeenClickedChanged;
        base.OnRemove();
    }

    private void OnHasBeenClickedChanged(bool clicked) => text = clicked ? clickedText.text : _unclickedText;
}
