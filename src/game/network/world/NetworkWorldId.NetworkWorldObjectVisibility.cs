using System.Numerics;

namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>Interest management: decides on the server which connections see the objects of one kind.</summary>
    public abstract class NetworkWorldObjectVisibility
    {
        protected NetworkWorldObjectVisibility() => _manager?.AddVisibility(this);

        /// <summary>Once per send pass, before <see cref="UpdateConnectionInfo"/> is called for the connections.</summary>
        public virtual void Refresh(NetworkWorldSendPass pass) { }

        /// <summary>Collects all objects that the connection sees now.</summary>
        /// <param name="addedIds">Receives the objects that the connection did not see before.</param>
        /// <param name="visibleIds">Receives the indices of all visible objects.</param>
        public abstract void UpdateConnectionInfo(
            NetworkWorldConnectionInfo connectionInfo,
            FiniteList<NetworkWorldId> addedIds,
            NetworkWorldIdSet visibleIds
        );

        /// <param name="index">The object's index. Usually the connection already has the object, so it is not looked up.</param>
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

        /// <summary>The centre of the grid cell that the connection's player looks at.</summary>
        protected static Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
            _manager!.centerProvider.GetConnectionCenter(connection);

        protected static int GetIdIndex(NetworkWorldId id) => id.index;
    }
}
