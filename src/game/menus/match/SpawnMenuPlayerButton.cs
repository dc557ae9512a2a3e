using Game.UI;

namespace Game;

/// <summary>A player in a list, who can be looked at while there is a tank to see.</summary>
public sealed class SpawnMenuPlayerButton : Button
{
    private UI.TankPlayer _player = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _player = GetComponent<UI.TankPlayer>()!;
    }

    public void UpdatePlayer(TankPlayer.TankPlayerReference player, bool selected)
    {
        interactable = player.canBeSpectated && !selected;
        _player.UpdatePlayer(player, localPlayer: false);
    }
}
