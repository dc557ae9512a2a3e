using System.Numerics;
using System.Runtime.InteropServices;

namespace Utilities.Networking;

/// <summary>
/// The server's pass over all connections, once per frame. It remembers who saw which object in the last one: few of that changes, so
/// a pass only looks at what does.
/// </summary>
public sealed class NetworkWorldSendPass
{
    /// <summary>The connections of this pass. A <see cref="NetworkWorldViewers"/> has a bit for each, in this order.</summary>
    public List<NetworkTransportConnection> connections { get; } = [];

    internal int number { get; private set; }

    private readonly List<NetworkWorldConnectionInfo> _infos = []; // of the connections

    /// <summary>For each group of 64 connections: by object index, which of them saw the object in the last pass.</summary>
    private readonly List<ulong[]> _lastPlaces = [];

    /// <summary>Begins the next pass.</summary>
    internal void Begin(ObjectRecycler<NetworkWorldConnectionInfo> infos)
    {
        number++;
        if (HasSameConnections(infos))
            return;
        foreach (var connection in connections)
            connection.placeInPass = -1;
        connections.Clear();
        _infos.Clear();
        for (var node = infos.firstActiveNode; node != null; node = node.Next)
        {
            node.Value.connection.placeInPass = connections.Count;
            node.Value.shownIds.Clear();
            connections.Add(node.Value.connection);
            _infos.Add(node.Value);
        }
        _lastPlaces.Clear();
        for (var place = 0; place < connections.Count; place += 64)
            _lastPlaces.Add(new ulong[NetworkWorld.maxDynamicObjects]);
    }

    private bool HasSameConnections(ObjectRecycler<NetworkWorldConnectionInfo> infos)
    {
        var place = 0;
        for (var node = infos.firstActiveNode; node != null; node = node.Next, place++)
            if (place == connections.Count || connections[place] != node.Value.connection)
                return false;
        return place == connections.Count;
    }

    /// <summary>Shows an object to its viewers, and hides it from the others.</summary>
    /// <param name="addedIds">Receives the connections that did not see it before.</param>
    internal void Show(int index, NetworkWorldViewers viewers, NetworkWorldAddedIds addedIds)
    {
        var lastPlaces = CollectionsMarshal.AsSpan(_lastPlaces);
        var places = viewers.places;
        for (var word = 0; word < places.Length; word++)
        {
            ref var last = ref lastPlaces[word][index];
            if (last == places[word])
                continue; // the usual case
            for (var changed = last ^ places[word]; changed != 0; changed &= changed - 1)
            {
                var place = word * 64 + BitOperations.TrailingZeroCount(changed);
                if ((places[word] >> place & 1) == 0)
                {
                    _infos[place].shownIds.Remove(index);
                    continue;
                }
                _infos[place].shownIds.Add(index);
                if (!_infos[place].visibility.Contains(index))
                    addedIds.Add(place, index);
            }
            last = places[word];
        }
    }

    /// <summary>The object could not be sent to a connection, so the next pass shows it again.</summary>
    internal void ShowAgain(int index, NetworkTransportConnection connection)
    {
        var place = connection.placeInPass;
        _infos[place].shownIds.Remove(index);
        _lastPlaces[place >> 6][index] &= ~(1ul << place);
    }

    /// <summary>Hides an object from everybody.</summary>
    internal void Hide(int index)
    {
        for (var word = 0; word < _lastPlaces.Count; word++)
        {
            for (var left = _lastPlaces[word][index]; left != 0; left &= left - 1)
                _infos[word * 64 + BitOperations.TrailingZeroCount(left)].shownIds.Remove(index);
            _lastPlaces[word][index] = 0;
        }
    }
}

/// <summary>The objects that each connection did not see before, in the order in which they were shown.</summary>
internal sealed class NetworkWorldAddedIds
{
    private record struct Entry(int index, int next);

    private readonly List<Entry> _entries = [];
    private (int first, int last)[] _ends = []; // of each connection's chain of entries; -1 for none

    public void Clear(int connections)
    {
        _entries.Clear();
        if (_ends.Length < connections)
            _ends = new (int, int)[connections];
        Array.Fill(_ends, (-1, -1));
    }

    public void Add(int place, int index)
    {
        ref var ends = ref _ends[place];
        if (ends.last < 0)
            ends.first = _entries.Count;
        else
            CollectionsMarshal.AsSpan(_entries)[ends.last].next = _entries.Count;
        ends.last = _entries.Count;
        _entries.Add(new(index, next: -1));
    }

    /// <summary>The first entry of a connection, or -1.</summary>
    public int GetFirst(int place) => _ends[place].first;

    public (int index, int next) this[int entry] => (_entries[entry].index, _entries[entry].next);
}
