namespace Game;

/// <summary>The player's own team in the respawn menu, and how to get company.</summary>
public sealed class SpawnMenuTeamArea : UI.TeamInfo
{
    /// <summary>Shown while nobody else is in the match.</summary>
    public SceneObject? nobodyElse;

    /// <summary>The part of it that invites friends, who can only follow to a server.</summary>
    public SceneObject? invite;

    /// <summary>Shown while all others are in other teams.</summary>
    public SceneObject? otherTeams;

    public void UpdateTeam(TankPlayer player)
    {
        UpdateTeam(player, player.team);
        nobodyElse.OrNull()?.SetActive(PlayerCount.players == 1);
        invite.OrNull()?.SetActive(NetworkTransportManager.configuration.hasTicket);
        otherTeams.OrNull()?.SetActive(PlayerCount.players > 1 && player.team.playerCount == 1);
    }
}
