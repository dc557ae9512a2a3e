namespace Game.UI;

/// <summary>Opens and closes a map. It also closes when the player's tank comes or goes, or it would cover what begins then.</summary>
public sealed class MapButton : Component
{
    public Map map = null!;

    private readonly LocalPlayerFollower _player = new();

    protected override void OnCreate()
    {
        _player.onTankAdded = _player.onTankRemoved = _ => Hide();
        _player.Begin();
    }

    protected override void OnRemove()
    {
        _player.onTankRemoved = null;
        _player.End();
    }

    /// <summary>Called by the button.</summary>
    public void OnClicked()
    {
        if (map.tweenVisible.visible)
            map.Hide();
        else
            map.Show();
    }

    private void Hide()
    {
        if (map.tweenVisible.visible)
            map.Hide();
    }
}
