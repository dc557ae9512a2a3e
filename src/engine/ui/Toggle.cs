namespace Engine;

/// <summary>A checkbox or switch: on or off, changed by a click.</summary>
public class Toggle : Selectable
{
    /// <summary>Visible while it is on.</summary>
    public SceneObject? mark;
    public SceneEvent<bool> onChange = new();

    /// <summary>The same as onChange, for code.</summary>
    public event Action<bool>? onChanged;

    [AuthoredProperty]
    public bool isOn
    {
        get => _isOn;
        set
        {
            if (_isOn == value)
                return;
            _isOn = value;
            ShowMark();
            onChange.Invoke(value);
            Events.Raise(onChanged, value);
        }
    }

    [Authored]
    private bool _isOn;

    public override void OnPointerClick(PointerEvent pointer)
    {
        if (interactable)
            isOn = !isOn;
    }

    protected internal override void OnCreate()
    {
        base.OnCreate();
        ShowMark();
    }

    private void ShowMark() => mark.OrNull()?.SetActive(_isOn);
}
