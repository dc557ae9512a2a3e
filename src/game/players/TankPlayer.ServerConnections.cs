/*
 * Ties the lifetime of players to that of connections on the server. A new connection with an
 * account first waits for its friends list, which helps to pick the team; otherwise the player is
 * created at once. Creation sets name and user id, finds a team and registers the player last,
 * while removal unregisters the player before destroying it. RemoveGhost runs with the regular
 * update of the players.
 */
using BackendPlatform.Server;
using BackendPlatform.ServerModels;

namespace Game;

public partial class TankPlayer
{
    /// <summary>Creates a player for every connection on the server, and removes it with the connection.</summary>
    private static class ServerConnections
    {
        private const string defaultPlayerName = "Player";
        private const float longestIndecision = 15;

        public static void OnConnectionCreatedServer(NetworkTransportConnection? connection)
        {
            if (connection == null || string.IsNullOrEmpty(connection.userId))
            {
                // Happens within the call, and CreateHostPlayer relies on that: it names player 0
                // right after asking for it.
                CreatePlayerForConnection(connection, friendsResult: null);
                return;
            }
            var world = NetworkWorld.instance;
            BackendServerAPI.GetFriends(
                connection.userId,
                friends =>
                {
                    // The match or the connection may have ended in the meantime.
                    if (world == null || !NetworkTransportManager.instance.serverConnections.Contains(connection))
                        return;
                    CreatePlayerForConnection(connection, friends);
                }
            );
        }

        private static void CreatePlayerForConnection(NetworkTransportConnection? connection, GetPlayerFriendsListResult? friendsResult)
        {
            // The connection then stays out of _connectionSortedPlayers, and its end only logs a
            // warning.
            if (CreateItem(connection) is not { } player)
                return;
            player.name = connection == null ? defaultPlayerName : connection.displayName;
            player.userId = connection?.userId;
            if (connection != null && string.IsNullOrEmpty(connection.userId))
                player.SetName(NameGenerator.GenerateName()); // without accounts all connections have the same name
            if (connection != null)
                _connectionSortedPlayers[connection.id] = player;
            var team = GetBestDefaultTeam(friendsResult);
            if (team.isNullReference)
                player.CreateTeam();
            else
                player.JoinTeam(team);
            // Comes last, so that handlers of onPlayerAdded find the name and user id set. Until
            // then, references to this player resolve to null.
            OnPlayerAdded(player);
        }

        public static void OnConnectionDestroyedServer(NetworkTransportConnection connection, string? error)
        {
            if (_connectionSortedPlayers.Remove(connection.id, out var player))
                RemovePlayer(player);
            else
                Log.Warning("Can't Find Player For Connection: " + connection.id);
        }

        /// <summary>Removes a player who has not chosen a tank in time, to free the slot; at most one per frame.</summary>
        public static void RemoveGhost()
        {
            for (var i = 0; i < playerCount; i++)
            {
                var player = GetPlayer(i);
                // The limit itself still counts as in time: a player created at 100 is kept at 115
                // and removed after it.
                if (player.tankSettings != null || player.id.removed || Time.time - player._creationTime <= longestIndecision)
                    continue;
                // Disconnecting leads to the removal through OnConnectionDestroyedServer. A player
                // without a connection gets no such event and is removed directly.
                if (player.id.owner is { } connection)
                    NetworkTransportManager.instance.Disconnect(connection, "Ghost Tank");
                else
                    RemovePlayer(player);
                return;
            }
        }

        private static void RemovePlayer(TankPlayer player)
        {
            // Done while the object still exists, because it needs the player's index and hands
            // the player to the handlers of onPlayerRemoved.
            OnPlayerRemoved(player);
            DestroyItem(player);
        }
    }
}
