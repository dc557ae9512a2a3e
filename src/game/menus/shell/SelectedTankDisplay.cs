using Social;

namespace Game;

/// <summary>Shows the selected tank in the menu.</summary>
public sealed class SelectedTankDisplay : Component
{
    public Text tankName = null!;

    private Avatar.Tank? _avatar;

    protected override void OnCreate()
    {
        Settings.Tank.onSelectedTankChanged += Show;
        // Before the login nobody knows what the player owns. After it, a player without a selection has no tank yet.
        var shown = Settings.Tank.selectedSettings ?? (SocialUser.localUser.loggedIn ? null : Settings.Tank.firstTank);
        if (shown != null)
            Show(shown);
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
