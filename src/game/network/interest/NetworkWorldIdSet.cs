namespace Utilities.Networking;

/// <summary>A set of objects by their index: a bit for each place in the world.</summary>
public sealed class NetworkWorldIdSet
{
    private readonly ulong[] _bits = new ulong[NetworkWorld.maxDynamicObjects / 64 + 1];

    public bool Contains(NetworkWorldId id) => (_bits[id.index >> 6] & 1ul << id.index) != 0;

    public bool ContainsAll(NetworkWorldIdSet others)
    {
        for (var i = 0; i < _bits.Length; i++)
            if ((others._bits[i] & ~_bits[i]) != 0) return false;
        return true;
    }

    /// <summary>False when it was there already.</summary>
    public bool Add(NetworkWorldId id)
    {
        ref var bits = ref _bits[id.index >> 6];
        var before = bits;
        bits |= 1ul << id.index;
        return bits != before;
    }

    public void Remove(NetworkWorldId id) => _bits[id.index >> 6] &= ~(1ul << id.index);
    public void Clear() => Array.Clear(_bits);
}
