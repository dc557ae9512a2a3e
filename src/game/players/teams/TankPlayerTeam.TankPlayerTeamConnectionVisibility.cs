/*
 * Decides which connections see a team, from two lists: those of its members and those of menu
 * viewers. Being in either list is enough. They are separate so that a member who closes the menu
 * still sees the team, and a viewer who leaves the team keeps the view.
 */
namespace Game;

public partial class TankPlayerTeam
{
    /// <summary>Makes a team and its members visible to the members themselves, and to players who view the team in a menu.</summary>
    private sealed class TankPlayerTeamConnectionVisibility : INetworkWorldConnectionVisibilityProvider
    {
        private readonly List<NetworkTransportConnection> _playerConnections = [];
        private readonly List<NetworkTransportConnection> _connections = [];

        public bool IsConnectionVisible(NetworkTransportConnection connection) =>
            _playerConnections.Contains(connection) || _connections.Contains(connection);

        /// <summary>
        /// Must cover the same connections as IsConnectionVisible. A member who also views the team
        /// is passed twice.
        /// </summary>
        public void AddViewers(NetworkWorldViewers viewers)
        {
            foreach (var connection in _playerConnections)
                viewers.Add(connection);
            foreach (var connection in _connections)
                viewers.Add(connection);
        }

        public void AddPlayer(TankPlayer player)
        {
            // Done even for a player without an owning connection, who is then visible to the team
            // but adds no viewer.
            player.AddVisibilityProvider(this);
            if (player.id.owner is { } connection)
                _playerConnections.Add(connection);
        }

        public void RemovePlayer(TankPlayer player)
        {
            player.RemoveVisibilityProvider(this);
            if (player.id.owner is { } connection)
                _playerConnections.Remove(connection);
        }

        public void AddConnectionListener(NetworkTransportConnection? connection)
        {
            // Remove takes out one entry, so a duplicate from a repeated start would outlast a
            // single stop.
            if (connection != null && !_connections.Contains(connection))
                _connections.Add(connection);
        }

        public void RemoveConnectionListener(NetworkTransportConnection? connection)
        {
            if (connection != null)
                _connections.Remove(connection);
        }
    }
}
