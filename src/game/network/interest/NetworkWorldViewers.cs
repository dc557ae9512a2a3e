using System.Numerics;
using System.Runtime.InteropServices;

namespace Utilities.Networking;

/// <summary>A bit set of the connections that see an object, for one send pass.</summary>
public sealed class NetworkWorldViewers
{
    /// <summary>All connections in the current send pass.</summary>
    public static List<NetworkTransportConnection> all { get; } = [];

    /// <summary>The number of the current send pass.</summary>
    internal static int pass { get; private set; }

    /// <summary>
    /// For each group of 64 connections: by object index, which of them saw the object in the last pass. Few change, so a pass only
    /// looks at those that do.
    /// </summary>
    private static readonly List<ulong[]> _lastPlaces = [];

    // For each connection in `all`, what it sees by the batched visibilities, and all that it has been told of.
    private static readonly List<NetworkWorldIdSet> _shownIds = [];
    private static readonly List<NetworkWorldIdSet> _knownIds = [];

    private static int _entered; // connections of the current pass so far

    private ulong[] _places = []; // one bit for each connection in `all`

    internal static void BeginPass()
    {
        _entered = 0;
        pass++;
    }

    internal static void AddToPass(NetworkWorldConnectionInfo info)
    {
        if (_entered == all.Count || all[_entered] != info.connection)
        {
            // The others move to other places, so all is found anew.
            Truncate(_entered);
            ForgetLastPass();
            info.shownIds.Clear();
            info.connection.placeInPass = all.Count;
            all.Add(info.connection);
            _shownIds.Add(info.shownIds);
            _knownIds.Add(info.visibility.ids);
        }
        _entered++;
    }

    /// <summary>All connections have been added.</summary>
    internal static void EndEntry()
    {
        if (_entered == all.Count)
            return;
        Truncate(_entered);
        ForgetLastPass();
    }

    private static void Truncate(int count)
    {
        for (var place = count; place < all.Count; place++)
            all[place].placeInPass = -1;
        all.RemoveRange(count, all.Count - count);
        _shownIds.RemoveRange(count, _shownIds.Count - count);
        _knownIds.RemoveRange(count, _knownIds.Count - count);
    }

    /// <summary>From now on, nobody has seen anything.</summary>
    internal static void ForgetLastPass()
    {
        foreach (var places in _lastPlaces)
            Array.Clear(places);
        foreach (var ids in _shownIds)
            ids.Clear();
    }

    public void Add(NetworkTransportConnection connection)
    {
        if (connection.placeInPass >= 0)
            _places[connection.placeInPass >> 6] |= 1ul << connection.placeInPass;
    }

    public void Add(NetworkWorldViewers others)
    {
        for (var word = 0; word < _places.Length; word++)
            _places[word] |= others._places[word];
    }

    public void AddAll()
    {
        for (var word = 0; word < _places.Length; word++)
            _places[word] = ulong.MaxValue >> Math.Max(0, (word + 1) * 64 - all.Count);
    }

    internal void AddIf(int place, bool sees) => _places[place >> 6] |= (sees ? 1ul : 0) << place;

    /// <summary>Empties the set and sizes it for the current send pass.</summary>
    internal void Clear()
    {
        var words = (all.Count + 63) / 64;
        if (_places.Length != words)
            _places = new ulong[words];
        for (var word = 0; word < words; word++)
            _places[word] = 0;
    }

    /// <summary>Shows an object to the connections in this set, and hides it from the others.</summary>
    /// <param name="addedIds">Receives the connections that did not see it before.</param>
    internal void Show(int index, NetworkWorldAddedIds addedIds)
    {
        while (_lastPlaces.Count < _places.Length)
            _lastPlaces.Add(new ulong[NetworkWorld.maxDynamicObjects]);
        var lastPlaces = CollectionsMarshal.AsSpan(_lastPlaces);
        for (var word = 0; word < _places.Length; word++)
        {
            ref var last = ref lastPlaces[word][index];
            if (last == _places[word])
                continue; // the usual case
            for (var changed = last ^ _places[word]; changed != 0; changed &= changed - 1)
            {
                var place = word * 64 + BitOperations.TrailingZeroCount(changed);
                if ((_places[word] >> place & 1) == 0)
                {
                    _shownIds[place].Remove(index);
                    continue;
                }
                _shownIds[place].Add(index);
                if (!_knownIds[place].Contains(index))
                    addedIds.Add(place, index);
            }
            last = _places[word];
        }
    }

    /// <summary>The object could not be sent to a connection, so the next pass shows it again.</summary>
    internal static void ShowAgain(int index, NetworkTransportConnection connection)
    {
        var place = connection.placeInPass;
        _shownIds[place].Remove(index);
        if (place >> 6 < _lastPlaces.Count)
            _lastPlaces[place >> 6][index] &= ~(1ul << place);
    }

    /// <summary>Hides an object from everybody.</summary>
    internal static void Hide(int index)
    {
        for (var word = 0; word < _lastPlaces.Count; word++)
        {
            for (var left = _lastPlaces[word][index]; left != 0; left &= left - 1)
                _shownIds[word * 64 + BitOperations.TrailingZeroCount(left)].Remove(index);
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
