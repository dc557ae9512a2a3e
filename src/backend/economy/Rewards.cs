namespace Backend;

/// <summary>What came out of a chest or capsule.</summary>
internal sealed class Contents
{
    public int coins;
    public int gems;

    /// <summary>Copies by tank, in the order in which they were found.</summary>
    public readonly Dictionary<string, int> tanks = [];

    public void Add(string tank, int copies) => tanks[tank] = tanks.GetValueOrDefault(tank) + copies;

    /// <summary>As players read it: "Coins", "Gems" and the names of tanks with their numbers.</summary>
    public Dictionary<string, int> Write()
    {
        var items = new Dictionary<string, int>();
        if (coins > 0)
            items["Coins"] = coins;
        if (gems > 0)
            items["Gems"] = gems;
        foreach (var (tank, copies) in tanks)
            items[tank] = copies;
        return items;
    }
}

/// <summary>Rolls what is in chests and capsules, and gives it to players.</summary>
internal sealed class Rewards(Catalogue catalogue, RandomGenerator random, Clock clock)
{
    private const int hundred = 100;
    private const int thousand = 1000;
    private const int instanceIdBits = 64;

    /// <summary>How many tier thresholds the player has reached.</summary>
    public TankTier GetTier(Account account) => (TankTier)catalogue.tierCosts.Count(cost => cost <= account.experience);

    public Contents OpenChest(Account account, CatalogueChest chest, TankTier tier)
    {
        var contents = new Contents { coins = chest.coins.Roll(random), gems = chest.gems.Roll(random) };
        foreach (var (tank, copies) in chest.tanks)
            contents.Add(tank, copies);
        foreach (var (rarity, thousandths) in chest.cards)
        {
            int copies = (thousandths + random.Range(0, thousand)) / thousand;
            if (copies == 0)
                continue;
            if (DrawTank(rarity, tier) is { } tank)
                contents.Add(tank.name, copies);
            else
                contents.coins += copies * catalogue.coinsForMissingTank;
        }
        Give(account, contents);
        return contents;
    }

    /// <summary>Coins or copies of one tank, never both.</summary>
    public Contents OpenCapsule(Account account, CatalogueCapsule capsule, TankTier tier)
    {
        var contents = new Contents();
        var rarities = capsule.rarities.Where(entry => ListTanks(entry.rarity, tier).Any()).ToList();
        if (rarities.Count == 0 || random.Range(0, hundred) < capsule.coinPercent)
            contents.coins = capsule.coins.Roll(random);
        else
            contents.Add(DrawTank(Draw(rarities), tier)!.name, capsule.copies.Roll(random));
        Give(account, contents);
        return contents;
    }

    /// <summary>One of them, the likelier the greater its weight.</summary>
    public T Draw<T>(IReadOnlyList<(T value, int weight)> choices)
    {
        int left = random.Range(0, choices.Sum(static choice => choice.weight));
        foreach (var (value, weight) in choices)
            if ((left -= weight) < 0)
                return value;
        return choices[^1].value;
    }

    public void GiveTank(Account account, string tank, int copies)
    {
        if (account.FindItem(tank) is { } owned)
            owned.uses = (int)Math.Min((long)owned.uses + copies, int.MaxValue);
        else
            AddItem(account, tank).uses = copies;
    }

    public OwnedItem AddItem(Account account, string itemId)
    {
        var item = new OwnedItem
        {
            itemId = itemId,
            instanceId = MakeInstanceId(),
            purchased = clock.now,
        };
        account.items.Add(item);
        return item;
    }

    public static string MakeInstanceId() => Secrets.Make(instanceIdBits);

    private void Give(Account account, Contents contents)
    {
        account.AddCoins(contents.coins);
        account.AddGems(contents.gems);
        foreach (var (tank, copies) in contents.tanks)
            GiveTank(account, tank, copies);
    }

    /// <summary>Null when the player cannot have met any tank of this rarity.</summary>
    private CatalogueTank? DrawTank(TankRarity rarity, TankTier tier)
    {
        var tanks = ListTanks(rarity, tier).ToList();
        return tanks.Count > 0 ? tanks[random.Range(0, tanks.Count)] : null;
    }

    private IEnumerable<CatalogueTank> ListTanks(TankRarity rarity, TankTier tier) =>
        catalogue.tanks.Values.Where(tank => tank.rarity == rarity && tank.tier <= tier);
}
