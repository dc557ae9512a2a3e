namespace Game;

public partial class TankPlayerTeam
{
    /// <summary>Shows a team and its members to the members themselves and to those who look at the team in a menu.</summary>
    private sealed class TankPlayerTeamConnectionVisibility : INetworkWorldConnectionVisibilityProvider
    {
        private readonly HashSet<int> _playerConnectionIds = [], _connectionIds = [];

        public bool IsConnectionVisible(NetworkTransportConnection connection) =>
            _playerConnectionIds.Contains(connection.id) || _connectionIds.Contains(connection.id);

        public void AddPlayer(TankPlayer player)
        {
            player.AddVisibilityProvider(this);
            if (player.id.owner is { } connection) _playerConnectionIds.Add(connection.id);
        }

        public void RemovePlayer(TankPlayer player)
        {
            player.RemoveVisibilityProvider(this);
            if (player.id.owner is { } connection) _playerConnectionIds.Remove(connection.id);
        }

        public void AddConnectionListener(NetworkTransportConnection? connection)
        {
            if (connection != null) _connectionIds.Add(connection.id);
        }

        public void RemoveConnectionListener(NetworkTransportConnection? connection)
        {
            if (connection != null) _connectionIds.Remove(connection.id);
        }
    }
}
