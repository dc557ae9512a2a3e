using System.Numerics;

namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>
    /// Positions travel relative to a centre near the receiver's view, which makes them small. Server and client agree on
    /// that centre through this component; it sits on the network world's object, behind the world.
    /// </summary>
    public abstract class NetworkWorldCenterProviderInternal : Component
    {
        public abstract void WritePosition(BitWriter writer, NetworkTransportConnection connection, Vector2 position);
        public abstract Vector2 ReadPosition(BitReader reader);

        /// <summary>Names the centre that the positions of a message refer to.</summary>
        public abstract void WriteState(BitWriter writer, NetworkTransportConnection connection);
        public abstract void WritePreviousState(BitWriter writer, NetworkTransportConnection connection);

        /// <summary>False when this client no longer, or not yet, knows that centre.</summary>
        public abstract bool ReadAndSetState(BitReader reader);

        /// <summary>The message is read: back to the present centre.</summary>
        public abstract void ClearState();

        public abstract void AddConnection(NetworkTransportConnection connection);
        public abstract void RemoveConnection(NetworkTransportConnection connection);

        /// <summary>True when the centre moved and the client was told.</summary>
        public abstract bool UpdateConnectionCenter(NetworkWorldConnectionInfo connectionInfo);
        public abstract Vector2 GetConnectionCenter(NetworkTransportConnection connection);

        /// <summary>Where the connection's player looks; the middle of the world while nobody can tell.</summary>
        protected static Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
            _manager?.positionProvider?.GetPositionForConnection(connection) ?? Vector2.Zero;
    }
}
