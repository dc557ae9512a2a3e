using Backend;
using Game;

namespace Tests;

/// <summary>A few tanks, chests and products with round numbers, for tests of the backend.</summary>
public static class SmallCatalogue
{
    public const string commonTank = "Tank_Common";
    public const string uncommonTank = "Tank_Uncommon";
    public const string secondTierTank = "Tank_SecondTier";
    public const int coins = 1000;
    public const int gems = 50;

    private static readonly UpgradeStep[] _steps = [new(coins: 100, copies: 2, experience: 60), new(coins: 200, copies: 3, experience: 40)];

    private static readonly CatalogueTank[] _tanks =
    [
        new(commonTank, "Common", TankTier.Tier0, TankRarity.Common, upgrades: 2),
        new(uncommonTank, "Uncommon", TankTier.Tier0, TankRarity.Uncommon, upgrades: 2),
        new(secondTierTank, "Second", TankTier.Tier1, TankRarity.Common, upgrades: 2),
    ];

    private static readonly CatalogueChest[] _chests =
    [
        new("SlowChest", tiered: true, hoursToUnlock: 3) { coins = new(50, 50), gems = new(1, 1) },
        new("ReadyChest", tiered: true, hoursToUnlock: 0) { coins = new(10, 10) },
        new("FreeChest", tiered: true, hoursToUnlock: 0) { coins = new(5, 5) },
        new("StarChest", tiered: true, hoursToUnlock: 0) { cards = [(TankRarity.Uncommon, 2000)] },
        new("VIPChest", tiered: false, hoursToUnlock: 0) { cards = [(TankRarity.VIP, 2000)] },
        new("CoinChest", tiered: false, hoursToUnlock: 0) { coins = new(30, 30) },
        new("TutorialChest_A", tiered: false, hoursToUnlock: 3) { coins = new(100, 100), tanks = [(commonTank, 2)] },
        new("TutorialChest_B", tiered: false, hoursToUnlock: 0),
    ];

    private static readonly CatalogueCapsule _capsule = new(
        "Capsule",
        weight: 1,
        coinPercent: 50,
        coins: new(20, 20),
        copies: new(3, 3),
        rarities: [(TankRarity.Uncommon, 1), (TankRarity.VIP, 99)]
    );

    public static Catalogue Make() =>
        new()
        {
            titleId = LocalBackend.titleId,
            version = LocalBackend.version,
            titleData = new Dictionary<string, string> { ["maxPlayers"] = "2", ["TierCosts"] = "[100,400]" },
            tanks = _tanks.ToDictionary(static tank => tank.name),
            chests = _chests.ToDictionary(static chest => chest.name),
            capsules = new Dictionary<string, CatalogueCapsule> { [_capsule.name] = _capsule },
            stores = new Dictionary<string, IReadOnlyList<CatalogueProduct>>
            {
                ["CoinStore"] = [MakeProduct("Coins_1", "GM", 20, ("Amount", 400))],
                ["GemStore"] = [MakeProduct("Gems_1", "RM", 0, ("Amount", 5), ("WaitHours", 20))],
                ["Subscriptions"] = [MakeProduct("ToyClub", "RM", 0)],
                ["StarterPacks"] =
                [
                    MakeProduct("StarterPack_1", "RM", 0, ("Tier", 0), ("CN", 100), ("GM", 10), ("Common", 2)),
                    MakeProduct("StarterPack_2", "RM", 0, ("Tier", 1), ("CN", 300)),
                ],
            },
            news = [new() { newsId = "Second", body = "{}" }, new() { newsId = "First", body = "{}" }],
            newAccountCoins = coins,
            newAccountGems = gems,
            tierCosts = [100, 400],
            upgradeSteps = new Dictionary<TankRarity, IReadOnlyList<UpgradeStep>> { [TankRarity.Common] = _steps },
            freeChests = new(["FreeChest", "FreeChest"], refreshInterval: 24, spacing: 4),
            starChest = new("StarChest", refreshInterval: 12, requiredStars: 10),
            vipChest = "VIPChest",
            coinChest = "CoinChest",
            coinChestsPerDay = 2,
            tutorialChests = ["TutorialChest_A", "TutorialChest_B"],
            tutorialTank = commonTank,
            matchChests = [("SlowChest", 1)],
            coinsForMissingTank = 40,
            tankOffers = 3,
            offerTerms = new Dictionary<TankRarity, OfferTerms>
            {
                [TankRarity.Common] = new(copies: 3, coins: 100, gems: 10),
                [TankRarity.Uncommon] = new(copies: 1, coins: 200, gems: 20),
            },
            maxPlayers = 2,
            maxPreferredPlayers = 1,
        };

    private static CatalogueProduct MakeProduct(string name, string currency, uint price, params (string key, int value)[] customData) =>
        new(
            name,
            name,
            new Dictionary<string, uint> { [currency] = price },
            customData.ToDictionary(static data => data.key, static data => data.value)
        );
}
