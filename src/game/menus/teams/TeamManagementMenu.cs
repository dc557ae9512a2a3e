namespace Game.UI;

/// <summary>The team menu of a match, in which players change teams. It opens by itself for a player without a team.</summary>
public sealed class TeamManagementMenu : Component
{
    public TeamSelectionList teamSelectionList = null!;

    /// <summary>Follows when this menu is closed.</summary>
    public SpawnMenu spawnMenu = null!;

    /// <summary>The player's own team, if the menu shows it apart from the list.</summary>
    public TeamInfo? playerTeamInfo;

    private readonly LocalPlayerFollower _follower = new();

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        _follower.onControllerAdded = OnControllerAdded;
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    private void OnControllerAdded(TankPlayerController controller)
    {
        if (controller.player.team.isNullReference)
            Show();
    }

    public void Show()
    {
        sceneObject.SetActive(true);
        teamSelectionList.Show();
    }

    /// <summary>Called by the button that closes the menu.</summary>
    public void Hide()
    {
        teamSelectionList.Hide();
        spawnMenu.Show();
        sceneObject.SetActive(false);
    }

    protected override void OnUpdate()
    {
        if (_follower.controller is { player: var player })
            playerTeamInfo.OrNull()?.UpdateTeam(player, player.team);
    }
}
