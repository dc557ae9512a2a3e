namespace UIDesigner;

/// <summary>A named event, by which screens ask the game for something.</summary>
public sealed class Event(string name)
{
    public readonly string name = name;

    /// <summary>Called in the order in which they were added.</summary>
    public Action? listeners;

    public void Send() => Listeners.Notify(listeners);
}

/// <summary>The events that a sheet declares, as in [openStarChest, closeMenu]. When two share a name, the first one wins.</summary>
public sealed class EventList : IAuthoredValue, IAuthoredRecord
{
    [Authored]
    private string[] _names = [];

    private readonly List<Event> _events = [];
    private readonly Dictionary<string, Event> _organizedMessages = [];

    /// <summary>The declared names. References check against them before OnAfterDeserialize creates the events.</summary>
    internal IReadOnlyList<string> names => _names;

    public int count => _events.Count;

    /// <summary>Null when the index is out of range.</summary>
    public Event? this[int index] => (uint)index < (uint)_events.Count ? _events[index] : null;

    /// <summary>Null when there is no event of that name.</summary>
    public Event? this[string? name] => name is null ? null : _organizedMessages.GetValueOrDefault(name);

    public bool Read(SheetValue value, SheetScope scope) => scope.Read(value, out _names!);

    public void Write(SheetWriter writer) => writer.AppendValue(_names, typeof(string[]));

    /// <summary>Hot reload: existing events keep their listeners.</summary>
    public void OnAfterDeserialize()
    {
        var known = _events.ToList();
        _events.Clear();
        _organizedMessages.Clear();
        foreach (var name in _names)
        {
            int old = known.FindIndex(item => item.name == name);
            _events.Add(old >= 0 ? known[old] : new(name));
            if (old >= 0)
                known.RemoveAt(old);
            if (name != "")
                _organizedMessages.TryAdd(name, _events[^1]);
        }
    }
}

public interface IEventListProvider
{
    EventList events { get; }
}

/// <summary>Events that stay within one screen.</summary>
public sealed class EventListComponent : Component, IEventListProvider
{
    [Authored]
    private EventList _events = new();

    public EventList events => _events;
}

/// <summary>Global events, such as MenuEvents. They and their listeners live as long as the program.</summary>
public sealed class EventListAsset : Asset, IEventListProvider
{
    [Authored]
    private EventList _events = new();

    private static EventListCollection? _eventLists;

    public static EventListCollection eventLists => _eventLists is { isCurrent: true } known ? known : _eventLists = new();

    public EventList events => _events;
}

public sealed class EventListCollection() : AssetsByName<EventListAsset>("Duplicate Message Collection: ");
