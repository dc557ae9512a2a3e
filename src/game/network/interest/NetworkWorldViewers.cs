using System.Numerics;

namespace Utilities.Networking;

/// <summary>Some of the connections that a send pass goes to. Most objects are told to few of very many.</summary>
public sealed class NetworkWorldViewers
{
    /// <summary>Everybody to whom the running send pass goes.</summary>
    public static List<NetworkTransportConnection> all { get; } = [];

    /// <summary>Tells one send pass from all others.</summary>
    internal static int pass { get; private set; }

    private ulong[] _places = []; // a bit for each place in the list of all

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

    /// <summary>Nobody so far, with room for everybody in the running pass.</summary>
    internal void Clear()
    {
        var words = (all.Count + 63) / 64;
        if (_places.Length != words)
            _places = new ulong[words];
        for (var word = 0; word < words; word++)
            _places[word] = 0;
    }

    /// <summary>Puts the object on the list of each of them.</summary>
    /// <param name="lists">One for each place in the pass.</param>
    internal void AddToLists(NetworkWorldId id, ReadOnlySpan<List<int>> lists)
    {
        for (var word = 0; word < _places.Length; word++)
        for (var left = _places[word]; left != 0; left &= left - 1)
            lists[word * 64 + BitOperations.TrailingZeroCount(left)].Add(id.index);
    }
}
