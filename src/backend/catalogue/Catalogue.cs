namespace Backend;

/// <summary>
/// What the backend knows of the game's content, copied when it starts and never changed. Tests make a small one by hand.
/// </summary>
public sealed record Catalogue
{
    public required string titleId { get; init; }
    public required string version { get; init; }

    /// <summary>Those that players may have, by name.</summary>
    public required IReadOnlyDictionary<string, CatalogueTank> tanks { get; init; }
    public required IReadOnlyDictionary<string, CatalogueChest> chests { get; init; }
    public required IReadOnlyDictionary<string, CatalogueCapsule> capsules { get; init; }

    /// <summary>What everybody may know: rules of the match, costs and timetables, each as text.</summary>
    public required IReadOnlyDictionary<string, string> titleData { get; init; }

    /// <summary>By the store's id, in the order in which players see the products.</summary>
    public IReadOnlyDictionary<string, IReadOnlyList<CatalogueProduct>> stores { get; init; } =
        new Dictionary<string, IReadOnlyList<CatalogueProduct>>();

    /// <summary>The newest first.</summary>
    public IReadOnlyList<ServiceNews> news { get; init; } = [];

    public int newAccountCoins { get; init; }
    public int newAccountGems { get; init; }

    /// <summary>The experience at which each tier after the first begins.</summary>
    public IReadOnlyList<int> tierCosts { get; init; } = [];
    public IReadOnlyDictionary<TankRarity, IReadOnlyList<UpgradeStep>> upgradeSteps { get; init; } =
        new Dictionary<TankRarity, IReadOnlyList<UpgradeStep>>();

    public FreeChestRules freeChests { get; init; } = new([], 0, 0);
    public StarChestRules starChest { get; init; } = new("", 0, 0);
    public string vipChest { get; init; } = "";
    public string coinChest { get; init; } = "";
    public int coinChestsPerDay { get; init; }
    public IReadOnlyList<string> tutorialChests { get; init; } = [];

    /// <summary>How likely each chest is in a match.</summary>
    public IReadOnlyList<(string chest, int weight)> matchChests { get; init; } = [];

    /// <summary>What the player gets for a copy when no tank of its rarity has been reached.</summary>
    public int coinsForMissingTank { get; init; }

    /// <summary>How many tanks the store offers in a day.</summary>
    public int tankOffers { get; init; }
    public IReadOnlyDictionary<TankRarity, OfferTerms> offerTerms { get; init; } = new Dictionary<TankRarity, OfferTerms>();

    public string tutorialTank { get; init; } = "";

    public int maxPlayers { get; init; } = 64;
    public int maxPreferredPlayers { get; init; } = 52;

    public CatalogueProduct? FindProduct(string name)
    {
        foreach (var products in stores.Values)
        foreach (var product in products)
            if (product.name == name)
                return product;
        return null;
    }
}

/// <param name="upgrades">How many it has at most.</param>
public sealed record CatalogueTank(string name, string displayName, TankTier tier, TankRarity rarity, int upgrades);

/// <summary>The price of one upgrade, and the experience that it brings.</summary>
public sealed record UpgradeStep(int coins, int copies, int experience);

/// <summary>Chests that open one after the other: the refresh interval and the spacing are hours.</summary>
public sealed record FreeChestRules(IReadOnlyList<string> chests, double refreshInterval, double spacing);

public sealed record StarChestRules(string chest, double refreshInterval, int requiredStars);

/// <param name="tiered">Whether players get it for a tier, which then ends its name.</param>
public sealed record CatalogueChest(string name, bool tiered, float hoursToUnlock)
{
    public IntRange coins { get; init; }
    public IntRange gems { get; init; }

    /// <summary>Copies in thousandths.</summary>
    public IReadOnlyList<(TankRarity rarity, int thousandths)> cards { get; init; } = [];

    /// <summary>Copies that are always in it.</summary>
    public IReadOnlyList<(string tank, int copies)> tanks { get; init; } = [];
}

/// <summary>A small reward of matches: coins, or else copies of one tank.</summary>
/// <param name="weight">How likely it is among the capsules of a match.</param>
/// <param name="rarities">How likely a tank of each rarity is.</param>
public sealed record CatalogueCapsule(
    string name,
    int weight,
    int coinPercent,
    IntRange coins,
    IntRange copies,
    IReadOnlyList<(TankRarity rarity, int weight)> rarities
);

/// <summary>What one offer of the tank store brings, and its price in either currency.</summary>
public sealed record OfferTerms(int copies, int coins, int gems);

/// <param name="prices">By <see cref="Currency"/>.</param>
/// <param name="customData">Whole numbers, such as "Amount".</param>
public sealed record CatalogueProduct(
    string name,
    string displayName,
    IReadOnlyDictionary<string, uint> prices,
    IReadOnlyDictionary<string, int> customData
);
