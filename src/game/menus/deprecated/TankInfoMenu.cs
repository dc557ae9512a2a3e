/*
 * Fills its texts for the tank passed to Show, then tells listeners, which lets the button of the
 * shown tank disable itself. Hiding keeps the last tank in settings.
 */
namespace Game.UI;

/// <summary>Describes one tank.</summary>
public sealed class TankInfoMenu : Component
{
    /// <summary>The tank that it shows now.</summary>
    public event Action<Settings.Tank>? onSettingsChanged;

    public Text tankName = null!;
    public Text description = null!;
    public Text tankStatsDescription = null!;
    public Text tankAbilityDescription = null!;

    /// <summary>Null until it has shown a tank.</summary>
    public Settings.Tank? settings { get; private set; }

    protected override void OnCreate() => Hide();

    public void Show(Settings.Tank tank)
    {
        sceneObject.SetActive(true);
        settings = tank;
        tankName.text = tank.displayName;
        description.text = tank.localizedDescription;
        // The stats are those of the first level, whereas the ability below follows the player's
        // own upgrade level and leaves its text empty if there is none.
        tankStatsDescription.text = tank.levelProgression.levels[0].stats.description;
        var ability = tank.GetAbility(Hub.progressionCollection[tank].upgradeLevel);
        tankAbilityDescription.text = ability.OrNull()?.localizedDescription ?? "";
        Events.Raise(onSettingsChanged, tank);
    }

    public void Hide() => sceneObject.SetActive(false);
}
