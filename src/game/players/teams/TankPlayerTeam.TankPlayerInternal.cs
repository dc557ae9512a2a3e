/*
 * Forwards to private methods of TankPlayerTeam, which a nested class may call, through private
 * protected methods that only derived classes in the same assembly can reach.
 */
using BackendPlatform.ServerModels;

namespace Game;

public partial class TankPlayerTeam
{
    /// <summary>Gives <see cref="TankPlayer"/>, and no other class, access to change team members.</summary>
    public abstract class TankPlayerInternal : NetworkWorldConnectionVisibleObject<TankPlayer>
    {
        private protected static TankPlayerTeamReference CreateTeam(TankPlayer player) => CreateTeamForPlayer(player);

        /// <summary>
        /// On success the player is also taken out of the team that player.team still names, so the
        /// caller must update that reference afterwards, not before.
        /// </summary>
        private protected static bool AddToTeam(TankPlayer player, TankPlayerTeamReference team) => AddTankPlayerToTeam(player, team);

        private protected static bool RemoveFromTeam(TankPlayer player) => RemoveTankPlayerFromTeam(player);

        /// <summary>
        /// A null result counts as no friends, so the smallest team with room wins.
        /// </summary>
        private protected static TankPlayerTeamReference GetBestDefaultTeam(GetPlayerFriendsListResult? friendsResult) =>
            GetBestTankPlayerDefaultTeam(friendsResult);

        private protected static void StartViewingTeam(TankPlayer player, TankPlayerTeamReference team) =>
            StartTankPlayerViewingTeam(player, team);

        private protected static void StopViewingTeam(TankPlayer player, TankPlayerTeamReference team) =>
            StopTankPlayerViewingTeam(player, team);
    }
}
