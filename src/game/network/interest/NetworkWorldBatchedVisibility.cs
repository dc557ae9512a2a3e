using System.Runtime.InteropServices;

namespace Utilities.Networking;

/// <summary>
/// Interest management in one batch: determines the viewers of every object once per send pass, instead of searching
/// all objects again for each connection.
/// </summary>
public abstract class NetworkWorldBatchedVisibility : NetworkWorldId.NetworkWorldObjectVisibility
{
    private readonly List<List<int>> _seenIndices = []; // the visible object indices, by connection index in the pass

    public sealed override void Refresh()
    {
        while (_seenIndices.Count < NetworkWorldViewers.all.Count)
            _seenIndices.Add([]);
        foreach (var indices in _seenIndices)
            indices.Clear();
        ShowObjects();
    }

    /// <summary>Calls <see cref="Show"/> for each object, in the order in which clients should receive them.</summary>
    protected abstract void ShowObjects();

    protected void Show(NetworkWorldId id, NetworkWorldViewers viewers)
    {
        if (!id.removed)
            viewers.AddToLists(id, CollectionsMarshal.AsSpan(_seenIndices));
    }

    public sealed override void UpdateConnectionInfo(
        NetworkWorldConnectionInfo connectionInfo,
        FiniteList<NetworkWorldId> addedIds,
        NetworkWorldIdSet visibleIds
    )
    {
        foreach (var index in CollectionsMarshal.AsSpan(_seenIndices[connectionInfo.connection.placeInPass]))
            AddVisibleId(index, connectionInfo, addedIds, visibleIds);
    }
}
