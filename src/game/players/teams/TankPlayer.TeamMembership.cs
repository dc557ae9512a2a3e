/*
 * Carries out a player's team changes and menu views on the peer with local authority, and turns
 * them into queued messages on other peers. Each public action tests player.id.localAuthority:
 * without it, the action queues a message and returns at once. With it, the change goes through
 * the static team methods that TankPlayer inherits, and OnTeamChanged then updates the player, the
 * spectators and the client. The On...Requested methods feed client requests into the same
 * actions, but only while the player has no tank.
 */
namespace Game;

public partial class TankPlayer
{
    /// <summary>Makes the list of teams visible to players who have it open.</summary>
    public static INetworkWorldConnectionVisibilityProvider teamListVisibilityProvider { get; } =
        new TankPlayerTeamListVisibilityProvider();

    /// <summary>Joining, leaving and viewing teams.</summary>
    private sealed class TeamMembership(TankPlayer player)
    {
        /// <summary>
        /// Changes only on the peer with authority; elsewhere the start and stop methods just queue
        /// a message, so it stays false there.
        /// </summary>
        public bool viewingTeamList { get; private set; }

        /// <summary>
        /// True without authority means only that the request was queued. With authority, false
        /// means that no team was created, as when 64 teams exist, and the player keeps the former
        /// team.
        /// </summary>
        public bool CreateTeam()
        {
            if (!player.id.localAuthority)
            {
                player._messages.createTeam.QueueMessage();
                return true;
            }
            var team = TankPlayer.CreateTeam(player);
            if (team.isNullReference)
                return false;
            OnTeamChanged(team);
            return true;
        }

        public bool JoinTeam(TankPlayerTeam.TankPlayerTeamReference team)
        {
            // AddToTeam refuses a team that has ended, is full or already has the player. Joining
            // a team of 4 thus returns false before OnTeamChanged, and the former team stays as it
            // was.
            if (!player.id.localAuthority)
            {
                player._messages.joinTeam.QueueMessage().team = team;
                return true;
            }
            if (!AddToTeam(player, team))
                return false;
            OnTeamChanged(team);
            return true;
        }

        public bool LeaveTeam()
        {
            if (player.team.isNullReference)
                return false;
            if (!player.id.localAuthority)
            {
                player._messages.leaveTeam.QueueMessage();
                return true;
            }
            // Succeeds also when player.team no longer resolves to a team, so that a stale
            // reference is still cleared below.
            if (!RemoveFromTeam(player))
                return false;
            OnTeamChanged(default);
            return true;
        }

        // Requests of the owner's client. With a tank they are ignored, or it could join its attacker's team, which cannot damage it.

        public void OnCreateTeamRequested()
        {
            // The result is dropped: success queues setTeam through OnTeamChanged, a refusal
            // queues nothing.
            if (player.tank.isNullReference)
                CreateTeam();
        }

        public void OnJoinTeamRequested(TankPlayerTeam.TankPlayerTeamReference team)
        {
            if (player.tank.isNullReference)
                JoinTeam(team);
        }

        public void OnLeaveTeamRequested()
        {
            if (player.tank.isNullReference)
                LeaveTeam();
        }

        private void OnTeamChanged(TankPlayerTeam.TankPlayerTeamReference team)
        {
            // Taken before SetTeam, while player.team still names the former team. The list is a
            // live view of that team, which the player has already left, so the loop reaches only
            // those who remain; it is empty if there was no team or it has ended.
            var formerTeammates = player.team.players;
            player.SetTeam(team);
            player._spectating.SpectateBestTarget();
            for (var i = 0; i < formerTeammates.Count; i++)
                GetTankPlayerForReference(formerTeammates[i].playerId)?._spectating.OnTeammateLeft(player);
            player._messages.setTeam.QueueMessage().team = team;
        }

        /// <summary>
        /// A flag, not a count: repeated starts are ended by a single stop.
        /// </summary>
        public void StartViewingTeamsList()
        {
            if (player.id.localAuthority)
                viewingTeamList = true;
            else
                player._messages.startViewingTeamsList.QueueMessage();
        }

        public void StopViewingTeamsList()
        {
            if (player.id.localAuthority)
                viewingTeamList = false;
            else
                player._messages.stopViewingTeamsList.QueueMessage();
        }

        public void StartViewingTeam(TankPlayerTeam.TankPlayerTeamReference team)
        {
            if (player.id.localAuthority)
                TankPlayer.StartViewingTeam(player, team);
            else
                player._messages.startViewingTeam.QueueMessage().team = team;
        }

        public void StopViewingTeam(TankPlayerTeam.TankPlayerTeamReference team)
        {
            if (player.id.localAuthority)
                TankPlayer.StopViewingTeam(player, team);
            else
                player._messages.stopViewingTeam.QueueMessage().team = team;
        }
    }

    private sealed class TankPlayerTeamListVisibilityProvider : INetworkWorldConnectionVisibilityProvider
    {
        /// <summary>
        /// A connection without a player does not see the list.
        /// </summary>
        public bool IsConnectionVisible(NetworkTransportConnection connection) =>
            GetTankPlayerForConnection(connection)?._membership.viewingTeamList ?? false;
    }
}
