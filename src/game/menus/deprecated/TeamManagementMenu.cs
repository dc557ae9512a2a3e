using Team = Game.TankPlayerTeam.TankPlayerTeamReference;

namespace Game.Deprecated;

/// <summary>The older team menu: a list of all teams, and one of them with its members. It opens by itself for a player without a team.</summary>
public sealed class TeamManagementMenu : OldMatchScreen
{
    public TeamSelectionList teamSelectionList = null!;
    public UI.TeamInfoMenu teamInfoMenu = null!;

    /// <summary>Follows for a player who has not chosen a tank, and the spawn menu for others.</summary>
    public UI.TankSelectionMenu tankSelectionMenu = null!;

    public SceneObject playButton = null!;
    public SceneObject addTeamButton = null!;

    protected override void OnCreate()
    {
        follower.onControllerAdded = OnControllerAdded;
        follower.onControllerRemoved = OnControllerRemoved;
        TankPlayerTeam.onTeamsListChanged += OnTeamsListChanged;
        teamSelectionList.onSelectedTeamChanged += OnSelectedTeamChanged;
        base.OnCreate();
    }

    protected override void OnRemove()
    {
        TankPlayerTeam.onTeamsListChanged -= OnTeamsListChanged;
        teamSelectionList.onSelectedTeamChanged -= OnSelectedTeamChanged;
        base.OnRemove();
    }

    private void OnControllerAdded(TankPlayerController controller)
    {
        controller.player.onTeamChanged += OnPlayerTeamChanged;
        if (controller.player.team.isNullReference)
            Show();
    }

    private void OnControllerRemoved(TankPlayerController controller) => controller.player.onTeamChanged -= OnPlayerTeamChanged;

    public void Show()
    {
        if (player is not { } viewer)
            return;
        viewer.StartViewingTeamsList();
        sceneObject.SetActive(true);
        playButton.SetActive(!viewer.team.isNullReference);
        if (viewer.team.isNullReference)
            teamSelectionList.Refresh(selectedTeamChanged: false);
        else
            StartRoutine(SelectPlayerTeam(viewer));
        OnTeamsListChanged();
    }

    /// <summary>Called by the play button.</summary>
    public void Hide()
    {
        if (player is not { } viewer)
            return;
        viewer.StopViewingTeamsList();
        teamSelectionList.ClearSelectedTeam();
        if (viewer.tankSettings == null)
            tankSelectionMenu.Show();
        else
            spawnMenu.OrNull()?.Show();
        sceneObject.SetActive(false);
    }

    /// <summary>Called by the button that adds a team.</summary>
    public void CreateTeam() => player?.CreateTeam();

    private void OnTeamsListChanged() => addTeamButton.SetActive(TankPlayerTeam.teamsListCount < TankPlayerTeam.maxTeams);

    private void OnPlayerTeamChanged()
    {
        teamInfoMenu.Refresh();
        playButton.SetActive(!player!.team.isNullReference);
        StartRoutine(SelectPlayerTeam(player));
    }

    private void OnSelectedTeamChanged(Team team) => teamInfoMenu.SetTeam(team);

    /// <summary>A client learns of its new team before the team is in the list.</summary>
    private Steps SelectPlayerTeam(TankPlayer viewer)
    {
        var team = viewer.team;
        if (team.isNullReference)
            yield break;
        while (!teamSelectionList.TeamIsInList(team) && viewer.team == team)
            yield return Wait.Frame;
        teamSelectionList.selectedTeam = viewer.team;
    }
}
