using Backend;
using Game;

namespace Tests;

/// <summary>A few tanks and chests with round numbers, for tests of the backend.</summary>
public static class SmallCatalogue
{
    public const string commonTank = "Tank_StandardShield";

    public static Catalogue Make() =>
        new()
        {
            titleId = LocalBackend.titleId,
            version = LocalBackend.version,
            tanks = ByName(static tank => tank.name, new CatalogueTank(commonTank, "Pip", TankTier.Tier0, TankRarity.Common)),
            chests = ByName<CatalogueChest>(static chest => chest.name),
            capsules = ByName<CatalogueCapsule>(static capsule => capsule.name),
            titleData = new Dictionary<string, string> { ["maxPlayers"] = "2", ["TierCosts"] = "[100,400]" },
            newAccountCoins = 100,
            newAccountGems = 20,
            maxPlayers = 2,
            maxPreferredPlayers = 1,
        };

    private static Dictionary<string, T> ByName<T>(Func<T, string> getName, params T[] things) => things.ToDictionary(getName);
}
