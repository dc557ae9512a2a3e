using System.Globalization;
using BackendPlatform;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>A player's progress with one tank.</summary>
public sealed class TankUpgradeProgress(Settings.Tank tank)
{
    private const string upgradeLevelKey = "UpgradeLevel";

    // A test mode that no release has: subscribers and settings of it have no effect.
#pragma warning disable CS0067
    public static event Action? onTestModeChanged;
    public static event Action? onOverrideUpgradeLevelChanged;
#pragma warning restore CS0067

    public static bool testMode
    {
        get => false;
        set => _ = value;
    }

    /// <summary>-1: the tanks keep their own levels.</summary>
    public static int overrideUpgradeLevel
    {
        get => -1;
        set => _ = value;
    }

    public Settings.Tank tank { get; } = tank;

    /// <summary>Copies collected towards the next upgrade.</summary>
    public int collectionCount { get; private set; }

    /// <summary>Number of upgrades bought.</summary>
    public int upgradeLevel { get; private set; }
    public bool owned => collectionCount > 0 || upgradeLevel > 0;

    public bool CanUse() => owned;

    public void ResetUpgradeProgress()
    {
        collectionCount = 0;
        upgradeLevel = 0;
    }

    /// <summary>Reads the progress from the inventory.</summary>
    public void RefreshUpgradeProgress(InventoryItem item)
    {
        var text = item.customData?.GetValueOrDefault(upgradeLevelKey);
        int level = int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out int number) ? number : 0;
        SetProgress(level, item.remainingUses ?? 0);
    }

    public void Upgrade(UpgradeTankResult result)
    {
        if (!result.error)
            SetProgress(result.newUpgradeLevel, result.newTankCount);
    }

    /// <summary>Nothing calls it: tanks that are given come in the amounts of a chest.</summary>
    public void GiveTank() => AddCopies(1);

    public void OnChestOpened(OpenChestResultTank contents) => AddCopies(contents.amount);

    public void OnEngramOpened(OpenEngramsResultTank contents) => AddCopies(contents.amount);

    public void OnTankStoreItemPurchased(PurchaseFromTankStoreResult result) => AddCopies(result.count);

    private void AddCopies(int copies) => collectionCount += copies;

    /// <param name="uses">Of the backend's item. For an upgraded tank, one of them is the tank itself, not a copy.</param>
    private void SetProgress(int level, int uses)
    {
        upgradeLevel = level;
        collectionCount = uses - (level > 0 ? 1 : 0);
    }
}
