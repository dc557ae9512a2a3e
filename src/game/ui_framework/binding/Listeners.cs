namespace UIDesigner;

/// <summary>
/// The listeners of an observable value, called in the order in which they were added. They may add and remove
/// listeners: a notification calls those that were there when it began. Listeners of destroyed components are skipped.
/// </summary>
internal struct Listeners
{
    private Action? _all;

    /// <param name="execute">Also calls the listener right away.</param>
    public void Add(Action? listener, bool execute)
    {
        _all += listener;
        if (execute)
            listener?.Invoke();
    }

    /// <summary>Removes only the latest of several registrations.</summary>
    public void Remove(Action? listener) => _all -= listener;

    public readonly void Notify() => Notify(_all);

    public static void Notify(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            if (listener.Target is not Component owner || owner != null)
                Events.Raise(listener);
    }
}
