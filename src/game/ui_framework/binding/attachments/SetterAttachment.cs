namespace UIDesigner;

/// <summary>
/// Keeps the component beside it in line with a value: at once and with every change, or, when it has an update event,
/// only when that is sent.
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

    /// <summary>The listener also runs at once.</summary>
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

    /// <summary>The entry that the number chooses, or the nearest one. False when there are none.</summary>
    protected bool TryChoose<TItem>(TItem[] items, out TItem chosen)
    {
        chosen = items.Length > 0 ? items[Math.Clamp(_provider.value, 0, items.Length - 1)] : default!;
        return items.Length > 0;
    }

    private protected override void AddInputListener(Action listener) => _provider.AddValueChangedListener(listener, true);

    private protected override void RemoveInputListener(Action listener) => _provider.RemoveValueChangedListener(listener);
}

/// <summary>Shows a variable.</summary>
public abstract class ValueSetterAttachment<T, U> : SetterAttachment<T>
    where T : Component
    where U : VariableReference, new()
{
    /// <summary>The variable that is shown.</summary>
    protected U variable => _value;

    [Authored]
    private U _value = new();

    private protected override void AddInputListener(Action listener) => _value.AddValueChangeListener(listener, true);

    private protected override void RemoveInputListener(Action listener) => _value.RemoveValueChangeListener(listener);
}
