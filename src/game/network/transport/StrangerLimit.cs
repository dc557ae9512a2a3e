using System.Net;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// Limits how many peers without a ticket a server lets in. Each costs memory until some seconds after its end, when the library forgets it. The
/// fewer places are free, the smaller is the share of them that one network may take. So a flood, even from a hundred networks, leaves some for
/// players from others.
/// </summary>
internal sealed class StrangerLimit(NetManager netManager)
{
    private const int places = 1024;
    private const double largestShare = 0.25;

    private readonly List<(NetPeer peer, IPNetwork network)> _strangers = [];
    private readonly Dictionary<IPNetwork, int> _counts = [];

    public bool HasPlaceFor(IPAddress address)
    {
        int free = places - _strangers.Count;
        double share = largestShare * free / places;
        return _counts.GetValueOrDefault(address.GetNetwork()) < share * free;
    }

    public void Add(NetPeer stranger)
    {
        var network = stranger.Address.GetNetwork();
        _strangers.Add((stranger, network));
        _counts[network] = _counts.GetValueOrDefault(network) + 1;
    }

    /// <summary>Its ticket is valid.</summary>
    public void Remove(NetPeer stranger)
    {
        int index = _strangers.FindIndex(known => ReferenceEquals(known.peer, stranger));
        if (index >= 0) // else the library has just forgotten it
            RemoveAt(index);
    }

    /// <summary>Once per frame: removes those whom the library has forgotten.</summary>
    public void Update()
    {
        for (int i = _strangers.Count - 1; i >= 0; i--)
            if (!ReferenceEquals(netManager.GetPeerById(_strangers[i].peer.Id), _strangers[i].peer))
                RemoveAt(i);
    }

    private void RemoveAt(int index)
    {
        var network = _strangers[index].network;
        _strangers.RemoveAt(index);
        if (--_counts[network] == 0)
            _counts.Remove(network);
    }
}
