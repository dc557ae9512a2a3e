/*
 * Resolves a list and a name to one Event on first use and keeps the outcome, null included, for
 * later calls. Reading a sheet stores only the list and the name; Initialize does the lookup when
 * value is first read. Send, AddListener and RemoveListener go through value, so they do nothing
 * when no event was found.
 */
namespace UIDesigner;

/// <summary>A component's reference to an event, which sheets write as MenuEvents.openStarChest. An empty reference does nothing.</summary>
public sealed class EventReference : IAuthoredValue
{
    [Authored]
    private IEventListProvider? _list;

    [Authored]
    private string _name = "";

    private Event? _value;
    /// <summary>
    /// Separate from _value because null is a valid outcome: a failed lookup is not repeated.
    /// </summary>
    private bool _initialized;

    public Event? value
    {
        get
        {
            if (!_initialized)
                Initialize();
            return _value;
        }
    }

    public void Send() => value?.Send();

    public void AddListener(Action? listener)
    {
        if (value is { } found)
            found.listeners += listener;
    }

    public void RemoveListener(Action? listener)
    {
        if (value is { } found)
            found.listeners -= listener;
    }

    public bool Read(SheetValue value, SheetScope scope)
    {
        // Splits at the last dot, so A.B.c gives list A.B and name c. A dot at index 0 leaves no
        // list name and is rejected.
        int dot = value.text.LastIndexOf('.');
        if (dot <= 0 || value.kind is not (ValueKind.Word or ValueKind.Text))
        {
            scope.Error(value, "an event expected, as in MenuEvents.openStarChest");
            return false;
        }
        var listName = value.text[..dot];
        var name = value.text[(dot + 1)..];
        _name = name;
        if ((_list = scope.Find<IEventListProvider>(value, listName)) is not { } list)
            return false;
        // Deferred because the list may be read after this reference, and its names would still be
        // empty.
        scope.AfterReading(() =>
        {
            var names = list.events.names;
            if (!names.Contains(name))
                scope.Error(value, $"{listName} has no event '{name}'{NearestName.Suggest(name, names)}");
        });
        return true;
    }

    public void Write(SheetWriter writer)
    {
        if (_list is EngineObject list && list != null && writer.GetLink(list, list.GetType()) is { } link)
            writer.AppendName(link + "." + _name);
        else
            writer.Append("none");
    }

    private void Initialize()
    {
        _initialized = true;
        _value = _list.IsGone() ? null : _list!.events[_name];
    }
}
