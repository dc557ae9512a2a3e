namespace Utilities.Networking;

/// <summary>A bit set of the connections that see an object in one send pass.</summary>
public sealed class NetworkWorldViewers
{
    /// <summary>The pass to which the set belongs.</summary>
    public NetworkWorldSendPass pass { get; private set; } = null!;

    /// <summary>One bit for each connection of the pass.</summary>
    internal ReadOnlySpan<ulong> places => _places;

    private ulong[] _places = [];
    private int _passNumber;

    /// <summary>Empties the set for a pass. Returns false if it already belongs to it.</summary>
    internal bool Begin(NetworkWorldSendPass newPass)
    {
        if (pass == newPass && _passNumber == newPass.number)
            return false;
        pass = newPass;
        _passNumber = newPass.number;
        var words = (pass.connections.Count + 63) / 64;
        if (_places.Length != words)
            _places = new ulong[words];
        else
            Array.Clear(_places);
        return true;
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
            _places[word] = ulong.MaxValue >> Math.Max(0, (word + 1) * 64 - pass.connections.Count);
    }

    internal void AddIf(int place, bool sees) => _places[place >> 6] |= (sees ? 1ul : 0) << place;
}
