namespace Game;

/// <summary>The player's own team in the respawn menu.</summary>
public sealed class SpawnMenuTeamArea : UI.TeamInfo
{
    public void UpdateTeam(TankPlayer player) => UpdateTeam(player, player.team);
}
