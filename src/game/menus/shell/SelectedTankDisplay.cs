namespace Game;

/// <summary>Shows the selected tank in the menu.</summary>
public sealed class SelectedTankDisplay : Component
{
    public Text tankName = null!;

    private Avatar.Tank? _avatar;

    protected override void OnCreate()
    {
        Settings.Tank.onSelectedTankChanged += Show;
        Settings.Tank.SelectFirst();
        if (_avatar == null && Settings.Tank.selectedSettings is { } chosen)
            Show(chosen);
    }

    protected override void OnRemove() => Settings.Tank.onSelectedTankChanged -= Show;

    private void Show(Settings.Tank tank)
    {
        SceneObject.Destroy(_avatar.OrNull()?.sceneObject);
        _avatar = SceneObject.Copy(tank.GetWeaponCollection(level: 0, upgradeLevel: 0).avatarTemplate, transform);
        _avatar.Initialize(tank.tankSkin);
        tankName.text = tank.displayName;
    }
}
