namespace Game.UI;

/// <summary>Opens and closes a map, by a click or with the key M.</summary>
public sealed class MapButton : Component
{
    public Map map = null!;

    public void OnClicked()
    {
        if (map.tweenVisible.visible)
            map.Hide();
        else
            map.Show();
    }

    protected override void OnUpdate()
    {
        if (Input.GetKeyDown(Key.M))
            OnClicked();
    }
}
