using UIDesigner;

namespace Game.UI;

/// <summary>A stat of a tank: as it is, with the next upgrade, and with all upgrades.</summary>
public sealed class TankStatProgressBar : Component
{
    /// <summary>The value of an empty bar.</summary>
    public float minValue = 4.2f;

    /// <summary>The value of a full bar.</summary>
    public float maxValue = 5.6f;
    public Text statText = null!;
    public ProgressBar progressBar = null!;
    public ProgressBar upgradedProgressBar = null!;
    public ProgressBar fullyUpgradedProgressBar = null!;

    public void UpdateStat(float stat, float upgradedStat, float fullyUpgradedStat)
    {
        progressBar.SetProgress(GetShare(stat));
        upgradedProgressBar.SetProgress(GetShare(upgradedStat));
        fullyUpgradedProgressBar.SetProgress(GetShare(fullyUpgradedStat));
        statText.text = stat.ToString("0.##", TextFormat.culture);
    }

    private float GetShare(float value) => maxValue > minValue ? Math.Clamp((value - minValue) / (maxValue - minValue), 0, 1) : 0;
}
