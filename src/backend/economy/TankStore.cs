namespace Backend;

/// <summary>The tanks that a player is offered each day.</summary>
internal sealed class TankStore(Catalogue catalogue, Rewards rewards, RandomGenerator random, Clock clock)
{
    public Result<OffersRecord> GetOffers(Account account, UtcOffsetArguments arguments)
    {
        if (clock.HasCome(account.tankOffersEnd) || !account.tankOffers.TrueForAll(offer => catalogue.tanks.ContainsKey(offer.tank)))
        {
            account.tankOffers = MakeOffers(account);
            account.tankOffersEnd = LocalDay.GetEnd(account, arguments, clock);
        }
        return WriteOffers(account);
    }

    /// <summary>The answer names the tank, so it is no record.</summary>
    public Result<Dictionary<string, object>> Buy(Account account, OfferArguments arguments)
    {
        if (clock.now >= account.tankOffersEnd || arguments.index < 0 || arguments.index >= account.tankOffers.Count)
            return Refusal.Because("The Offer Has Expired");
        var offer = account.tankOffers[arguments.index];
        if (offer.bought || catalogue.tanks.GetValueOrDefault(offer.tank) is not { } tank || !NeedsCopies(account, tank))
            return Refusal.Because("The Offer Cannot Be Bought");
        if (offer.cost > (offer.inGems ? account.gems : account.coins))
            return Refusal.Because("Too Few Coins Or Gems");
        if (offer.inGems)
            account.gems -= offer.cost;
        else
            account.coins -= offer.cost;
        offer.bought = true;
        rewards.GiveTank(account, offer.tank, offer.copies);
        return new Dictionary<string, object>
        {
            [offer.tank] = offer.copies,
            ["Coins"] = account.coins,
            ["Gems"] = account.gems,
            ["TankStore"] = WriteOffers(account),
        };
    }

    /// <summary>Different tanks that the player can have met, and whose copies are of use. The rarest costs gems, the others coins.</summary>
    private List<TankOffer> MakeOffers(Account account)
    {
        var tier = rewards.GetTier(account);
        var left = catalogue
            .tanks.Values.Where(tank => tank.tier <= tier && catalogue.offerTerms.ContainsKey(tank.rarity) && NeedsCopies(account, tank))
            .ToList();
        var drawn = new List<CatalogueTank>();
        while (drawn.Count < catalogue.tankOffers && left.Count > 0)
        {
            int index = random.Range(0, left.Count);
            drawn.Add(left[index]);
            left.RemoveAt(index);
        }
        var rarest = drawn.MaxBy(static tank => tank.rarity);
        return drawn.ConvertAll(tank => MakeOffer(tank, inGems: tank == rarest));
    }

    /// <summary>Whether the tank has upgrades left that the player's copies do not pay for. Any further copy would be of no use.</summary>
    private bool NeedsCopies(Account account, CatalogueTank tank)
    {
        if (!catalogue.upgradeSteps.TryGetValue(tank.rarity, out var steps) || account.FindItem(tank.name) is not { } owned)
            return true;
        return owned.spareCopies < steps.Skip(owned.upgradeLevel).Sum(static step => step.copies);
    }

    private TankOffer MakeOffer(CatalogueTank tank, bool inGems)
    {
        var terms = catalogue.offerTerms[tank.rarity];
        return new()
        {
            tank = tank.name,
            copies = terms.copies,
            inGems = inGems,
            cost = inGems ? terms.gems : terms.coins,
        };
    }

    private static OffersRecord WriteOffers(Account account) =>
        new(
            account.tankOffers.ConvertAll(static offer => new OfferRecord(
                offer.tank,
                offer.copies,
                offer.inGems ? Currency.gems : Currency.coins,
                offer.cost,
                offer.bought ? 0 : 1
            )),
            account.tankOffersEnd
        );
}

/// <param name="expiration">When the offers change.</param>
internal sealed record OffersRecord(List<OfferRecord> store, long expiration);

/// <param name="card">The tank.</param>
/// <param name="available">1 until it has been bought.</param>
internal sealed record OfferRecord(string card, int count, string currency, int cost, int available);
