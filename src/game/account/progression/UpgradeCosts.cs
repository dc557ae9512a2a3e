using BackendPlatform.Client;

namespace Game;

/// <summary>What one upgrade of a tank costs.</summary>
/// <param name="tankCount">Copies of the tank, which are used up.</param>
public sealed record UpgradeCost(int coins, int tankCount);

/// <summary>What upgrades cost, by the tank's rarity. Empty before a login.</summary>
public sealed class UpgradeCostCollection
{
    private readonly Dictionary<TankRarity, List<UpgradeCost>> _costs = [];

    /// <summary>The cost of the tank's next upgrade; null when there is none.</summary>
    public UpgradeCost? this[TankUpgradeProgress progress] =>
        _costs.TryGetValue(progress.tank.rarity, out var costs) && progress.upgradeLevel >= 0 && progress.upgradeLevel < costs.Count
            ? costs[progress.upgradeLevel]
            : null;

    /// <summary>Whether the tank has upgrades left that the player's copies do not pay for. Any further copy would be of no use.</summary>
    public bool NeedsCopies(TankUpgradeProgress progress)
    {
        if (!_costs.TryGetValue(progress.tank.rarity, out var costs))
            return true;
        int copies = 0;
        for (int i = progress.upgradeLevel; i < costs.Count; i++)
            copies += costs[i].tankCount;
        return progress.collectionCount < copies;
    }

    public void UpdateCosts(IReadOnlyDictionary<string, string> titleData)
    {
        _costs.Clear();
        var text = titleData.GetValueOrDefault("UpgradeCosts");
        if (BackendClientAPI.DeserializeObject<Dictionary<string, List<Dictionary<string, int>>>>(text) is not { } steps)
            return;
        foreach (var rarity in Enum.GetValues<TankRarity>())
            if (steps.TryGetValue(rarity.ToString(), out var stepsOfRarity))
                _costs[rarity] = ReadCosts(stepsOfRarity);
    }

    /// <summary>Leaves out steps that lack a price.</summary>
    private static List<UpgradeCost> ReadCosts(List<Dictionary<string, int>> steps)
    {
        var costs = new List<UpgradeCost>();
        foreach (var step in steps)
            if (step.TryGetValue("Coins", out int coins) && step.TryGetValue("TankCount", out int tankCount))
                costs.Add(new(coins, tankCount));
        return costs;
    }
}
