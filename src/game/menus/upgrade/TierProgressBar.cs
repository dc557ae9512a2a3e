using Game.UI;
using UIDesigner;

namespace Game;

/// <summary>How far the player is on the way to the next tier. In the last tier it is hidden.</summary>
public sealed class TierProgressBar : Component, ILocalizedObject
{
    public ProgressBar progressBar = null!;
    public Text tierNameText = null!;

    /// <summary>A format for the number of the next tier.</summary>
    public LocalizedString progressToTierString = new();

    protected override void OnStart()
    {
        Hub.playerProgress.onRefreshed += Refresh;
        Refresh();
    }

    protected override void OnRemove() => Hub.playerProgress.onRefreshed -= Refresh;

    private void Refresh()
    {
        int experience = Hub.playerProgress.tierXP;
        bool hasNext = Hub.tierCostCollection.GetNextTier(experience, out var next);
        progressBar.sceneObject.SetActive(hasNext);
        if (!hasNext)
            return;
        progressBar.SetProgress(Hub.tierCostCollection.GetCurrentTierPercent(experience));
        tierNameText.text = TextFormat.Apply(progressToTierString, (int)next + 1);
    }
}
