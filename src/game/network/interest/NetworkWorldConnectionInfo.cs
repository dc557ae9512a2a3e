namespace Utilities.Networking;

/// <summary>The server's state for one connection: which objects it sees and which it owns.</summary>
public sealed class NetworkWorldConnectionInfo : RecycleableObject<NetworkWorldConnectionInfo>
{
    public NetworkTransportConnection connection { get; internal set; } = null!;
    public NetworkWorldConnectionVisiblityInfo visibility { get; } = new();
    public HashSet<int> ownedObjectIndices { get; } = [];

    /// <summary>The same as a bit set, for the send pass.</summary>
    internal NetworkWorldIdSet ownedIds { get; } = new();

    /// <summary>What the connection sees by the batched visibilities, kept from pass to pass.</summary>
    internal NetworkWorldIdSet shownIds { get; } = new();

    /// <summary>All that the connection sees in the current send pass.</summary>
    internal NetworkWorldIdSet visibleIds { get; } = new();

    internal void AddOwnedObject(int index)
    {
        ownedObjectIndices.Add(index);
        ownedIds.Add(index);
    }

    internal void RemoveOwnedObject(int index)
    {
        ownedObjectIndices.Remove(index);
        ownedIds.Remove(index);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        connection = null!;
        ownedObjectIndices.Clear();
        ownedIds.Clear();
        shownIds.Clear();
        visibility.Clear();
    }
}

/// <summary>The objects that a connection sees, in the order in which they came into view.</summary>
public sealed class NetworkWorldConnectionVisiblityInfo
{
    private readonly FiniteList<NetworkWorldId> _visibleBehaviourList = new(NetworkWorld.maxDynamicObjects);
    private readonly ushort[] _indices = new ushort[NetworkWorld.maxDynamicObjects]; // of the list, as reading each object would be slow
    private readonly NetworkWorldIdSet _visibleBehaviourHash = new();

    internal NetworkWorldIdSet ids => _visibleBehaviourHash;

    public int visibleObjects => _visibleBehaviourList.Count;
    public NetworkWorldId this[int index] => _visibleBehaviourList[index];
    internal ReadOnlySpan<ushort> indices => _indices.AsSpan(0, visibleObjects);

    public bool Contains(NetworkWorldId id) => Contains(id.index);

    internal bool Contains(int index) => _visibleBehaviourHash.Contains(index);

    internal bool ContainsAll(NetworkWorldIdSet ids) => _visibleBehaviourHash.ContainsAll(ids);

    public void Add(NetworkWorldId id)
    {
        _indices[visibleObjects] = (ushort)id.index;
        _visibleBehaviourList.Add(id);
        _visibleBehaviourHash.Add(id.index);
    }

    public void Remove(NetworkWorldId id)
    {
        var place = _visibleBehaviourList.IndexOf(id);
        if (place < 0)
            return;
        _indices.AsSpan((place + 1)..visibleObjects).CopyTo(_indices.AsSpan(place));
        _visibleBehaviourList.RemoveAt(place);
        _visibleBehaviourHash.Remove(id.index);
    }

    public void Clear()
    {
        _visibleBehaviourList.Clear();
        _visibleBehaviourHash.Clear();
    }

    public void RemoveObjectsNotInSet(NetworkWorldIdSet visibleIds, FiniteList<NetworkWorldId> removedIds)
    {
        if (visibleIds.IsSameAs(_visibleBehaviourHash))
            return; // the usual case
        var listed = _visibleBehaviourList.AsSpan();
        var kept = 0;
        for (var place = 0; place < listed.Length; place++)
        {
            var index = _indices[place];
            if (visibleIds.Contains(index))
            {
                if (kept < place)
                    (_indices[kept], listed[kept]) = (index, listed[place]);
                kept++;
                continue;
            }
            _visibleBehaviourHash.Remove(index);
            removedIds.Add(listed[place]);
        }
        _visibleBehaviourList.Truncate(listed.Length - kept);
    }
}
