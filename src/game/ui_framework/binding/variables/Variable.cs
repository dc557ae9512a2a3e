namespace UIDesigner;

/// <summary>
/// An observable value with a name, by which the game and its screens share data without referencing each other.
/// Listeners are called synchronously on every change.
/// </summary>
public abstract class Variable
{
    private Listeners _listeners;

    /// <param name="execute">Also calls the listener right away.</param>
    public void AddValueChangeListener(Action? listener, bool execute) => _listeners.Add(listener, execute);

    public void RemoveValueChangeListener(Action? listener) => _listeners.Remove(listener);

    public void OnVariableUpdated() => _listeners.Notify();

    /// <summary>Called when the variable is removed from its list.</summary>
    public virtual void Destroy() { }
}

public abstract class SingleVariable<T> : Variable
{
    private protected T? _value;

    public virtual T? value => _value;
}

public abstract class SettableSingleVariable<T> : SingleVariable<T>
{
    /// <summary>Notifies only if the value differs from the present one.</summary>
    public void SetValue(T? value)
    {
        if (EqualityComparer<T>.Default.Equals(_value, value))
            return;
        _value = value;
        OnVariableUpdated();
    }
}
