namespace UIDesigner;

/// <summary>
/// Shows something while a value holds. The first time is the end of the frame in which it appeared, so that nothing is
/// hidden before it has been made; it runs elsewhere, because a hidden object runs no routines.
/// </summary>
public abstract class ActivationAttachment : Component
{
    [Authored]
    private BoolProviderReference _value = new();

    [Authored]
    private bool _inverse;

    protected override void OnCreate() => _value.AddValueChangedListener(OnValueChanged, false);

    protected override void OnStart() => RoutineHelper.StartRoutineOnInstance(ApplyAtEndOfFrame());

    protected override void OnRemove() => _value.RemoveValueChangedListener(OnValueChanged);

    protected abstract void Apply(bool shown);

    private Steps ApplyAtEndOfFrame()
    {
        yield return Wait.EndOfFrame;
        if (this != null)
            OnValueChanged();
    }

    private void OnValueChanged() => Apply(_value.value != _inverse);
}

/// <summary>Shows and hides its own object.</summary>
public sealed class SetActiveAttachment : ActivationAttachment
{
    protected override void Apply(bool shown) => sceneObject.SetActive(shown);
}

/// <summary>Shows and hides what the canvas beside it draws; the components below go on.</summary>
public sealed class SetCanvasActiveAttachment : ActivationAttachment
{
    private Canvas? _attachedComponent;

    protected override void OnCreate()
    {
        _attachedComponent = GetComponent<Canvas>();
        base.OnCreate();
    }

    protected override void Apply(bool shown)
    {
        if (_attachedComponent is not null)
            _attachedComponent.enabled = shown;
    }
}

/// <summary>Lets the control beside it be used while a value holds.</summary>
public sealed class SetSelectableInteractableAttachment : Component
{
    [Authored]
    private BoolProviderReference _value = new();

    [Authored]
    private bool _inverse;

    private Selectable? _selectable;

    protected override void OnCreate()
    {
        _selectable = GetComponent<Selectable>();
        _value.AddValueChangedListener(OnValueChanged, true);
    }

    protected override void OnRemove() => _value.RemoveValueChangedListener(OnValueChanged);

    private void OnValueChanged()
    {
        if (_selectable is not null)
            _selectable.interactable = _value.value != _inverse;
    }
}
