using System.Numerics;

namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Decides on the server who sees the objects of one kind.</summary>
    public abstract class NetworkWorldObjectVisibility
    {
        protected NetworkWorldObjectVisibility() => _manager?.AddVisibility(this);

        /// <summary>Once in a send pass, before the first connection is asked for.</summary>
        public virtual void Refresh() { }

        /// <summary>Goes through all objects that the connection sees now.</summary>
        /// <param name="addedIds">Takes those that it did not see before.</param>
        /// <param name="visibleIds">Takes all of them.</param>
        public abstract void UpdateConnectionInfo(
            NetworkWorldConnectionInfo connectionInfo,
            FiniteList<NetworkWorldId> addedIds,
            NetworkWorldIdSet visibleIds
        );

        /// <param name="index">Of the object, which mostly is known to the connection and need not be looked at.</param>
        protected static void AddVisibleId(
            int index,
            NetworkWorldConnectionInfo connectionInfo,
            FiniteList<NetworkWorldId> addedIds,
            NetworkWorldIdSet visibleIds
        )
        {
            visibleIds.Add(index);
            if (connectionInfo.visibility.Contains(index))
                return;
            var id = GetIdWithIndex(index)!;
            connectionInfo.visibility.Add(id);
            addedIds.Add(id);
        }

        /// <summary>The centre of the cell in which the connection looks.</summary>
        protected static Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
            _manager!.centerProvider.GetConnectionCenter(connection);

        protected static int GetIdIndex(NetworkWorldId id) => id.index;
    }
}
