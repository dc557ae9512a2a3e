/*
 * Shows the name and picture of the player's chosen tank, rewriting them only when the settings
 * differ from the last ones, and leaving them as they are on null.
 */
namespace Game;

/// <summary>Shows the tank with which the player spawns next.</summary>
public sealed class SpawnMenuTankArea : Component
{
    public Text tankName = null!;
    public Image tankIcon = null!;

    private Settings.Tank? _settings;

    public void UpdateTank(TankPlayer player)
    {
        if (player.tankSettings == _settings)
            return;
        _settings = player.tankSettings;
        if (_settings != null)
        {
            tankName.text = _settings.displayName;
            tankIcon.sprite = _settings.tankImage;
        }
    }
}
