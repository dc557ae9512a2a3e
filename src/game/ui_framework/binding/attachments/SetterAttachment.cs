namespace UIDesigner;

/// <summary>
/// Updates the component of type T on the same object from a value: at once and after every change, or only when its
/// update event is sent, if it has one.
/// </summary>
public abstract class SetterAttachment<T> : Component
    where T : Component
{
    protected T attachedComponent => _attachedComponent!;

    [Authored]
    private EventReference _updateEvent = new();

    private T? _attachedComponent;
    private Event? _event;

    protected override void OnCreate()
    {
        _attachedComponent = GetComponent<T>();
        if (_attachedComponent is null)
        {
            Log.Warning($"No {typeof(T).Name} Beside {GetType().Name}: {sceneObject.name}");
            enabled = false;
            return;
        }
        _event = _updateEvent.value;
        if (_event is not null)
            _event.listeners += OnValueChanged;
        else
            AddInputListener(OnValueChanged);
    }

    protected override void OnRemove()
    {
        if (_attachedComponent is null)
            return;
        if (_event is not null)
            _event.listeners -= OnValueChanged;
        else
            RemoveInputListener(OnValueChanged);
    }

    protected abstract void OnValueChanged();

    /// <summary>Also calls the listener right away.</summary>
    private protected abstract void AddInputListener(Action listener);
    private protected abstract void RemoveInputListener(Action listener);
}

public abstract class BoolProviderValueSetterAttachment<T> : SetterAttachment<T>
    where T : Component
{
    protected bool value => _provider.value;

    [Authored]
    private BoolProviderReference _provider = new();

    private protected override void AddInputListener(Action listener) => _provider.AddValueChangedListener(listener, true);

    private protected override void RemoveInputListener(Action listener) => _provider.RemoveValueChangedListener(listener);
}

public abstract class IntProviderValueSetterAttachment<T> : SetterAttachment<T>
    where T : Component
{
    [Authored]
    private IntProviderReference _provider = new();

    /// <summary>The entry at the provider's index, which is clamped to the array. False when the array is empty.</summary>
    protected bool TryChoose<TItem>(TItem[] items, out TItem chosen)
    {
        chosen = items.Length > 0 ? items[Math.Clamp(_provider.value, 0, items.Length - 1)] : default!;
        return items.Length > 0;
    }

    private protected override void AddInputListener(Action listener) => _provider.AddValueChangedListener(listener, true);

    private protected override void RemoveInputListener(Action listener) => _provider.RemoveValueChangedListener(listener);
}

/// <summary>Updates the component on the same object from a variable.</summary>
public abstract class ValueSetterAttachment<T, U> : SetterAttachment<T>
    where T : Component
    where U : VariableReference, new()
{
    protected U variable => _value;

    [Authored]
    private U _value = new();

    private protected override void AddInputListener(Action listener) => _value.AddValueChangeListener(listener, true);

    private protected override void RemoveInputListener(Action listener) => _value.RemoveValueChangeListener(listener);
}
