using System.Numerics;

namespace Utilities.Networking;

/// <summary>A bit set of object indices.</summary>
public sealed class NetworkWorldIdSet
{
    private readonly ulong[] _bits = new ulong[NetworkWorld.maxDynamicObjects / 64 + 1];

    public bool Contains(int index) => (_bits[index >> 6] & 1ul << index) != 0;

    public bool IsSameAs(NetworkWorldIdSet others) => _bits.AsSpan().SequenceEqual(others._bits);

    public void Add(int index) => _bits[index >> 6] |= 1ul << index;

    public void Remove(int index) => _bits[index >> 6] &= ~(1ul << index);

    public void Clear() => Array.Clear(_bits);

    public void Add(NetworkWorldIdSet others)
    {
        for (var word = 0; word < _bits.Length; word++)
            _bits[word] |= others._bits[word];
    }

    /// <summary>Becomes all of a set that are also in a second or third one, depending on a condition.</summary>
    public void Choose(NetworkWorldIdSet all, NetworkWorldIdSet condition, NetworkWorldIdSet whenTrue, NetworkWorldIdSet whenFalse)
    {
        for (var word = 0; word < _bits.Length; word++)
        {
            var bits = condition._bits[word];
            _bits[word] = all._bits[word] & (bits & whenTrue._bits[word] | ~bits & whenFalse._bits[word]);
        }
    }

    /// <summary>Becomes what is in either set, and returns the number of its indices.</summary>
    public int Unite(NetworkWorldIdSet one, NetworkWorldIdSet other)
    {
        var count = 0;
        for (var word = 0; word < _bits.Length; word++)
        {
            _bits[word] = one._bits[word] | other._bits[word];
            count += BitOperations.PopCount(_bits[word]);
        }
        return count;
    }

    public bool ContainsAll(NetworkWorldIdSet others)
    {
        for (var word = 0; word < _bits.Length; word++)
            if ((others._bits[word] & ~_bits[word]) != 0)
                return false;
        return true;
    }
}
