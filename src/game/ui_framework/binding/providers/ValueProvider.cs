namespace UIDesigner;

/// <summary>
/// Offers one value to the components of a screen, wherever it comes from, and tells them when it changes. One that stands
/// for a variable only says which.
/// </summary>
public abstract class ValueProvider<T> : Component
{
    /// <summary>Sent after every change.</summary>
    [Authored]
    private EventReference? _changedEvent;

    private Listeners _listeners;

    public abstract T? value { get; }

    /// <param name="execute">Calls this one at once.</param>
    public void AddValueChangedListener(Action? listener, bool execute) => _listeners.Add(listener, execute);

    public void RemoveValueChangedListener(Action? listener) => _listeners.Remove(listener);

    /// <summary>The variable that this provider stands for, if it does.</summary>
    internal virtual VariableReference? followed => null;

    /// <summary>What a component writes that follows the variable through this provider.</summary>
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

/// <summary>Offers a record of variables: the context in which references look up their names.</summary>
public abstract class VariableCollectionProvider : ValueProvider<VariableCollection>, IVariableSource
{
    VariableCollection? IVariableSource.declaredVariables => template;

    /// <summary>What the records that it offers are copies of.</summary>
    private protected abstract CustomObject? template { get; }
}
