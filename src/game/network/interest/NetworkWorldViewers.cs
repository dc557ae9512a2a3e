namespace Utilities.Networking;

/// <summary>Some of the connections that a send pass goes to. Most objects are told to few of very many.</summary>
public sealed class NetworkWorldViewers
{
    /// <summary>Everybody to whom the running send pass goes.</summary>
    public static List<NetworkTransportConnection> all { get; } = [];
    /// <summary>Tells one send pass from all others.</summary>
    internal static int pass { get; private set; }

    private ulong[] _places = new ulong[2];

    internal static void BeginPass()
    {
        foreach (var connection in all) connection.placeInPass = -1;
        all.Clear();
        pass++;
    }

    internal static void AddToPass(NetworkTransportConnection connection)
    {
        connection.placeInPass = all.Count;
        all.Add(connection);
    }

    public bool Contains(NetworkTransportConnection connection) =>
        connection.placeInPass >> 6 is var word and >= 0 && word < _places.Length && (_places[word] & 1ul << connection.placeInPass) != 0;

    public void Add(NetworkTransportConnection connection)
    {
        if (connection.placeInPass >> 6 is not (var word and >= 0)) return;
        if (word >= _places.Length) Array.Resize(ref _places, word + 1);
        _places[word] |= 1ul << connection.placeInPass;
    }

    public void Add(NetworkWorldViewers others)
    {
        if (others._places.Length > _places.Length) Array.Resize(ref _places, others._places.Length);
        for (var word = 0; word < others._places.Length; word++) _places[word] |= others._places[word];
    }

    public void Clear() => Array.Clear(_places);
}
