using System.Numerics;

namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>
    /// Positions are sent relative to a centre near the receiver's view, so that they take few bits. Server and client
    /// agree on that centre through this component. It must follow the <see cref="NetworkWorld"/> on the same object.
    /// </summary>
    public abstract class NetworkWorldCenterProviderInternal : Component
    {
        public abstract void WritePosition(BitWriter writer, NetworkTransportConnection connection, Vector2 position);
        public abstract Vector2 ReadPosition(BitReader reader);

        /// <summary>Writes the id of the centre that the message's positions are relative to.</summary>
        public abstract void WriteState(BitWriter writer, NetworkTransportConnection connection);
        public abstract void WritePreviousState(BitWriter writer, NetworkTransportConnection connection);

        /// <summary>False when this client does not know that centre, because it is too old or too new.</summary>
        public abstract bool ReadAndSetState(BitReader reader);

        /// <summary>Returns to the current centre after a message has been read.</summary>
        public abstract void ClearState();

        public abstract void AddConnection(NetworkTransportConnection connection);
        public abstract void RemoveConnection(NetworkTransportConnection connection);

        /// <summary>Returns true when the centre moved, after telling the client.</summary>
        public abstract bool UpdateConnectionCenter(NetworkWorldConnectionInfo connectionInfo);
        public abstract Vector2 GetConnectionCenter(NetworkTransportConnection connection);

        /// <summary>The position that the connection's player looks at, or the origin while there is no player.</summary>
        protected static Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
            _manager?.positionProvider?.GetPositionForConnection(connection) ?? Vector2.Zero;
    }
}
