namespace UIDesigner;

/// <summary>
/// Activates something while a value is true. It is first applied at the end of the object's first frame, so that
/// everything below has run its OnCreate before it is hidden. That routine runs on another object, because an inactive
/// one runs none.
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

/// <summary>Activates its own object while a value is true.</summary>
public sealed class SetActiveAttachment : ActivationAttachment
{
    protected override void Apply(bool shown) => sceneObject.SetActive(shown);
}

/// <summary>Enables the canvas on the same object while a value is true. The components below it keep running.</summary>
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

/// <summary>Makes the control on the same object interactable while a value is true.</summary>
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
