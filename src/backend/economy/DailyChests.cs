/*
 * Opens the chests that return with time, and counts the stars that one of them needs. The opening
 * methods compare the clock with moments stored on the account, refuse before changing anything,
 * move those moments on and let rewards roll and give the contents. Free chests and the star chest
 * follow intervals from the catalogue; the coin and VIP chests follow the player's own day, whose
 * end comes from LocalDay.
 */
namespace Backend;

/// <summary>Chests that come by the clock: free ones, the star chest, the coin chest and the VIP chest.</summary>
internal sealed class DailyChests(Catalogue catalogue, Rewards rewards, Clock clock)
{
    private const int maxStars = ushort.MaxValue;
    private const int maxGrantedStars = 15;

    /// <summary>The free chests open one after the other. Some time after the first one they begin anew.</summary>
    public Result<OpenedFreeChest> OpenFreeChest(Account account)
    {
        var rules = catalogue.freeChests;
        var progress = account.freeChests;
        bool beginsAnew = clock.HasCome(progress.firstOpened + Clock.ToMilliseconds(rules.refreshInterval));
        int index = beginsAnew ? 0 : progress.opened;
        // A new round measures the spacing from the first chest of the old round, so that a late
        // last chest does not delay it. With a refresh after 24 hours and a spacing of 4, chests
        // opened at hours 0 and 22 allow the next at hour 24, not 26.
        long previous = beginsAnew ? progress.firstOpened : progress.lastOpened;
        if (index >= rules.chests.Count || !clock.HasCome(previous + Clock.ToMilliseconds(rules.spacing)))
            return Refusal.Because("The Next Free Chest Is Not Ready");
        if (beginsAnew)
            progress.firstOpened = clock.now;
        progress.lastOpened = clock.now;
        progress.opened = index + 1;
        return new OpenedFreeChest(PlayerData.WriteFreeChests(account), OpenChest(account, rules.chests[index]).Write());
    }

    public Result<OpenedStarChest> OpenStarChest(Account account)
    {
        var rules = catalogue.starChest;
        var progress = account.starChest;
        long interval = Clock.ToMilliseconds(rules.refreshInterval);
        long due = progress.lastOpened + interval;
        if (!clock.HasCome(due) || progress.stars < rules.requiredStars)
            return Refusal.Because("The Star Chest Is Not Ready");
        // Whoever comes late keeps the stars that were left over, and need not wait for the next chest.
        bool isLate = clock.HasCome(due + interval);
        // Counting from the due time keeps the rhythm when a player is a little late. With an
        // interval of 24 hours and the last chest at hour 0, opening at hour 30 stores 24, so the
        // next is due at 48. Opening at hour 50 stores 26, so the next is due at once.
        progress.lastOpened = isLate ? clock.now - interval : due;
        progress.stars = isLate ? progress.stars - rules.requiredStars : 0;
        return new OpenedStarChest(PlayerData.WriteStarChest(account), OpenChest(account, rules.chest).Write());
    }

    /// <summary>Stars of a match only count while no star chest has to be waited for.</summary>
    public Result<GiveStarsAnswer> GiveStars(Account account, int stars)
    {
        if (stars is < 1 or > maxGrantedStars)
            return Refusal.Because("Stars Out Of Range: " + stars);
        var progress = account.starChest;
        // While the chest is still waited for, the stars are dropped without a refusal, and the
        // answer shows the unchanged count.
        if (clock.HasCome(progress.lastOpened + Clock.ToMilliseconds(catalogue.starChest.refreshInterval)))
            progress.stars = Math.Min(progress.stars + stars, maxStars);
        return new GiveStarsAnswer { stars = progress.stars };
    }

    public Result<CoinChestAvailability> IsCoinChestAvailable(Account account) => new CoinChestAvailability(HasCoinChest(account));

    public Result<OpenedCoinChest> OpenCoinChest(Account account, UtcOffsetArguments arguments)
    {
        if (!HasCoinChest(account))
            return Refusal.Because("No Coin Chest Is Left Today");
        // The count is reset only here, with the first chest of a new day. Later calls that day
        // leave coinChestsDayEnd alone, whatever offset they claim.
        if (clock.HasCome(account.coinChestsDayEnd))
        {
            account.coinChestsToday = 0;
            account.coinChestsDayEnd = LocalDay.GetEnd(account, arguments, clock);
        }
        account.coinChestsToday++;
        var contents = OpenChest(account, catalogue.coinChest);
        return new OpenedCoinChest(contents.coins, HasCoinChest(account));
    }

    public Result<OpenedVIPChest> OpenVIPChest(Account account, UtcOffsetArguments arguments)
    {
        if (!clock.HasCome(account.nextVIPChest))
            return Refusal.Because("The VIP Chest Was Opened Today");
        // LocalDay keeps one day end for each account, shared with the coin chest and the tank
        // store. The offset given here therefore matters only if none of them has begun the day
        // yet.
        account.nextVIPChest = LocalDay.GetEnd(account, arguments, clock);
        return new OpenedVIPChest(OpenChest(account, catalogue.vipChest).Write(), account.nextVIPChest);
    }

    /// <summary>
    /// Once the day is over, the old count no longer matters, even though it still stands on the
    /// account until the next chest is opened.
    /// </summary>
    private bool HasCoinChest(Account account) =>
        account.coinChestsToday < catalogue.coinChestsPerDay || clock.HasCome(account.coinChestsDayEnd);

    /// <summary>
    /// The tier is the player's at the moment of opening.
    /// </summary>
    private Contents OpenChest(Account account, string name) =>
        rewards.OpenChest(account, catalogue.chests[name], rewards.GetTier(account));
}

internal sealed record OpenedFreeChest(Dictionary<string, long> freeChests, Dictionary<string, int> items);

internal sealed record OpenedStarChest(Dictionary<string, long> starChest, Dictionary<string, int> items);

internal sealed record CoinChestAvailability(bool available);

internal sealed record OpenedCoinChest(int coins, bool nextAvailable);

internal sealed record OpenedVIPChest(Dictionary<string, int> items, long nextAvailableDate);
