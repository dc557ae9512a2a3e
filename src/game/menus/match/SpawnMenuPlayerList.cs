using Game.UI;

namespace Game;

/// <summary>A column of buttons for the players of a team, without the local player.</summary>
public class SpawnMenuPlayerList : Component
{
    private const int buttonCount = TankPlayerTeam.maxTeamSize - 1;

    public SpawnMenuPlayerButton playerButtonTemplate = null!;

    private SpawnMenuPlayerButton[] _playerButtons = [];

    protected override void OnCreate() => Hide();

    protected override void OnStart()
    {
        _playerButtons = LayoutHelper.LayoutElementsInParentVertical(
            playerButtonTemplate,
            (RectTransform)transform,
            buttonCount,
            useAnchoredPosition: false
        );
        foreach (var button in _playerButtons)
            button.Initialize(this);
    }

    public void Show() => sceneObject.SetActive(true);

    public void Hide() => sceneObject.SetActive(false);

    public void UpdatePlayers(TankPlayer player, TankPlayerTeam.TankPlayerTeamPlayersList players)
    {
        int place = 0;
        foreach (var button in _playerButtons)
        {
            if (players[place] == player)
                place++;
            button.sceneObject.SetActive(place < players.Count);
            if (place < players.Count)
                button.UpdatePlayer(players[place], place, selected: players[place] == player.currentSpectateTarget as TankPlayer);
            place++;
        }
    }

    /// <summary>Does nothing here: a subclass decides what a click does.</summary>
    /// <param name="index">The index of the player in the team.</param>
    public virtual void OnPlayerButtonClicked(int index) { }
}
