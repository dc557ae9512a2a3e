using BackendPlatform;

namespace Game;

/// <summary>The tanks that a player owns, with the progress of each.</summary>
public sealed class TankUpgradeProgressCollection
{
    private readonly Dictionary<Settings.Tank, TankUpgradeProgress> _upgradeProgress = [];

    public TankUpgradeProgressCollection()
    {
        foreach (var tank in Settings.Tank.tanks)
            _upgradeProgress[tank] = new(tank);
    }

    public TankUpgradeProgress this[Settings.Tank tank] => _upgradeProgress[tank];

    public void RefreshProgress(List<InventoryItem>? items)
    {
        if (items == null)
            return;
        foreach (var progress in _upgradeProgress.Values)
            progress.ResetUpgradeProgress();
        foreach (var item in items)
            if (Settings.Tank.sortedTanks.TryGetValue(item.itemId, out var tank))
                _upgradeProgress[tank].RefreshUpgradeProgress(item);
    }
}
