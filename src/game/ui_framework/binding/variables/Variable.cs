namespace UIDesigner;

/// <summary>
/// A value with a name that the game and its screens share without knowing each other. It tells its listeners of every
/// change, within the call that makes it.
/// </summary>
public abstract class Variable
{
    private Listeners _listeners;

    /// <param name="execute">Calls this one at once.</param>
    public void AddValueChangeListener(Action? listener, bool execute) => _listeners.Add(listener, execute);

    public void RemoveValueChangeListener(Action? listener) => _listeners.Remove(listener);

    public void OnVariableUpdated() => _listeners.Notify();

    /// <summary>It leaves its list.</summary>
    public virtual void Destroy() { }
}

public abstract class SingleVariable<T> : Variable
{
    private protected T? _value;

    public virtual T? value => _value;
}

public abstract class SettableSingleVariable<T> : SingleVariable<T>
{
    /// <summary>The value it has already changes nothing, and nobody hears of it.</summary>
    public void SetValue(T? value)
    {
        if (EqualityComparer<T>.Default.Equals(_value, value))
            return;
        _value = value;
        OnVariableUpdated();
    }
}
