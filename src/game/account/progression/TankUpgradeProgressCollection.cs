/*
 * Keeps one progress entry per tank beside the coin and gem balances, and applies backend results
 * to them. RefreshProgress rebuilds everything from an inventory, while the other mutators each
 * apply a single result, reaching the entries through the indexer. Where copies change,
 * OnCopiesChanged recounts the totals before it raises onRefreshed, so listeners read counts that
 * match the entries. Upgrade costs live outside, so a change of them needs a call to
 * RefreshAvailableUpgrades.
 */
using BackendPlatform;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>What a player has collected: tanks with their upgrades, coins and gems.</summary>
public sealed class TankUpgradeProgressCollection
{
    public event Action? onTankUpgraded;

    /// <summary>Anything here has changed.</summary>
    public event Action? onRefreshed;

    public int coins { get; private set; }
    public int gems { get; private set; }

    /// <summary>Number of tanks with enough copies for their next upgrade, whatever it costs.</summary>
    public int availableUpgrades { get; private set; }
    public int ownedTanks { get; private set; }

    private readonly Dictionary<Settings.Tank, TankUpgradeProgress> _upgradeProgress = [];

    public TankUpgradeProgressCollection()
    {
        foreach (var tank in Settings.Tank.tanks)
            _upgradeProgress[tank] = new(tank);
    }

    /// <summary>
    /// Reading can add: a tank without an entry gets a fresh one, which is stored.
    /// </summary>
    public TankUpgradeProgress this[Settings.Tank tank] =>
        _upgradeProgress.TryGetValue(tank, out var progress) ? progress : _upgradeProgress[tank] = new(tank);

    /// <summary>Replaces everything. Does nothing without items.</summary>
    public void RefreshProgress(List<InventoryItem>? items, IReadOnlyDictionary<string, int>? currencies = null)
    {
        if (items == null)
            return;
        // Tanks missing from the new items would otherwise keep their old progress.
        foreach (var progress in _upgradeProgress.Values)
            progress.ResetUpgradeProgress();
        foreach (var item in items)
            if (Settings.Tank.sortedTanks.TryGetValue(item.itemId, out var tank))
                this[tank].RefreshUpgradeProgress(item);
        // Without currencies, or without this key in them, the balance becomes 0 rather than
        // staying as it was.
        coins = currencies?.GetValueOrDefault(Currency.coins) ?? 0;
        gems = currencies?.GetValueOrDefault(Currency.gems) ?? 0;
        OnCopiesChanged();
    }

    /// <summary>Counts anew, after a change of the tanks or of the costs. Raises no event.</summary>
    public void RefreshAvailableUpgrades()
    {
        availableUpgrades = 0;
        ownedTanks = 0;
        foreach (var tank in Settings.Tank.tanks)
        {
            var progress = this[tank];
            if (progress.owned)
                ownedTanks++;
            // The cost is null when no upgrade is left, so such a tank is not counted. If the next
            // step takes 5 copies, 5 count and 4 do not.
            if (
                SocialUserTankUpgradeProgressCollection.upgradeCostCollection[progress] is { } cost
                && progress.collectionCount >= cost.tankCount
            )
                availableUpgrades++;
        }
    }

    public void OpenChest(OpenChestResultChestContents contents)
    {
        foreach (var found in contents.tanks)
            this[found.tank].OnChestOpened(found);
        // Chests bring amounts to add, whereas an upgrade or a store purchase brings the new
        // balance itself.
        coins += contents.coins;
        gems += contents.gems;
        OnCopiesChanged();
    }

    public void OpenEngrams(OpenEngramsResult result)
    {
        foreach (var engram in result.items ?? [])
        {
            foreach (var found in engram.tanks)
                this[found.tank].OnEngramOpened(found);
            coins += engram.coins;
        }
        OnCopiesChanged();
    }

    public void GiveTanks(List<OpenChestResultTank> tanks)
    {
        foreach (var given in tanks)
            this[given.tank].OnChestOpened(given);
        OnCopiesChanged();
    }

    public void UpgradeTank(UpgradeTankResult result)
    {
        this[result.tank].Upgrade(result);
        coins = result.newCoinCount;
        // Recounted before both events, so handlers of onTankUpgraded already see the new totals.
        RefreshAvailableUpgrades();
        Events.Raise(onTankUpgraded);
        Events.Raise(onRefreshed);
    }

    public void PurchaseTankStoreItem(PurchaseFromTankStoreResult result)
    {
        // Without a tank in the result, only the balances change.
        if (result.tank is { } tank)
            this[tank].OnTankStoreItemPurchased(result);
        coins = result.newCoins;
        gems = result.newGems;
        OnCopiesChanged();
    }

    /// <summary>Ignores a negative balance, which stands for an unknown one.</summary>
    public void UpdateGems(int balance)
    {
        if (balance < 0)
            return;
        // No recount, since the totals do not depend on gems.
        gems = balance;
        Events.Raise(onRefreshed);
    }

    private void OnCopiesChanged()
    {
        RefreshAvailableUpgrades();
        Events.Raise(onRefreshed);
    }
}
