namespace Engine;

/// <summary>Notes of what happens in the game, for those who tune it. Whoever collects them listens here; mostly nobody does.</summary>
public static class Analytics
{
    /// <summary>The event's name and, if it has any, its values by their names.</summary>
    public static event Action<string, IReadOnlyDictionary<string, object>?>? onEvent;

    /// <summary>What was collected so far is to be sent now.</summary>
    public static event Action? onFlush;

    public static void Send(string name, IReadOnlyDictionary<string, object>? values = null) => Events.Raise(onEvent, name, values);

    public static void Flush() => Events.Raise(onFlush);
}
