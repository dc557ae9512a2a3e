using System.Globalization;
using BackendPlatform;

namespace Game;

/// <summary>How far a player has brought one tank.</summary>
public sealed class TankUpgradeProgress(Settings.Tank tank)
{
    public Settings.Tank tank { get; } = tank;

    /// <summary>Copies towards the next upgrade.</summary>
    public int collectionCount { get; private set; }

    /// <summary>Upgrades bought.</summary>
    public int upgradeLevel { get; private set; }
    public bool owned => collectionCount > 0 || upgradeLevel > 0;

    public void ResetUpgradeProgress()
    {
        collectionCount = 0;
        upgradeLevel = 0;
    }

    /// <summary>Once a tank has been upgraded, one of its copies is the tank itself.</summary>
    public void RefreshUpgradeProgress(InventoryItem item)
    {
        var text = item.customData?.GetValueOrDefault("UpgradeLevel");
        upgradeLevel = int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var level) ? level : 0;
        collectionCount = (item.remainingUses ?? 0) - (upgradeLevel > 0 ? 1 : 0);
    }
}
