/*
 * Builds the Catalogue from the game's assets in one pass. Read loads the build settings, the
 * economy and the match settings, gives up if one is missing, and then has a small reader turn
 * each kind of asset into a plain record. Assets refer to each other as objects, while the records
 * refer by name, so those names are the keys by which the backend looks things up. ToDictionary
 * throws when two assets of a kind share a name.
 */
using System.Globalization;

namespace Backend;

/// <summary>Copies what the backend needs out of the content. Nothing else in the backend reads assets.</summary>
public static class CatalogueReader
{
    /// <summary>The sheets with the economy.</summary>
    public const string folder = "backend/";

    /// <summary>Null when the content lacks the economy or the build's settings, which a sheet error has told.</summary>
    public static Catalogue? Read()
    {
        var build = Resources.Load<BuildSettings>(BuildSettings.buildSettingsPath);
        var economy = EconomySettings.settings;
        var matches = Resources.Load<MatchSettings>(folder + "Matches");
        // Must come before the catalogue is built, since TitleData.Write and nearly all the values
        // below draw on these three.
        if (build == null || economy == null || matches == null)
            return null;
        // Kept in a variable because it is used twice: all of them become chests, while
        // matchChests takes only those with a weight above zero.
        var chests = Resources.LoadAll<ChestContents>();
        return new()
        {
            titleId = build.playfabTitleId,
            version = build.serverCompatabilityVersion,
            titleData = TitleData.Write(economy, matches),
            tanks = Game.Settings.Tank.enabledTanks.ToDictionary(static tank => tank.name, ReadTank),
            chests = chests.ToDictionary(static contents => contents.chest.name, ReadChest),
            capsules = Resources.LoadAll<CapsuleContents>().ToDictionary(static contents => contents.capsule.name, ReadCapsule),
            stores = Resources.LoadAll<StoreSettings>().ToDictionary(static store => store.name, ReadStore),
            news = [.. Resources.LoadAll<NewsSettings>().Select(ReadNews).OrderByDescending(static news => news.timestamp)],
            newAccountCoins = economy.newAccountCoins,
            newAccountGems = economy.newAccountGems,
            tierCosts = [.. economy.tierCosts],
            upgradeSteps = economy.upgrades.ToDictionary(static entry => entry.Key, ReadSteps),
            freeChests = new(
                Array.ConvertAll(economy.freeChests, static chest => chest.name),
                economy.freeChestsRefreshTime,
                economy.freeChestsSpacing
            ),
            starChest = new(economy.starChest.name, economy.starChestRefreshTime, economy.starChestStars),
            vipChest = economy.vipChest.name,
            coinChest = economy.coinChest.name,
            coinChestsPerDay = economy.coinChestsPerDay,
            tutorialChests = Array.ConvertAll(economy.tutorialChests, static chest => chest.name),
            tutorialTank = economy.tutorialTank.name,
            matchChests =
            [
                .. chests
                    .Where(static contents => contents.matchWeight > 0)
                    .Select(static contents => (contents.chest.name, contents.matchWeight)),
            ],
            coinsForMissingTank = economy.coinsForMissingTank,
            tankOffers = economy.tankOffers,
            offerTerms = economy.tankOfferTerms.ToDictionary(
                static entry => entry.Key,
                static entry => new OfferTerms(entry.Value.copies, entry.Value.coins, entry.Value.gems)
            ),
            maxPlayers = matches.maxPlayers,
            maxPreferredPlayers = matches.preferredPlayers.max,
        };
    }

    /// <summary>
    /// A tank without an upgrade progression gets 0 upgrades. CatalogueCheck then reports it if its
    /// rarity has steps for sale.
    /// </summary>
    private static CatalogueTank ReadTank(Game.Settings.Tank tank) =>
        new(tank.name, tank.displayName, tank.tier, tank.rarity, tank.upgradeProgression?.upgrades.Length ?? 0);

