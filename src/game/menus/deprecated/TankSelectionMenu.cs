using Game.UI;

namespace Game.Deprecated;

/// <summary>The first tank picker: a strip of tanks to scroll, of which the player takes the one in the middle.</summary>
public sealed class TankSelectionMenu : Component
{
    /// <summary>Follows. Belongs to the match, so it is set there.</summary>
    [NonSerialized]
    public SpawnMenu? spawnMenu;

    public TextField nameField = null!;

    /// <summary>Its children have a <see cref="TankSelectionIcon"/>.</summary>
    public ScrollRectSnap tankScrollRect = null!;

    private readonly LocalPlayerFollower _follower = new();

    protected override void OnCreate()
    {
        _follower.Begin();
        sceneObject.SetActive(false);
    }

    protected override void OnRemove() => _follower.End();

    public void Show()
    {
        if (_follower.controller is not { player: var player })
            return;
        nameField.text = player.name ?? "";
        sceneObject.SetActive(true);
    }

    /// <summary>Called by the button.</summary>
    public void OnPlayButtonClicked()
    {
        if (tankScrollRect.GetNearestTransformToCenter()?.GetComponent<TankSelectionIcon>() is not { } icon)
            return;
        SelectTankSettings(icon.settings);
        spawnMenu.OrNull()?.Show();
    }

    public void SelectTankSettings(Settings.Tank settings)
    {
        sceneObject.SetActive(false);
        if (_follower.controller is { player: var player })
            player.tankSettings = settings;
    }
}
