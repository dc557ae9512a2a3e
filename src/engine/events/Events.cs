namespace Engine;

/// <summary>
/// Calls the listeners of an event: those that were present at the start, each in a guard of its own, so that one
/// which throws does not stop the others. Allocates nothing.
/// </summary>
public static class Events
{
    public static void Raise(Action? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try
            {
                listener();
            }
            catch (Exception exception)
            {
                Report(listener, exception);
            }
    }

    public static void Raise<T>(Action<T>? listeners, T value)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try
            {
                listener(value);
            }
            catch (Exception exception)
            {
                Report(listener, exception);
            }
    }

    public static void Raise<T1, T2>(Action<T1, T2>? listeners, T1 first, T2 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try
            {
                listener(first, second);
            }
            catch (Exception exception)
            {
                Report(listener, exception);
            }
    }

    public static void Raise<T1, T2, T3>(Action<T1, T2, T3>? listeners, T1 first, T2 second, T3 third)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            try
            {
                listener(first, second, third);
            }
            catch (Exception exception)
            {
                Report(listener, exception);
            }
    }

    private static void Report(Delegate listener, Exception exception) =>
        Log.Error($"Listener {listener.Method.DeclaringType?.Name}.{listener.Method.Name} Failed: {exception}");
}
