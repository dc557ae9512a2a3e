using System.Globalization;

namespace Game.UI;

/// <summary>The tank of an entry in a strip of tanks.</summary>
public sealed class TankSelectionIcon : Component
{
    public Settings.Tank settings = null!;
}

/// <summary>The second tank picker: a button for each tank, and a slider for the tank's upgrade level.</summary>
public sealed class TankSelectionMenu : Deprecated.OldMatchScreen
{
    public Slider levelSlider = null!;
    public Text levelText = null!;

    public void Show()
    {
        if (player != null && Settings.Tank.selectedSettings is { } selected)
            levelSlider.value = player.GetUpgradeLevelForTankSettings(selected);
        sceneObject.SetActive(true);
        OnLevelSliderChanged();
    }

    /// <summary>Called by the slider.</summary>
    public void OnLevelSliderChanged() => levelText.text = ((int)levelSlider.value).ToString(CultureInfo.InvariantCulture);

    /// <summary>Called by the button. The server takes the upgrade level from the account, so the slider's changes no tank.</summary>
    public void Close()
    {
        if (player != null)
        {
            player.tankSettings = Settings.Tank.selectedSettings;
            player.SetUpgradeLevel((int)levelSlider.value);
        }
        sceneObject.SetActive(false);
        spawnMenu.OrNull()?.Show();
    }
}

/// <summary>Shows its tank in the <see cref="TankInfoMenu"/>.</summary>
public sealed class TankSelectionButton : Button
{
    public TankInfoMenu menu = null!;
    public Settings.Tank settings = null!;
    public Image tankImage = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        tankImage.sprite = settings.tankImage;
        menu.onSettingsChanged += OnMenuSettingsChanged;
    }

    protected override void OnRemove()
    {
        base.OnRemove();
        menu.onSettingsChanged -= OnMenuSettingsChanged;
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        menu.Show(settings);
    }

    private void OnMenuSettingsChanged(Settings.Tank selectedSettings) => interactable = selectedSettings != settings;
}
