using System.Numerics;

namespace Utilities.Networking;

/// <summary>A bit set of the connections that see an object, for one send pass.</summary>
public sealed class NetworkWorldViewers
{
    /// <summary>All connections in the current send pass.</summary>
    public static List<NetworkTransportConnection> all { get; } = [];

    /// <summary>The number of the current send pass.</summary>
    internal static int pass { get; private set; }

    private ulong[] _places = []; // one bit for each connection in `all`

    internal static void BeginPass()
    {
        foreach (var connection in all)
            connection.placeInPass = -1;
        all.Clear();
        pass++;
    }

    internal static void AddToPass(NetworkTransportConnection connection)
    {
        connection.placeInPass = all.Count;
        all.Add(connection);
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

    /// <summary>Adds the object to the list of each connection in this set.</summary>
    /// <param name="lists">One list for each connection in the pass.</param>
    internal void AddToLists(NetworkWorldId id, ReadOnlySpan<List<int>> lists)
    {
        for (var word = 0; word < _places.Length; word++)
        for (var left = _places[word]; left != 0; left &= left - 1)
            lists[word * 64 + BitOperations.TrailingZeroCount(left)].Add(id.index);
    }
}
