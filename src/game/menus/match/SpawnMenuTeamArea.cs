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

    /// <summary>Shown while all others are in the player's team, so that there is nobody to fight. Not in the training, which has one team.</summary>
    public SceneObject? oneTeam;

    private TankPlayer? _player;

    public void UpdateTeam(TankPlayer player)
    {
        _player = player;
        UpdateTeam(player, player.team);
        nobodyElse.OrNull()?.SetActive(PlayerCount.players == 1);
        invite.OrNull()?.SetActive(NetworkTransportManager.configuration.hasTicket);
        otherTeams.OrNull()?.SetActive(PlayerCount.players > 1 && player.team.playerCount == 1);
        bool isTraining = Tutorial.Tutorial.instanceTutorialScene is not null;
        oneTeam.OrNull()?.SetActive(!isTraining && PlayerCount.players > 1 && player.team.playerCount == PlayerCount.players);
    }

    /// <summary>Called by the button of <see cref="oneTeam"/>: the player leaves the others for a new team.</summary>
    public void SplitUp() => _player?.CreateTeam();
}
