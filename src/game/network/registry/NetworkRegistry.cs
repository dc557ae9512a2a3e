namespace Utilities.Networking;

/// <summary>
/// A cache of values that each connection already has: an unchanged value takes one bit. Both sides remember the last
/// value for each id, so it may only be used in reliable, ordered messages.
/// </summary>
public abstract class NetworkRegistry<T>(int maxId)
{
    private readonly record struct Change(T?[] values, int valueId, T? value);

    private readonly Dictionary<int, T?[]> _registeredConnectionValues = [];
    private readonly T?[] _registeredValues = new T?[maxId];
    private readonly List<Change> _changes = []; // with the previous values, to undo them

    protected abstract bool CheckValueChanged(T? storedValue, T? newValue);
    protected abstract void WriteValue(BitWriter writer, T? value);
    protected abstract T ReadValue(BitReader reader);

    public void AddConnection(NetworkTransportConnection connection) => _registeredConnectionValues.TryAdd(connection.id, new T?[maxId]);

    public void RemoveConnection(NetworkTransportConnection connection) => _registeredConnectionValues.Remove(connection.id);

    public void WriteValue(BitWriter writer, NetworkTransportConnection connection, int valueId, T? value)
    {
        if (!_registeredConnectionValues.TryGetValue(connection.id, out var values))
            _registeredConnectionValues[connection.id] = values = new T?[maxId];
        var changed = CheckValueChanged(values[valueId], value);
        writer.Write(changed);
        if (!changed)
            return;
        _changes.Add(new(values, valueId, values[valueId]));
        values[valueId] = value;
        WriteValue(writer, value);
    }

    public T? ReadValue(BitReader reader, int valueId)
    {
        if (reader.ReadBool())
            _registeredValues[valueId] = ReadValue(reader);
        return _registeredValues[valueId];
    }

    internal int changes => _changes.Count;

    /// <summary>Undoes the latest changes, because they will not be sent.</summary>
    internal void TakeBack(int changes)
    {
        for (var i = _changes.Count - 1; i >= changes; i--)
            _changes[i].values[_changes[i].valueId] = _changes[i].value;
        _changes.RemoveRange(changes, _changes.Count - changes);
    }

    internal void KeepChanges() => _changes.Clear();
}

/// <summary>Strings. Null and the empty string are different values.</summary>
public sealed class NetworkStringRegistry(int maxId) : NetworkRegistry<string>(maxId)
{
    protected override bool CheckValueChanged(string? storedValue, string? newValue) => storedValue != newValue;

    protected override void WriteValue(BitWriter writer, string? value) => writer.Write(value, unicode: true);

    protected override string ReadValue(BitReader reader) => reader.ReadString(unicode: true);
}

public sealed class NetworkLongRegistry(int maxId) : NetworkRegistry<long>(maxId)
{
    protected override bool CheckValueChanged(long storedValue, long newValue) => storedValue != newValue;

    protected override void WriteValue(BitWriter writer, long value) => writer.Write(value);

    protected override long ReadValue(BitReader reader) => reader.ReadLong();
}
