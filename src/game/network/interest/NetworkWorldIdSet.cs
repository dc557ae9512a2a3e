using System.Numerics;
using System.Runtime.InteropServices;

namespace Utilities.Networking;

/// <summary>A bit set of object indices. Vectorized, because a send pass combines hundreds of them.</summary>
public sealed class NetworkWorldIdSet
{
    private readonly ulong[] _bits = new ulong[(NetworkWorld.maxDynamicObjects + 511) / 512 * 8]; // fills whole vectors

    private Span<Vector<ulong>> vectors => MemoryMarshal.Cast<ulong, Vector<ulong>>(_bits.AsSpan());

    public bool Contains(int index) => (_bits[index >> 6] & 1ul << index) != 0;

    /// <summary>1 for an index in the set, else 0.</summary>
    public int Count(int index) => (int)(_bits[index >> 6] >> index & 1);

    public bool IsSameAs(NetworkWorldIdSet others) => _bits.AsSpan().SequenceEqual(others._bits);

    public void Add(int index) => _bits[index >> 6] |= 1ul << index;

    public void Remove(int index) => _bits[index >> 6] &= ~(1ul << index);

    public void Clear() => Array.Clear(_bits);

    public void CopyFrom(NetworkWorldIdSet others) => others._bits.CopyTo(_bits, 0);

    public void Add(NetworkWorldIdSet others)
    {
        Span<Vector<ulong>> own = vectors,
            added = others.vectors;
        for (var i = 0; i < own.Length; i++)
            own[i] |= added[i];
    }

    /// <summary>Becomes all of a set that are also in a second or third one, depending on a condition.</summary>
    public void Choose(NetworkWorldIdSet all, NetworkWorldIdSet condition, NetworkWorldIdSet whenTrue, NetworkWorldIdSet whenFalse)
    {
        Span<Vector<ulong>> own = vectors,
            offered = all.vectors,
            conditions = condition.vectors,
            first = whenTrue.vectors,
            second = whenFalse.vectors;
        for (var i = 0; i < own.Length; i++)
            own[i] = offered[i] & Vector.ConditionalSelect(conditions[i], first[i], second[i]);
    }

    /// <summary>Becomes what is in either set.</summary>
    public void Unite(NetworkWorldIdSet one, NetworkWorldIdSet other)
    {
        Span<Vector<ulong>> own = vectors,
            first = one.vectors,
            second = other.vectors;
        for (var i = 0; i < own.Length; i++)
            own[i] = first[i] | second[i];
    }

    public bool ContainsAll(NetworkWorldIdSet others)
    {
        Span<Vector<ulong>> own = vectors,
            wanted = others.vectors;
        var missing = Vector<ulong>.Zero;
        for (var i = 0; i < own.Length; i++)
            missing |= Vector.AndNot(wanted[i], own[i]);
        return missing == Vector<ulong>.Zero;
    }
}
