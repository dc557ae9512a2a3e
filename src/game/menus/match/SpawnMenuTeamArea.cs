namespace Game;

/// <summary>The player's own team in the respawn menu.</summary>
public sealed class SpawnMenuTeamArea : UI.TeamInfo
{
    /// <summary>Shown while nobody else is in the match, which is no news in the training.</summary>
    public SceneObject? nobodyElse;

    public void UpdateTeam(TankPlayer player)
    {
        UpdateTeam(player, player.team);
        nobodyElse.OrNull()?.SetActive(PlayerCount.players == 1 && Tutorial.Tutorial.instanceTutorialScene is null);
    }
}
