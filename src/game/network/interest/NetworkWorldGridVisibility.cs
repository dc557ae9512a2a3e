namespace Utilities.Networking;

/// <summary>Shows objects to the players whose view reaches a cell in which the object stands.</summary>
internal abstract class NetworkWorldGridVisibility(GridVisibilitySettings settings) : NetworkWorldId.NetworkWorldObjectVisibility
{
    protected readonly GridVisibilitySettings settings = settings;

    /// <summary>The objects of a cell, if it has any.</summary>
    protected abstract List<NetworkWorldId>? GetIds(int key);

    /// <summary>Names a cell in dictionaries; the hash of the cell itself is the same for whole columns left of the origin.</summary>
    protected static int GetKey(ShortVector2 gridSpace) => (ushort)gridSpace.x | gridSpace.y << 16;

    public override void UpdateConnectionInfo(NetworkWorldConnectionInfo connectionInfo, FiniteList<NetworkWorldId> addedIds, NetworkWorldIdSet visibleIds)
    {
        var center = GetCenter(connectionInfo.connection);
        for (var x = -settings.updateRange; x <= settings.updateRange; x++)
            for (var y = -settings.updateRange; y <= settings.updateRange; y++)
            {
                if (GetIds(GetKey(center + new ShortVector2((short)x, (short)y))) is not { } ids) continue;
                foreach (var id in ids)
                    if (!id.removed) AddVisibleId(id, connectionInfo, addedIds, visibleIds);
            }
    }

    /// <summary>The cell in which the connection's player looks.</summary>
    protected ShortVector2 GetCenter(NetworkTransportConnection connection) => settings.GetGridSpace(GetPositionForConnection(connection));
}
