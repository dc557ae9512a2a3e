namespace Engine;

/// <summary>Analytics events. The game logs them here; whoever collects them subscribes.</summary>
public static class Analytics
{
    /// <summary>The event's name and its parameters, if any.</summary>
    public static event Action<string, IReadOnlyDictionary<string, object>?>? onEvent;

    /// <summary>Collected events should be sent now.</summary>
    public static event Action? onFlush;

    public static void Send(string name, IReadOnlyDictionary<string, object>? values = null) => Events.Raise(onEvent, name, values);

    public static void Flush() => Events.Raise(onFlush);
}
