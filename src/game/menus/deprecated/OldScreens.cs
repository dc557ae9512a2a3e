using Game.UI;

namespace Game;

/// <summary>Joins the old screens to a running match.</summary>
public sealed class OldScreens : Component
{
    public Deprecated.TeamManagementMenu teamMenu = null!;
    public Deprecated.TankSelectionMenu firstPicker = null!;
    public TankSelectionMenu secondPicker = null!;
    public TankInfoMenu tankInfo = null!;
    public Scoreboard scoreboard = null!;
    public SpawnMenuPlayerList teammates = null!;
    public SpawnMenuTankArea tankArea = null!;

    private SpawnMenu? _spawnMenu;

    private static Game.TankPlayer? player => TankPlayerController.localPlayerController.OrNull()?.player;

    protected override void OnUpdate()
    {
        if (_spawnMenu == null)
            FindSpawnMenu();
        if (player is not { } user)
            return;
        tankArea.UpdateTank(user);
        if (teammates.sceneObject.activeInHierarchy)
            teammates.UpdatePlayers(user, user.team.players);
    }

    /// <summary>The match loads its own screens after this scene.</summary>
    private void FindSpawnMenu()
    {
        var found = new List<SpawnMenu>();
        Scenes.FindAll(found, inactive: true);
        if (found.Count == 0)
            return;
        _spawnMenu = found[0];
        teamMenu.spawnMenu = _spawnMenu;
        firstPicker.spawnMenu = _spawnMenu;
        secondPicker.spawnMenu = _spawnMenu;
    }

    /// <summary>Called by a button: the scoreboard with the players' stars, and the user's team beside it.</summary>
    public void ToggleScores()
    {
        if (player is not { } user)
            return;
        if (scoreboard.sceneObject.activeSelf)
        {
            scoreboard.OnPlayerRemoveTank(user);
            teammates.Hide();
            return;
        }
        scoreboard.OnPlayerAddTank(user);
        teammates.Show();
        var players = Enumerable.Range(0, Game.TankPlayer.playerCount).Select(Game.TankPlayer.GetPlayer);
        scoreboard.Fill([.. players.OrderByDescending(static player => player.stars)]);
    }

    /// <summary>Called by the button of the tank's description.</summary>
    public void UseTank() => Settings.Tank.selectedSettings = tankInfo.settings;
}
