namespace UIDesigner;

/// <summary>A signal with a name, by which screens ask the game for something.</summary>
public sealed class Event(string name)
{
    public readonly string name = name;

    /// <summary>Called in the order in which they came.</summary>
    public Action? listeners;

    public void Send() => Listeners.Notify(listeners);
}

/// <summary>The events that a sheet declares, [openStarChest, closeMenu]. Of two with one name a reference finds the first.</summary>
public sealed class EventList : IAuthoredValue, IAuthoredRecord
{
    [Authored]
    private string[] _names = [];

    private readonly List<Event> _events = [];
    private readonly Dictionary<string, Event> _organizedMessages = [];

    /// <summary>As the sheet declares them; the events themselves come a little later.</summary>
    internal IReadOnlyList<string> names => _names;

    public int count => _events.Count;

    /// <summary>None outside of the list.</summary>
    public Event? this[int index] => (uint)index < (uint)_events.Count ? _events[index] : null;

    /// <summary>None when there is no event of that name.</summary>
    public Event? this[string? name] => name is null ? null : _organizedMessages.GetValueOrDefault(name);

    public bool Read(SheetValue value, SheetScope scope) => scope.Read(value, out _names!);

    public void Write(SheetWriter writer) => writer.AppendValue(_names, typeof(string[]));

    /// <summary>Events that are there already keep their listeners when the sheet is saved in play.</summary>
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

/// <summary>Events for the whole game, such as MenuEvents. Their listeners stay as long as the program runs.</summary>
public sealed class EventListAsset : Asset, IEventListProvider
{
    [Authored]
    private EventList _events = new();

    private static EventListCollection? _eventLists;

    public static EventListCollection eventLists => _eventLists is { isCurrent: true } known ? known : _eventLists = new();

    public EventList events => _events;
}

public sealed class EventListCollection() : AssetsByName<EventListAsset>("Duplicate Message Collection: ");
