using System.Globalization;
using BackendPlatform;

namespace Game;

/// <summary>A player's progress with one tank.</summary>
public sealed class TankUpgradeProgress(Settings.Tank tank)
{
    public Settings.Tank tank { get; } = tank;

    /// <summary>Copies collected towards the next upgrade.</summary>
    public int collectionCount { get; private set; }

    /// <summary>Number of upgrades bought.</summary>
    public int upgradeLevel { get; private set; }
    public bool owned => collectionCount > 0 || upgradeLevel > 0;

    public void ResetUpgradeProgress()
    {
        collectionCount = 0;
        upgradeLevel = 0;
    }

    /// <summary>
    /// Reads the progress from the inventory. For an upgraded tank, one of the item's uses is the tank itself, not a copy.
    /// </summary>
    public void RefreshUpgradeProgress(InventoryItem item)
    {
        var text = item.customData?.GetValueOrDefault("UpgradeLevel");
        upgradeLevel = int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var level) ? level : 0;
        collectionCount = (item.remainingUses ?? 0) - (upgradeLevel > 0 ? 1 : 0);
    }
}
