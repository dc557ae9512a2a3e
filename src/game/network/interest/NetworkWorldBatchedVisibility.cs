namespace Utilities.Networking;

/// <summary>
/// Interest management in one batch: determines the viewers of every object once per send pass, instead of searching
/// all objects again for each connection.
/// </summary>
public abstract class NetworkWorldBatchedVisibility : NetworkWorldId.NetworkWorldObjectVisibility
{
    private readonly NetworkWorldAddedIds _addedIds = new();

    public sealed override void Refresh(NetworkWorldSendPass pass)
    {
        _addedIds.Clear(pass.connections.Count);
        ShowObjects(pass);
    }

    /// <summary>Shows each object, in the order in which clients should receive them.</summary>
    protected abstract void ShowObjects(NetworkWorldSendPass pass);

    protected void Show(NetworkWorldId id, NetworkWorldViewers viewers)
    {
        if (!id.removed)
            viewers.pass.Show(id.index, viewers, _addedIds);
    }

    public sealed override void UpdateConnectionInfo(
        NetworkWorldConnectionInfo connectionInfo,
        FiniteList<NetworkWorldId> addedIds,
        NetworkWorldIdSet visibleIds
    )
    {
        for (var entry = _addedIds.GetFirst(connectionInfo.connection.placeInPass); entry >= 0; )
        {
            (var index, entry) = _addedIds[entry];
            AddVisibleId(index, connectionInfo, addedIds, visibleIds);
        }
    }
}
