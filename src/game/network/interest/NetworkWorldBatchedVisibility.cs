using System.Runtime.InteropServices;

namespace Utilities.Networking;

/// <summary>
/// Goes through its objects once in a send pass and lists them for those who see them. That is far less work than to
/// search them all for each connection.
/// </summary>
public abstract class NetworkWorldBatchedVisibility : NetworkWorldId.NetworkWorldObjectVisibility
{
    private readonly List<List<int>> _seenIndices = []; // for each place in the pass

    public sealed override void Refresh()
    {
        while (_seenIndices.Count < NetworkWorldViewers.all.Count)
            _seenIndices.Add([]);
        foreach (var indices in _seenIndices)
            indices.Clear();
        ShowObjects();
    }

    /// <summary>Calls <see cref="Show"/> for each object, in the order in which a client is to learn of them.</summary>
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
