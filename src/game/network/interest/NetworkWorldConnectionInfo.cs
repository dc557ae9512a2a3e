namespace Utilities.Networking;

/// <summary>The server's state for one connection: which objects it sees and which it owns.</summary>
public sealed class NetworkWorldConnectionInfo : RecycleableObject<NetworkWorldConnectionInfo>
{
    public NetworkTransportConnection connection { get; internal set; } = null!;
    public NetworkWorldConnectionVisiblityInfo visibility { get; } = new();
    public HashSet<int> ownedObjectIndices { get; } = [];

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        connection = null!;
        ownedObjectIndices.Clear();
        visibility.Clear();
    }
}

/// <summary>The objects that a connection sees, in the order in which they came into view.</summary>
public sealed class NetworkWorldConnectionVisiblityInfo
{
    private readonly FiniteList<NetworkWorldId> _visibleBehaviourList = new(NetworkWorld.maxDynamicObjects);
    private readonly NetworkWorldIdSet _visibleBehaviourHash = new();

    public int visibleObjects => _visibleBehaviourList.Count;
    public NetworkWorldId this[int index] => _visibleBehaviourList[index];
    internal ReadOnlySpan<NetworkWorldId> ids => _visibleBehaviourList.AsSpan();

    public bool Contains(NetworkWorldId id) => Contains(id.index);

    internal bool Contains(int index) => _visibleBehaviourHash.Contains(index);

    public void Add(NetworkWorldId id)
    {
        _visibleBehaviourList.Add(id);
        _visibleBehaviourHash.Add(id.index);
    }

    public void Remove(NetworkWorldId id)
    {
        _visibleBehaviourList.Remove(id);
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
        foreach (var id in listed)
        {
            if (visibleIds.Contains(id.index))
            {
                listed[kept++] = id;
                continue;
            }
            _visibleBehaviourHash.Remove(id.index);
            removedIds.Add(id);
        }
        _visibleBehaviourList.Truncate(listed.Length - kept);
    }
}
