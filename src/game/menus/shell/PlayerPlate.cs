using Game.UI;

namespace Game;

/// <summary>The player's plate in the top bar: the chosen tank, the tier, and how far it is to the next one.</summary>
public sealed class PlayerPlate : Component
{
    public Image tankImage = null!;
    public Text tierNumber = null!;
    public ProgressBar tierProgress = null!;

    protected override void OnCreate()
    {
        Hub.playerProgress.onRefreshed += ShowTier;
        Settings.Tank.onSelectedTankChanged += ShowTank;
    }

    protected override void OnStart()
    {
        ShowTier();
        ShowTank(Settings.Tank.selectedSettings);
    }

    protected override void OnRemove()
    {
        Hub.playerProgress.onRefreshed -= ShowTier;
        Settings.Tank.onSelectedTankChanged -= ShowTank;
    }

    private void ShowTier()
    {
        int experience = Hub.playerProgress.tierXP;
        tierNumber.text = ((int)Hub.tierCostCollection.GetCurrentTier(experience) + 1).ToString();
        bool hasNext = Hub.tierCostCollection.GetNextTier(experience, out _);
        tierProgress.SetProgress(hasNext ? Hub.tierCostCollection.GetCurrentTierPercent(experience) : 1);
    }

    private void ShowTank(Settings.Tank? tank)
    {
        tankImage.sprite = tank?.tankImage;
        tankImage.sceneObject.SetActive(tankImage.sprite != null);
    }
}
