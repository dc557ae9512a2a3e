using Game.UI;

namespace Game.Deprecated;

/// <summary>The first tank picker: a strip of tanks to scroll, of which the player takes the one in the middle.</summary>
public sealed class TankSelectionMenu : OldMatchScreen
{
    public TextField nameField = null!;

    /// <summary>Its children have a <see cref="TankSelectionIcon"/>.</summary>
    public ScrollRectSnap tankScrollRect = null!;

    public void Show()
    {
        if (player == null)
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
        if (player != null)
            player.tankSettings = settings;
    }
}
