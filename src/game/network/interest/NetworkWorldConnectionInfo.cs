using Utilities.Recycling;

namespace Utilities.Networking;

/// <summary>What the server knows of one connection: what it sees and what it owns.</summary>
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

/// <summary>The objects that a connection has been told about, in the order in which they came into its view.</summary>
public sealed class NetworkWorldConnectionVisiblityInfo
{
    private readonly FiniteList<NetworkWorldId> _visibleBehaviourList = new(NetworkWorld.maxDynamicObjects);
    private readonly NetworkWorldIdSet _visibleBehaviourHash = new();

    public int visibleObjects => _visibleBehaviourList.Count;
    public NetworkWorldId this[int index] => _visibleBehaviourList[index];

    public bool Contains(NetworkWorldId id) => _visibleBehaviourHash.Contains(id);

    public void Add(NetworkWorldId id)
    {
        _visibleBehaviourList.Add(id);
        _visibleBehaviourHash.Add(id);
    }

    public void Remove(NetworkWorldId id)
    {
        _visibleBehaviourList.Remove(id);
        _visibleBehaviourHash.Remove(id);
    }

    public void Clear()
    {
        _visibleBehaviourList.Clear();
        _visibleBehaviourHash.Clear();
    }

    public void RemoveObjectsNotInSet(NetworkWorldIdSet visibleIds, FiniteList<NetworkWorldId> removedIds)
    {
        if (visibleIds.ContainsAll(_visibleBehaviourHash)) return;  // as mostly
        var removed = 0;
        for (var i = 0; i < _visibleBehaviourList.Count; i++)
        {
            var id = _visibleBehaviourList[i];
            if (visibleIds.Contains(id))
            {
                _visibleBehaviourList[i - removed] = id;
                continue;
            }
            _visibleBehaviourHash.Remove(id);
            removedIds.Add(id);
            removed++;
        }
        _visibleBehaviourList.Truncate(removed);
    }
}
