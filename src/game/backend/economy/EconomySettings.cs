namespace Game;

/// <summary>
/// Costs, rewards and timetables between matches. The backend reads them when it starts, and decides by them. Others only look up the
/// chests of the tutorial.
/// </summary>
public sealed class EconomySettings : Asset
{
    public int newAccountCoins;
    public int newAccountGems;

    /// <summary>Given to each player once.</summary>
    public Settings.Tank tutorialTank = null!;

    /// <summary>In the order in which players get them. Whoever lacks one still counts as a newcomer.</summary>
    public Drops.Chest[] tutorialChests = [];

    /// <summary>The experience at which each tier after the first begins.</summary>
    public int[] tierCosts = [];
    public Dictionary<TankRarity, UpgradeStepSettings[]> upgrades = [];

    /// <summary>They open one after the other, and begin anew after the refresh time, in hours.</summary>
    public Drops.Chest[] freeChests = [];
    public float freeChestsRefreshTime;
    public float freeChestsSpacing;

    public Drops.Chest starChest = null!;
    public int starChestRefreshTime;
    public int starChestStars;

    public Drops.Chest vipChest = null!;
    public Drops.Chest coinChest = null!;
    public int coinChestsPerDay;

    /// <summary>In place of a copy, when the player has not reached any tank of its rarity.</summary>
    public int coinsForMissingTank;

    /// <summary>How many tanks the store offers each day.</summary>
    public int tankOffers;
    public Dictionary<TankRarity, TankOfferSettings> tankOfferTerms = [];

    private static EconomySettings? _settings;

    static EconomySettings() => Resources.onOpened += static () => _settings = null;

    /// <summary>Null in content without an economy.</summary>
    public static EconomySettings? settings => _settings ??= Resources.Load<EconomySettings>("backend/Economy");
}

public sealed class UpgradeStepSettings
{
    public int coins;
    public int copies;
    public int experience;
}

/// <summary>The price is in coins or in gems.</summary>
public sealed class TankOfferSettings
{
    public int copies;
    public int coins;
    public int gems;
}

/// <summary>A least and a most, both included.</summary>
public struct IntRange(int min, int max)
{
    public int min = min;
    public int max = max;

    public readonly int Roll(RandomGenerator random) => random.Range(min, max + 1);
}
