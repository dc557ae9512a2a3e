namespace Game.UI;

/// <summary>The copies that a player has of those that a tank's next upgrade needs. Hidden when there is no next one.</summary>
public sealed class TankNextUpgradeProgressBar : ProgressBar
{
    public Text progressText = null!;
    public Color progressTextUpgradeAvailableColor = Color.white;
    public Color progressTextUpgradeNotAvailableColor = Color.white;

    /// <summary>Shown while copies are missing.</summary>
    public SceneObject? progressIndicator;

    /// <summary>Shown when there are enough copies.</summary>
    public SceneObject? upgradeIndicator;

    public void UpdateProgress(TankUpgradeProgress progress)
    {
        var cost = Hub.upgradeCostCollection[progress];
        sceneObject.SetActive(cost != null);
        if (cost == null)
            return;
        bool isAvailable = progress.collectionCount >= cost.tankCount;
        progressText.text = $"{progress.collectionCount}/{cost.tankCount}";
        progressText.color = isAvailable ? progressTextUpgradeAvailableColor : progressTextUpgradeNotAvailableColor;
        SetProgress((float)progress.collectionCount / cost.tankCount);
        progressIndicator.OrNull()?.SetActive(!isAvailable);
        upgradeIndicator.OrNull()?.SetActive(isAvailable);
    }
}