    /// <summary>
    /// Keeps the order of the sheet, which matters: CatalogueCheck takes the first step as the
    /// price of the first upgrade.
    /// </summary>
    private static IReadOnlyList<UpgradeStep> ReadSteps(KeyValuePair<TankRarity, UpgradeStepSettings[]> entry) =>
        Array.ConvertAll(entry.Value, static step => new UpgradeStep(step.coins, step.copies, step.experience));

    /// <summary>
    /// Both kinds of content stay apart: cards give amounts by rarity in thousandths, so 1500
    /// stands for one and a half copies, while tanks name a certain tank and whole copies.
    /// </summary>
    private static CatalogueChest ReadChest(ChestContents contents) =>
        new(contents.chest.name, contents.chest.tiered, contents.chest.hoursToUnlock)
        {
            coins = contents.coins,
            gems = contents.gems,
            cards = ReadWeights(contents.cards),
            tanks = Array.ConvertAll(contents.tanks, static copies => (copies.tank.name, copies.copies)),
        };

    /// <summary>
    /// Capsules with a weight of zero are kept too, unlike in matchChests, so a reader that draws
    /// by weight has to allow for them.
    /// </summary>
    private static CatalogueCapsule ReadCapsule(CapsuleContents contents) =>
        new(
            contents.capsule.name,
            contents.matchWeight,
            contents.coinPercent,
            contents.coins,
            contents.copies,
            ReadWeights(contents.rarityWeights)
        );

    /// <summary>
    /// The order of the products is the order in which players see them. Prices and custom data are
    /// copied into new dictionaries, so a later change to the asset does not reach the catalogue.
    /// </summary>
    private static IReadOnlyList<CatalogueProduct> ReadStore(StoreSettings store) =>
        Array.ConvertAll(
            store.products,
            static product => new CatalogueProduct(
                product.item.name,
                GetDisplayName(product.item),
                new Dictionary<string, uint>(product.prices),
                new Dictionary<string, int>(product.customData)
            )
        );

    /// <summary>
    /// The name is read separately in each case because it is taken from the concrete type, not
    /// from Asset. An item of another type gets an empty name instead of an error, so a new type of
    /// store item needs a case here.
    /// </summary>
    private static string GetDisplayName(Asset item) =>
        item switch
        {
            StoreItemCurrencySettings pack => pack.displayName,
            StoreItemSubscriptionSettings subscription => subscription.displayName,
            StarterPackSettings pack => pack.displayName,
            _ => "",
        };

    /// <summary>
    /// A date without a zone is taken as UTC, and one with an offset is converted: 12:00+02:00
    /// becomes 10:00. The result thus does not depend on the machine's time zone, and Read can sort
    /// the news by it. A date that cannot be parsed throws, which ends the whole reading.
    /// </summary>
    private static ServiceNews ReadNews(NewsSettings news) =>
        new()
        {
            newsId = news.name,
            title = news.title,
            timestamp = DateTime.Parse(
                news.date,
                CultureInfo.InvariantCulture,
                DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal
            ),
            body = WriteBody(news),
        };

    /// <summary>The menu reads the body as JSON, with texts by the version that shows them.</summary>
    private static string WriteBody(NewsSettings news) =>
        System.Text.Json.JsonSerializer.Serialize(
            new Dictionary<string, object>
            {
                ["currentVersion"] = news.currentVersion,
                ["titleNews"] = new Dictionary<string, object>
                {
                    ["default"] = new Dictionary<string, string>(news.translations) { ["title"] = news.title, ["message"] = news.message },
                },
            }
        );

    /// <summary>
    /// Serves two meanings, as the numbers pass through unchanged: thousandths of copies for the
    /// cards of a chest, and relative weights for the rarities of a capsule. They need not add up
    /// to any total here.
    /// </summary>
    private static (TankRarity, int)[] ReadWeights(Dictionary<TankRarity, int> weights) =>
        [.. weights.Select(static entry => (entry.Key, entry.Value))];
}
