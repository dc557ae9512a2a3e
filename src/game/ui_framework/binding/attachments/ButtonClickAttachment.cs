namespace UIDesigner;

/// <summary>Reacts to clicks on the button of the same object.</summary>
public abstract class ButtonClickAttachment : Component
{
    private Button? _button;

    protected override void OnCreate()
    {
        _button = GetComponent<Button>();
        if (_button is not null)
            _button.onClicked += OnClick;
    }

    protected override void OnRemove()
    {
        if (_button is not null)
            _button.onClicked -= OnClick;
    }

    public abstract void OnClick();
}

/// <summary>Reacts to clicks only while a condition is true. Without a condition every click counts.</summary>
public abstract class ConditionalButtonClickAttachment : ButtonClickAttachment
{
    [Authored]
    private BoolProviderReference _condition = new();

    /// <summary>Reacts while the condition is false instead.</summary>
    [Authored]
    private bool _inverseCondition;

    public override void OnClick()
    {
        if (!_condition.defined || _condition.value != _inverseCondition)
            OnAllowedClick();
    }

    protected abstract void OnAllowedClick();
}

/// <summary>Sends an event with each click.</summary>
public sealed class ButtonClickEventAttachment : ConditionalButtonClickAttachment
{
    [Authored]
    private EventReference _event = new();

    protected override void OnAllowedClick() => _event.Send();
}

public sealed class BoolSetterButtonClickAttachment : ConditionalButtonClickAttachment
{
    [Authored]
    private BoolProviderReference _target = new();

    [Authored]
    private BoolProviderReference _value = new();

    protected override void OnAllowedClick() => _target.SetValue(_value.value);
}

/// <summary>Writes an int on click. Screens send commands this way: they write an index into a command variable.</summary>
public sealed class IntSetterButtonClickAttachment : ConditionalButtonClickAttachment
{
    [Authored]
    private IntProviderReference _target = new();

    [Authored]
    private IntProviderReference _value = new();

    protected override void OnAllowedClick() => _target.SetValue(_value.value);
}

public sealed class StringSetterButtonClickAttachment : ConditionalButtonClickAttachment
{
    [Authored]
    private string _value = "";

    [Authored]
    private StringVariableReference _target = new();

    protected override void OnAllowedClick() => _target.SetValue(_value);
}

/// <summary>Writes an int when an event is sent.</summary>
public sealed class IntSetterEventAttachment : Component
{
    [Authored]
    private EventReference _event = new();

    [Authored]
    private IntProviderReference _target = new();

    [Authored]
    private IntProviderReference _value = new();

    protected override void OnCreate() => _event.AddListener(OnEvent);

    protected override void OnRemove() => _event.RemoveListener(OnEvent);

    private void OnEvent() => _target.SetValue(_value.value);
}
