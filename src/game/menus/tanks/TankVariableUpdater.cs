using UIDesigner;

namespace Game;

/// <summary>Sets the TankVariables that screens show, and carries out their commands to use or upgrade a tank.</summary>
public static class TankVariableUpdater
{
    /// <summary>The index while no tank is used, and of a command while there is none.</summary>
    public const int noTank = -1;

    /// <summary>An upgrade that a screen asked for has succeeded. Its index stays set until the screen resets it.</summary>
    public static event Action? onTankUpgraded;

    private static GlobalVariableCollection? _tankVariableCollection;
    private static IntVariable? _usedTankIndex;
    private static IntVariable? _upgradingTankIndex;
    private static TankComponents.Stats _stats = null!;

    private static readonly Action<Settings.Tank, CustomObject> _initializeTank = InitializeTank;
    private static readonly Action<TankTierCollection, CustomObject> _initializeTier = InitializeTier;
    private static readonly Action<TankTierCollection, CustomObject> _initializeTierLocked = InitializeTierLocked;
    private static readonly Action<Settings.Tank, CustomObject> _initializeTierTank = InitializeTierTank;
    private static readonly Action<bool> _onTankUpgraded = OnTankUpgraded;

    /// <summary>The lists are filled when the hub first refreshes, after the login.</summary>
    public static void Initialize()
    {
        if (_tankVariableCollection != null)
            return;
        _tankVariableCollection = GlobalVariableCollection.variableCollections[nameof(TankVariables)];
        _stats = new();
        Hub.progressionCollection.onRefreshed += Refresh;
        Hub.playerProgress.onRefreshed += RefreshTiersLocked;
        Settings.Tank.onSelectedTankChanged += OnSelectedTankChanged;

        _usedTankIndex = _tankVariableCollection?.intVariables[TankVariables.usedTankIndex];
        if (Settings.Tank.selectedSettings is { } selected)
            _usedTankIndex?.SetValue(selected.enabledIndex);
        _usedTankIndex?.AddValueChangeListener(OnUsedTankVariableChanged, execute: false);
        _upgradingTankIndex = _tankVariableCollection?.intVariables[TankVariables.upgradingTankIndex];
        _upgradingTankIndex?.AddValueChangeListener(OnUpgradingTankIndexVariableChanged, execute: true);
    }

    // The lists.

    private static void Refresh()
    {
        _tankVariableCollection?.UpdateList(TankVariables.tanks, Settings.Tank.enabledTanks, _initializeTank);
        _tankVariableCollection?.UpdateList(TankVariables.tankTiers, Settings.Tank.tiers, _initializeTier);
    }

    private static void RefreshTiersLocked() =>
        _tankVariableCollection?.UpdateList(TankVariables.tankTiers, Settings.Tank.tiers, _initializeTierLocked);

    private static void InitializeTank(Settings.Tank tank, CustomObject record)
    {
        var progress = Hub.progressionCollection[tank];
        var cost = Hub.upgradeCostCollection[progress];
        InitializeTankShared(tank, record, progress, cost);

        tank.SetStats(_stats, level: 0, progress.upgradeLevel);
        record.Set(TankRecord.speedStat, _stats.maxVelocity);
        record.Set(TankRecord.healthStat, (float)_stats.maxHealth);
        tank.SetStats(_stats, level: 0, progress.upgradeLevel + 1);
        record.Set(TankRecord.upgradedSpeedStat, _stats.maxVelocity);
        tank.SetStats(_stats, level: 0, upgradeLevel: int.MaxValue);
        record.Set(TankRecord.fullyUpgradedSpeedStat, _stats.maxVelocity);

        var ability = tank.GetAbility(progress.upgradeLevel).OrNull();
        record.Set(TankRecord.abilityIcon, ability?.icon);
        record.Set(TankRecord.name, tank.displayName);
        record.Set(TankRecord.description, tank.localizedDescription);
        record.Set(TankRecord.abilityDescription, ability?.localizedDescription);
        record.UpdateList(TankRecord.upgradeNames, tank.upgradeProgression?.upgradeNames ?? []);
        if (cost != null)
            record.Set(TankRecord.upgradeCost, cost.coins);
    }

    private static void InitializeTankShared(Settings.Tank tank, CustomObject record, TankUpgradeProgress progress, UpgradeCost? cost)
    {
        record.Set(TankRecord.icon, tank.tankImage);
        record.Set(TankRecord.upgradeLevel, progress.upgradeLevel);
        record.Set(TankRecord.rarity, (int)tank.rarity);
        record.Set(TankRecord.ownedTanks, progress.collectionCount);
        if (cost != null)
            record.Set(TankRecord.requiredTanks, cost.tankCount);
    }

    private static void InitializeTier(TankTierCollection tier, CustomObject record)
    {
        record.Set(TankTierRecord.index, (int)tier.tier + 1);
        record.UpdateList(TankTierRecord.tanks, tier.tankList, _initializeTierTank);
        record.Set(TankTierRecord.tanksLocked, !tier.tankList.Any(static tank => Hub.progressionCollection[tank].owned));
    }

    private static void InitializeTierLocked(TankTierCollection tier, CustomObject record) =>
        record.Set(TankTierRecord.locked, Hub.tierCostCollection.GetCurrentTier(Hub.playerProgress.tierXP) < tier.tier);

    private static void InitializeTierTank(Settings.Tank tank, CustomObject record)
    {
        var progress = Hub.progressionCollection[tank];
        InitializeTankShared(tank, record, progress, Hub.upgradeCostCollection[progress]);
        record.Set(TierTankRecord.unlocked, progress.owned);
        record.Set(TierTankRecord.tankIndex, tank.enabledIndex);
    }

    // The tank in use.

    private static void OnSelectedTankChanged(Settings.Tank? tank) => _usedTankIndex?.SetValue(tank?.enabledIndex ?? noTank);

    private static void OnUsedTankVariableChanged()
    {
        if (GetTank(_usedTankIndex!.value) is { } tank)
            Settings.Tank.selectedSettings = tank;
    }

    // Upgrades.

    private static void OnUpgradingTankIndexVariableChanged()
    {
        if (GetTank(_upgradingTankIndex!.value) is not { } tank)
            return;
        if (!Hub.UpgradeTank(Hub.progressionCollection[tank], _onTankUpgraded))
            OnTankUpgraded(success: false);
    }

    private static void OnTankUpgraded(bool success)
    {
        if (success)
            Events.Raise(onTankUpgraded);
        else
            _upgradingTankIndex!.SetValue(noTank);
    }

    private static Settings.Tank? GetTank(int index) =>
        index >= 0 && index < Settings.Tank.enabledTanks.Count ? Settings.Tank.enabledTanks[index] : null;
}
