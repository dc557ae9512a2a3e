namespace UIDesigner;

/// <summary>
/// An observable value for the components of a screen, wherever it comes from. A provider that wraps a variable names
/// it in "followed".
/// </summary>
public abstract class ValueProvider<T> : Component
{
    /// <summary>Sent after every change.</summary>
    [Authored]
    private EventReference? _changedEvent;

    private Listeners _listeners;

    public abstract T? value { get; }

    /// <param name="execute">Also calls the listener right away.</param>
    public void AddValueChangedListener(Action? listener, bool execute) => _listeners.Add(listener, execute);

    public void RemoveValueChangedListener(Action? listener) => _listeners.Remove(listener);

    /// <summary>The variable that this provider wraps, or null.</summary>
    internal virtual VariableReference? followed => null;

    /// <summary>Serializes the wrapped variable, for a component that names it instead of this provider.</summary>
    internal virtual void WriteFollowed(SheetWriter writer) => followed?.Write(writer);

    protected override void OnCreate() => followed?.AddValueChangeListener(OnValueChanged, execute: true);

    protected override void OnRemove() => followed?.RemoveValueChangeListener(OnValueChanged);

    protected virtual void OnValueChanged()
    {
        _listeners.Notify();
        _changedEvent?.Send();
    }
}

public abstract class SettableValueProvider<T> : ValueProvider<T>
{
    public abstract void SetValue(T? value);
}

public abstract class BoolProvider : SettableValueProvider<bool>;

public abstract class IntProvider : SettableValueProvider<int>;

public abstract class FloatProvider : SettableValueProvider<float>;

/// <summary>Provides a record of variables, in which references look up their names.</summary>
public abstract class VariableCollectionProvider : ValueProvider<VariableCollection>, IVariableSource
{
    VariableCollection? IVariableSource.declaredVariables => template;

    /// <summary>The template that the provided records are copies of.</summary>
    private protected abstract CustomObject? template { get; }
}
