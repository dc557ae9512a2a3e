namespace Game;

/// <summary>The button of a player in a list. It is interactable while the player can be spectated.</summary>
public sealed class SpawnMenuPlayerButton : Button
{
    private UI.TankPlayer _player = null!;
    private SpawnMenuPlayerList? _list;
    private int _index; // of the player, in the team

    protected override void OnCreate()
    {
        base.OnCreate();
        _player = GetComponent<UI.TankPlayer>()!;
    }

    public void Initialize(SpawnMenuPlayerList list) => _list = list;

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        if (interactable)
            _list.OrNull()?.OnPlayerButtonClicked(_index);
    }

    public void UpdatePlayer(TankPlayer.TankPlayerReference player, int index, bool selected)
    {
        _index = index;
        interactable = player.canBeSpectated && !selected;
        _player.UpdatePlayer(player, localPlayer: false);
    }
}
