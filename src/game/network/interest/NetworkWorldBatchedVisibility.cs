using System.Runtime.InteropServices;

namespace Utilities.Networking;

/// <summary>
/// Interest management in one batch: determines the viewers of every object once per send pass, instead of searching
/// all objects again for each connection.
/// </summary>
public abstract class NetworkWorldBatchedVisibility : NetworkWorldId.NetworkWorldObjectVisibility
{
    private readonly List<List<int>> _newIndices = []; // what each connection in the pass did not see before

    public sealed override void Refresh()
    {
        while (_newIndices.Count < NetworkWorldViewers.all.Count)
            _newIndices.Add([]);
        foreach (var indices in _newIndices)
            indices.Clear();
        ShowObjects();
    }

    /// <summary>Shows each object, in the order in which clients should receive them.</summary>
    protected abstract void ShowObjects();

    protected void Show(NetworkWorldId id, NetworkWorldViewers viewers)
    {
        if (!id.removed)
            Show([(ushort)id.index], viewers);
    }

    /// <param name="indices">Of objects that are not removed.</param>
    protected void Show(ReadOnlySpan<ushort> indices, NetworkWorldViewers viewers) =>
        viewers.Show(indices, CollectionsMarshal.AsSpan(_newIndices));

    public sealed override void UpdateConnectionInfo(
        NetworkWorldConnectionInfo connectionInfo,
        FiniteList<NetworkWorldId> addedIds,
        NetworkWorldIdSet visibleIds
    )
    {
        foreach (var index in _newIndices[connectionInfo.connection.placeInPass])
            AddVisibleId(index, connectionInfo, addedIds, visibleIds);
    }
}
