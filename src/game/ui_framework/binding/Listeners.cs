namespace UIDesigner;

/// <summary>
/// Who hears of a change: those who listened when it began, in the order in which they came. Whoever listens twice hears it
/// twice, and components that were destroyed meanwhile hear nothing.
/// </summary>
internal struct Listeners
{
    private Action? _all;

    /// <param name="execute">Calls this one at once.</param>
    public void Add(Action? listener, bool execute)
    {
        _all += listener;
        if (execute)
            listener?.Invoke();
    }

    /// <summary>Takes out the last of its registrations.</summary>
    public void Remove(Action? listener) => _all -= listener;

    public readonly void Notify() => Notify(_all);

    public static void Notify(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            if (listener.Target is not Component owner || owner != null)
                Events.Raise(listener);
    }
}
