namespace Game.UI;

/// <summary>Opens and closes a map, by a click or with the key M. It also closes with the player's tank, or it would cover the respawn menu.</summary>
public sealed class MapButton : Component
{
    public Map map = null!;

    private readonly LocalPlayerFollower _player = new();

    protected override void OnCreate()
    {
        _player.onTankRemoved = _ => Hide();
        _player.Begin();
    }

    protected override void OnRemove()
    {
        _player.onTankRemoved = null;
        _player.End();
    }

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

    protected override void OnUpdate()
    {
        if (Input.GetKeyDown(Key.M))
            OnClicked();
    }
}
