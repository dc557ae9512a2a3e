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

    // For each connection in `all`, what it sees in this pass and what it has seen until now. Read thousands of times in a pass.
    private static readonly List<NetworkWorldIdSet> _visibleIds = [];
    private static readonly List<NetworkWorldIdSet> _knownIds = [];

    private ulong[] _places = []; // one bit for each connection in `all`

    internal static void BeginPass()
    {
        foreach (var connection in all)
            connection.placeInPass = -1;
        all.Clear();
        _visibleIds.Clear();
        _knownIds.Clear();
        pass++;
    }

    internal static void AddToPass(NetworkWorldConnectionInfo info)
    {
        info.connection.placeInPass = all.Count;
        all.Add(info.connection);
        _visibleIds.Add(info.visibleIds);
        _knownIds.Add(info.visibility.ids);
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

    /// <summary>Shows some objects to each connection in this set.</summary>
    /// <param name="newIndices">For each connection in the pass: receives what it did not see before.</param>
    internal void Show(ReadOnlySpan<ushort> indices, ReadOnlySpan<List<int>> newIndices)
    {
        ReadOnlySpan<NetworkWorldIdSet> visibleIds = CollectionsMarshal.AsSpan(_visibleIds),
            knownIds = CollectionsMarshal.AsSpan(_knownIds);
        for (var word = 0; word < _places.Length; word++)
        for (var left = _places[word]; left != 0; left &= left - 1)
        {
            var place = word * 64 + BitOperations.TrailingZeroCount(left);
            foreach (var index in indices)
            {
                visibleIds[place].Add(index);
                if (!knownIds[place].Contains(index))
                    newIndices[place].Add(index);
            }
        }
    }
}
