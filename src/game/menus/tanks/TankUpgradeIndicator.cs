using System.Numerics;

namespace Game.UI;

/// <summary>One upgrade of the tank in the popup: bought, the next one, or still a secret.</summary>
public sealed class TankUpgradeIndicator : Component
{
    private const float unlockedScale = 1.2f;
    private const float unlockedDuration = 0.4f;

    public Text upgradeDescription = null!;
    public Image background = null!;
    public Color enabledColor = Color.white;
    public Color disabledColor = Color.white;

    public void UpdateIndicator(Settings.Tank tank, TankUpgradeProgress progress, int upgradeIndex)
    {
        upgradeDescription.text = tank.upgradeProgression?.upgrades.ElementAtOrDefault(upgradeIndex)?.localizedDescription ?? "";
        upgradeDescription.sceneObject.SetActive(progress.upgradeLevel >= upgradeIndex);
        background.color = upgradeIndex < progress.upgradeLevel ? enabledColor : disabledColor;
    }

    /// <summary>The upgrade was just bought.</summary>
    public void OnUnlocked()
    {
        transform.localScale = new(unlockedScale);
        Tweening.ScaleTo(transform, unlockedDuration, Vector3.One, easeFunction: TweenEasing.Quadratic.EaseIn);
    }
}
