/*
 * Follows single players through rewards, upgrades and purchases, and compares balances, items and
 * the text of answers with exact numbers from a small catalogue. Requests of the client go through
 * Call, AskAs and TryAs, rewards of a match through Grant, and Call gives null where a function
 * refuses. Time in the backend is moved by hand with backend.time.Advance, so timers and midnights
 * are met to the second. State builds up within a test, so moving a call changes the numbers after
 * it. The helpers at the end bring a player past the tutorial or through a purchase.
 */
using Backend;
using BackendPlatform.Service;
using Game;

namespace Tests.BackendTests;

public sealed class EconomyTests : BackendTest
{
    private const string tank = SmallCatalogue.commonTank;
    /// <summary>
    /// With offset 0 the day of the player ends at midnight UTC.
    /// </summary>
    private const string toMidnight = """{"utcOffset":0}""";

    /// <summary>
    /// The tutorial index counts the tutorial chests handed out: 0 after the tank, then 1 and 2.
    /// The second chest comes from the server here, yet counts on the same index as the one the
    /// client asked for.
    /// </summary>
    [Test]
    public void TheTutorialGivesATankAndTwoChests()
    {
        var player = LogIn();
        Assert.That(Call(player, "GrantTutorialTank"), Is.EqualTo($$"""{"{{tank}}":1,"TutorialIndex":0}"""));
        Assert.That(Call(player, "GrantTutorialTank"), Is.Null);
        Assert.That(
            Call(player, "GrantTutorialChest"),
            Is.EqualTo("""{"ChestSlots":{"Slots":[{"Chest":"TutorialChest_A","OpenAtTime":0},{},{},{}]},"TutorialIndex":1}""")
        );
        Assert.That(Call(player, "GrantTutorialChest"), Is.Null, "the first one is waiting");
        Assert.That(Grant<GiveChestAnswer>("GivePlayerChest", player).error, Is.Not.Null, "chests of matches come after the tutorial");
        // Empties slot 0, because the next tutorial chest is refused while the first one waits.
        Call(player, "OpenSlotChest", """{"chestSlotIndex":0,"useGems":1}""");
        Assert.That(Grant<GiveTutorialChestAnswer>("GivePlayerTutorialChest", player).answer!.tutorialIndex, Is.EqualTo(2));
        Call(player, "OpenSlotChest", """{"chestSlotIndex":0,"useGems":1}""");
        // The slot is empty again, so this refusal comes from the index, which has reached its
        // end.
        Assert.That(Call(player, "GrantTutorialChest"), Is.Null);
    }

    [Test]
    public void AnUpgradeTakesCoinsAndCopiesButNeverTheTankItself()
    {
        var player = LogIn();
        Call(player, "GrantTutorialTank");
        string arguments = $$"""{"tankItemId":"{{tank}}"}""";
        Assert.That(Call(player, "upgradeTank", arguments), Is.Null, "one copy is too few");
        TakeStarterPack(player);
        TakeTutorialChest(player);
        // One copy from the tutorial, two from the starter pack and two from the chest.
        Assert.That(GetItems(player)[tank], Is.EqualTo(5));

        // The first upgrade takes one copy and 100 coins, so 5 copies become 4.
        var first = CallAndRead(player, "upgradeTank", arguments);
        Assert.That(first.GetProperty("UpgradeLevel").GetInt32(), Is.EqualTo(1));
        Assert.That(first.GetProperty("RemainingUses").GetInt32(), Is.EqualTo(4), "three copies and the tank itself");
        Assert.That(first.GetProperty("XP").GetInt32(), Is.EqualTo(60));
        // The second takes three copies and 200 coins, so 4 become 1. That last one is the tank
        // and cannot be spent.
        var second = CallAndRead(player, "upgradeTank", arguments);
        Assert.That(second.GetProperty("RemainingUses").GetInt32(), Is.EqualTo(1), "the tank itself");
        // The pack and the chest brought 100 coins each, the upgrades cost 100 and 200, so 100
        // fewer than at the start remain.
        Assert.That(second.GetProperty("Coins").GetInt32(), Is.EqualTo(SmallCatalogue.coins + 100 + 100 - 100 - 200));
        Assert.That(Call(player, "upgradeTank", arguments), Is.Null, "it has all upgrades");
        Assert.That(Call(player, "GetTankStore", toMidnight), Does.Not.Contain(tank), "more copies would be of no use");
    }

    [Test]
    public void AChestOfAMatchWaitsForItsTimerOrGems()
    {
        var player = FinishTutorial();
        var dropped = Answered(Grant<GiveChestAnswer>("GivePlayerChest", player));
        // The first chest goes to the first empty slot.
        Assert.That((dropped.chestIndex, GetChest(dropped.chestSlots!.Value, 0)), Is.EqualTo((0, "SlowChest_Tier0")));
        // This one lands in slot 1 and is needed to show that only one timer runs at a time.
        Grant<GiveChestAnswer>("GivePlayerChest", player);
        string open = """{"chestSlotIndex":0,"useGems":0}""";
        Assert.That(Call(player, "OpenSlotChest", open), Is.Null, "locked");
        Assert.That(Call(player, "StartTimerSlotChest", """{"chestSlotIndex":0}"""), Is.Not.Null);
        Assert.That(Call(player, "StartTimerSlotChest", """{"chestSlotIndex":1}"""), Is.Null, "one at a time");

        // The timer takes three hours, so 180 - 155 = 25 minutes are left to pay for.
        backend.time.Advance(TimeSpan.FromMinutes(155));
        int gems = GetBalances(player)["GM"];
        var bought = CallAndRead(player, "OpenSlotChest", """{"chestSlotIndex":0,"useGems":1}""");
        // The balance in the answer already includes both the price and the contents of the chest.
        Assert.That(bought.GetProperty("Gems").GetInt32(), Is.EqualTo(gems - 3 + 1), "25 minutes cost 3 gems, and one was inside");
        Assert.That(bought.GetProperty("Items").ToString(), Is.EqualTo("""{"Coins":50,"Gems":1}"""));

        // Possible now, since opening the first chest has ended its timer.
        Call(player, "StartTimerSlotChest", """{"chestSlotIndex":1}""");
        // One second is left on the timer, which must already count as done.
        backend.time.Advance(TimeSpan.FromHours(3) - TimeSpan.FromSeconds(1));
        gems = GetBalances(player)["GM"];
        // Gems are offered, but nothing is left to pay for: the balance only grows by the one
        // inside.
        var ready = CallAndRead(player, "OpenSlotChest", """{"chestSlotIndex":1,"useGems":1}""");
        Assert.That(
            ready.GetProperty("Gems").GetInt32(),
            Is.EqualTo(gems + 1),
            "a ready chest is free, and a second early counts as ready"
        );

        // The chest in slot 0 is ready but stays unopened while the timer of slot 1 starts. A
        // chest that is ready, even a second early, must not block the next timer.
        for (int slot = 0; slot < 2; slot++)
        {
            Grant<GiveChestAnswer>("GivePlayerChest", player);
            Assert.That(Call(player, "StartTimerSlotChest", $$"""{"chestSlotIndex":{{slot}}}"""), Is.Not.Null, "also for the next chest");
            backend.time.Advance(TimeSpan.FromHours(3) - TimeSpan.FromSeconds(1));
        }
    }

    [Test]
    public void AMatchFillsOnlyEmptySlots()
    {
        var player = FinishTutorial();
        // Slots are filled from the left, 0 to 3.
        for (int i = 0; i < 4; i++)
            Assert.That(Answered(Grant<GiveChestAnswer>("GivePlayerChest", player)).chestIndex, Is.EqualTo(i));
        Assert.That(Grant<GiveChestAnswer>("GivePlayerChest", player).error, Is.Not.Null);
        // Makes a gap in the middle, so that the next chest must find slot 2 and not simply follow
        // the last one.
        Call(player, "OpenSlotChest", """{"chestSlotIndex":2,"useGems":1}""");
        Assert.That(Answered(Grant<GiveChestAnswer>("GivePlayerChest", player)).chestIndex, Is.EqualTo(2));
    }

    /// <summary>Two chests a day, four hours apart.</summary>
    [Test]
    public void FreeChestsOpenOneAfterTheOther()
    {
        var player = LogIn();
        var opened = new List<double>();
        // Tries every half hour, 61 times in all. The steps are exact as doubles, so the hours can
        // be compared without a tolerance.
        for (double hour = 0; hour <= 30; hour += 0.5)
        {
            if (Call(player, "OpenFreeChest") != null)
                opened.Add(hour);
            backend.time.Advance(TimeSpan.FromHours(0.5));
        }
        // The third chest comes at hour 24, not at 8, as two were already opened. It does not come
        // at hour 12 either, which is midnight UTC, so the day runs from the first opening.
        Assert.That(opened, Is.EqualTo(new[] { 0, 4, 24, 28 }));
    }

    [Test]
    public void TheStarChestTakesItsStars()
    {
        var player = LogIn();
        Assert.That(Answered(Grant<GiveStarsAnswer>("GivePlayerStars", player, stars: 9)).stars, Is.EqualTo(9));
        // Nine stars are one too few.
        Assert.That(Call(player, "OpenStarChest"), Is.Null);
        // Nine and four make 13, of which the chest takes ten and leaves three.
        Grant<GiveStarsAnswer>("GivePlayerStars", player, stars: 4);
        var opened = CallAndRead(player, "OpenStarChest");
        Assert.That(opened.GetProperty("StarChest").GetProperty("stars").GetInt32(), Is.EqualTo(3), "a late player keeps the rest");
        Assert.That(opened.GetProperty("Items").GetProperty(SmallCatalogue.uncommonTank).GetInt32(), Is.EqualTo(2));

        Grant<GiveStarsAnswer>("GivePlayerStars", player, stars: 15);
        // Three stars were left and fifteen came, yet none remain: a player who is in time does
        // not keep the rest.
        Assert.That(CallAndRead(player, "OpenStarChest").GetProperty("StarChest").GetProperty("stars").GetInt32(), Is.Zero, "in time");
        Assert.That(
            Answered(Grant<GiveStarsAnswer>("GivePlayerStars", player, stars: 15)).stars,
            Is.Zero,
            "none count before the next chest"
        );
        // The next chest is due after this, so stars count again.
        backend.time.Advance(TimeSpan.FromHours(12));
        Assert.That(Answered(Grant<GiveStarsAnswer>("GivePlayerStars", player, stars: 15)).stars, Is.EqualTo(15));
        // Fifteen at once was accepted above, sixteen is an error.
        Assert.That(Grant<GiveStarsAnswer>("GivePlayerStars", player, stars: 16).error, Is.Not.Null);
    }

    /// <summary>The tests begin at noon UTC. Two hours east, midnight comes after ten hours.</summary>
    [Test]
    public void DailyChestsComeBackAtLocalMidnight()
    {
        var player = LogIn();
        const string east = """{"utcOffset":2}""";
        var vip = CallAndRead(player, "OpenVIPChest", east);
        // The chest holds two copies, and 2 * 40 = 80 coins stand in for them.
        Assert.That(
            vip.GetProperty("Items").GetProperty("Coins").GetInt32(),
            Is.EqualTo(80),
            "no VIP tank was met, so each copy is 40 coins"
        );
        // Two coin chests open per day, and the answer tells whether another one is left.
        Assert.That(Call(player, "OpenCoinChest", east), Is.EqualTo("""{"Coins":30,"NextAvailable":true}"""));
        Assert.That(Call(player, "OpenCoinChest", east), Is.EqualTo("""{"Coins":30,"NextAvailable":false}"""));
        Assert.That(Call(player, "IsCoinChestAvailable"), Is.EqualTo("""{"Available":false}"""));

        // The two ends of the offsets. At noon UTC, -12 gives 0:00 of the same day and 14 gives
        // 2:00 of the next, so both players would seem to have just passed a midnight.
        foreach (var claimed in new[] { """{"utcOffset":-12}""", """{"utcOffset":14}""" })
        {
            Assert.That(Call(player, "OpenVIPChest", claimed), Is.Null, "moving midnight brings nothing");
            Assert.That(Call(player, "OpenCoinChest", claimed), Is.Null);
        }
        // Five seconds before midnight is still too early.
        backend.time.Advance(TimeSpan.FromHours(10) - TimeSpan.FromSeconds(5));
        Assert.That(Call(player, "OpenVIPChest", east), Is.Null);
        // One second is left, which counts as the new day.
        backend.time.Advance(TimeSpan.FromSeconds(4));
        Assert.That(Call(player, "OpenVIPChest", east), Is.Not.Null, "a second early");
        Assert.That(Call(player, "OpenCoinChest", east), Is.Not.Null);
        // Now it is a second past midnight. The chest opened just before it belonged to the new
        // day, so midnight itself brings no other.
        backend.time.Advance(TimeSpan.FromSeconds(2));
        Assert.That(Call(player, "OpenVIPChest", east), Is.Null, "but not twice");
    }

    /// <summary>Each hour the player claims to live where midnight comes in an hour.</summary>
    [Test]
    public void WhoeverMovesMidnightHasNoMoreDailyRewards()
    {
        const int days = 20;
        var player = LogIn();
        int opened = 0;
        for (int hour = 0; hour < 24 * days; hour++)
        {
            // The offset that makes it 23 o'clock for the player. At 12 UTC it is 11.
            int east = 23 - backend.time.GetUtcNow().Hour;
            // Offsets end at 14, so larger ones become the same hour of the day before: at 8 UTC,
            // 15 turns into -9.
            int offset = east > 14 ? east - 24 : east;
            if (Call(player, "OpenVIPChest", $$"""{"utcOffset":{{offset}}}""") != null)
                opened++;
            backend.time.Advance(TimeSpan.FromHours(1));
        }
        // The 480 calls cover 20 days and may bring one chest a day, with one more or less for the
        // edges.
        Assert.That(opened, Is.InRange(days - 1, days + 1));
    }

    [Test]
    public void AFractionOfACardIsAChance()
    {
        // Uses the rewards directly, without a backend. The fixed seed gives the same draws on
        // every run.
        var rewards = new Rewards(SmallCatalogue.Make(), new RandomGenerator(seed: 1), new Clock(TimeProvider.System));
        // The number of cards is in thousandths: 2400 means 2.4 copies per chest on average, two
        // for certain and a third in four of ten chests.
        var chest = new CatalogueChest("Chest", tiered: false, hoursToUnlock: 0) { cards = [(TankRarity.Uncommon, 2400)] };
        var account = new Backend.Account();
        for (int i = 0; i < 1000; i++)
            rewards.OpenChest(account, chest, TankTier.Tier0);
        // 1000 chests at 2.4 copies make 2400. The spread of such a sum is about 15, so 60 leaves
        // room for an unlucky seed but not for rounding to 2000 or 3000.
        Assert.That(account.FindItem(SmallCatalogue.uncommonTank)!.uses, Is.EqualTo(2400).Within(60));
    }

    /// <summary>Five copies pay for both upgrades.</summary>
    [Test]
    public void CopiesThatNoUpgradeNeedsAreNotForSale()
    {
        var player = LogIn();
        // Asked for while the player has no copies, so the tank is still among the offers. The
        // purchase has to be refused later, although the offer stands.
        var offers = CallAndRead(player, "GetTankStore", toMidnight).GetProperty("Store").EnumerateArray().ToList();
        // The place of the tank in the store is looked up rather than assumed.
        string offer = $$"""{"index":{{offers.FindIndex(static offer => offer.GetProperty("Card").GetString() == tank)}}}""";
        // One copy here, two from the pack and two from the chest make five: one and three for the
        // upgrades, and the tank itself.
        Call(player, "GrantTutorialTank");
        TakeStarterPack(player);
        TakeTutorialChest(player);
        int coins = GetBalances(player)["CN"];
        // The purchase runs before the balance is read, since a tuple is evaluated from left to
        // right. So this checks both the refusal and that no coins were taken.
        Assert.That((Call(player, "PurchaseFromTankStore", offer), GetBalances(player)["CN"]), Is.EqualTo(((string?)null, coins)));
    }

    [Test]
    public void CapsulesHoldEitherCoinsOrATankAndDoubleInOrder()
    {
        var player = LogIn();
        // Without a capsule there is nothing to open.
        Assert.That(Call(player, "OpenPickups", """{"doublePickups":0}"""), Is.Null);
        for (int i = 0; i < 50; i++)
            Assert.That(Answered(Grant<GiveEngramAnswer>("GivePlayerEngram", player)).engramName, Is.EqualTo("Capsule_Tier0"));
        Assert.That(Grant<GiveEngramAnswer>("GivePlayerEngram", player).error, Is.Not.Null, "fifty at most");
        var opened = CallAndRead(player, "OpenPickups", """{"doublePickups":1}""");
        // Doubling turns the fifty capsules into a hundred entries.
        Assert.That(opened.GetArrayLength(), Is.EqualTo(100));
        // Compared as text, because JsonElement does not compare by content.
        var contents = opened.EnumerateArray().Select(static capsule => capsule.ToString()).ToList();
        // Exactly these two contents occur, so no capsule is empty or holds both.
        Assert.That(contents.Distinct(), Is.EquivalentTo(new[] { """[{"Coins":20}]""", $$"""[{"{{SmallCatalogue.uncommonTank}}":3}]""" }));
        // Coins and tanks are about equally likely. The range is wide because the draw is random.
        Assert.That(contents.Count(static text => text.Contains("Coins")), Is.InRange(30, 70));
        Assert.That(Call(player, "OpenPickups", """{"doublePickups":0}"""), Is.Null, "all are open");
    }

    [Test]
    public void TheTankStoreKeepsItsOffersUntilMidnight()
    {
        var player = LogIn();
        Assert.That(Call(player, "PurchaseFromTankStore", """{"index":0}"""), Is.Null, "nothing has been offered");
        string offers = Call(player, "GetTankStore", toMidnight)!;
        var store = Parse(offers).GetProperty("Store");
        // The order of the offers is left open, which is why the place of the tank is looked up
        // further down.
        Assert.That(
            store
                .EnumerateArray()
                .Select(static offer => (offer.GetProperty("Card").GetString(), offer.GetProperty("Currency").GetString())),
            Is.EquivalentTo(new[] { (tank, "CN"), (SmallCatalogue.uncommonTank, "GM") }),
            "tanks of the player's tier, the rarest for gems"
        );
        // The same text again means that the offers were kept and not drawn anew.
        Assert.That(Call(player, "GetTankStore", toMidnight), Is.EqualTo(offers));

        int index = store[0].GetProperty("Card").GetString() == tank ? 0 : 1;
        var bought = CallAndRead(player, "PurchaseFromTankStore", $$"""{"index":{{index}}}""");
        // The offer holds three copies for 100 coins.
        Assert.That(bought.GetProperty(tank).GetInt32(), Is.EqualTo(3));
        Assert.That(bought.GetProperty("Coins").GetInt32(), Is.EqualTo(SmallCatalogue.coins - 100));
        // The answer already shows the offer as sold.
        Assert.That(bought.GetProperty("TankStore").GetProperty("Store")[index].GetProperty("Available").GetInt32(), Is.Zero);
        Assert.That(Call(player, "PurchaseFromTankStore", $$"""{"index":{{index}}}"""), Is.Null, "once");

        // From noon to midnight UTC, when the offers end.
        backend.time.Advance(TimeSpan.FromHours(12));
        // Takes the other offer, which was never bought, so the refusal can only come from the
        // expired store.
        Assert.That(Call(player, "PurchaseFromTankStore", $$"""{"index":{{1 - index}}}"""), Is.Null, "expired");
        Assert.That(Call(player, "GetTankStore", toMidnight), Is.Not.EqualTo(offers));
    }

    [Test]
    public void CoinPacksCostExactlyTheirPrice()
    {
        var player = LogIn();
        PurchaseRequest MakeRequest(string currency, int price) =>
            new()
            {
                storeId = "CoinStore",
                itemId = "Coins_1",
                virtualCurrency = currency,
                price = price,
            };
        // One gem too few, the right number in the wrong currency, a price of nothing, and a
        // negative price, which would add gems if it were simply subtracted.
        foreach (var (currency, price) in new[] { ("GM", 19), ("CN", 20), ("RM", 0), ("GM", -20) })
            Assert.That(TryAs<PurchaseAnswer>(player, "PurchaseItem", MakeRequest(currency, price)).error, Is.Not.Null);
        Assert.That(AskAs<PurchaseAnswer>(player, "PurchaseItem", MakeRequest("GM", 20)).items[0].itemId, Is.EqualTo("Coins_1"));
        // Compares all balances at once. This also proves that the four refused requests changed
        // nothing.
        Assert.That(
            GetBalances(player),
            Is.EqualTo(new Dictionary<string, int> { ["CN"] = SmallCatalogue.coins + 400, ["GM"] = SmallCatalogue.gems - 20 })
        );
        // The pack turns into coins at once and does not stay as an item.
        Assert.That(GetItems(player), Is.Empty);
    }

    [Test]
    public void CopiesCanBeConsumedUntilNoneIsLeft()
    {
        var player = LogIn();
        Call(player, "GrantTutorialTank");
        TakeTutorialChest(player);
        // One copy from the tutorial and two from the chest make three.
        int copies = GetItems(player)[tank]!.Value;
        // The tank is the only item the player owns, so the first entry is the right one.
        var id = AskAs<InventoryAnswer>(player, "GetUserInventory", new Nothing()).inventory[0].itemInstanceId;
        // More than there are is refused as a whole, not cut down to what is left. A negative
        // count would add copies and is refused too.
        Assert.That(Consume(copies + 1), Is.False);
        Assert.That(Consume(-1), Is.False);
        Assert.That(Consume(copies - 1), Is.True);
        Assert.That(GetItems(player)[tank], Is.EqualTo(1));
        // Unlike an upgrade, this may take the last copy, and the item then vanishes from the
        // inventory.
        Assert.That(Consume(1), Is.True);
        Assert.That(GetItems(player), Is.Empty);

        bool Consume(int count) =>
            TryAs<Nothing>(player, "ConsumeItem", new ConsumeRequest { itemInstanceId = id, consumeCount = count }).error == null;
    }

    [Test]
    public void AReceiptBringsItsPackOnce()
    {
        var player = LogIn();
        var receipt = StartPurchase(player, "Gems_1").receipt;
        // Started before the first one is finished, so that two open receipts exist for the same
        // pack.
        var second = StartPurchase(player, "Gems_1").receipt;
        AskAs<Nothing>(player, "FinishPurchase", new FinishPurchaseRequest { receipt = receipt });
        // Handing in the same receipt again is no error, but brings nothing more, as the balance
        // below shows.
        AskAs<Nothing>(player, "FinishPurchase", new FinishPurchaseRequest { receipt = receipt });
        // Finishing the first purchase starts the wait for the next pack, which also holds for a
        // receipt given out earlier.
        Assert.That(TryAs<Nothing>(player, "FinishPurchase", new FinishPurchaseRequest { receipt = second }).error, Is.Not.Null);
        // A receipt is of no use to another player.
        Assert.That(TryAs<Nothing>(LogIn("Bob"), "FinishPurchase", new FinishPurchaseRequest { receipt = second }).error, Is.Not.Null);
        Assert.That(GetBalances(player)["GM"], Is.EqualTo(SmallCatalogue.gems + 5));

        backend.time.Advance(TimeSpan.FromHours(1));
        // The pack can be bought every 20 hours. One has passed, so 19 remain, which is 68400
        // seconds.
        Assert.That(StartPurchase(player, "Gems_1").waitSeconds, Is.EqualTo(TimeSpan.FromHours(19).TotalSeconds));
        backend.time.Advance(TimeSpan.FromHours(19));
        Assert.That(StartPurchase(player, "Gems_1").receipt, Is.Not.Empty);
    }

    [Test]
    public void AStarterPackGreetsATierOnceWithEveryTankOfIt()
    {
        var player = LogIn();
        Assert.That(
            TryAs<StartPurchaseAnswer>(player, "StartPurchase", new StartPurchaseRequest { productId = "StarterPack_2" }).error,
            Is.Not.Null,
            "of another tier"
        );
        TakeStarterPack(player);
        // The pack stays in the inventory as an item without a count, beside the two copies it
        // brought.
        Assert.That(GetItems(player), Is.EqualTo(new Dictionary<string, int?> { [tank] = 2, ["StarterPack_1"] = null }));
        Assert.That(
            GetBalances(player),
            Is.EqualTo(new Dictionary<string, int> { ["CN"] = SmallCatalogue.coins + 100, ["GM"] = SmallCatalogue.gems + 10 })
        );
        // Refused already at the start, so no receipt for a second pack is given out.
        Assert.That(
            TryAs<StartPurchaseAnswer>(player, "StartPurchase", new StartPurchaseRequest { productId = "StarterPack_1" }).error,
            Is.Not.Null
        );
    }

    [Test]
    public void ASubscriptionLastsThirtyDays()
    {
        var player = LogIn();
        AskAs<Nothing>(player, "FinishPurchase", new FinishPurchaseRequest { receipt = StartPurchase(player, "ToyClub").receipt });
        backend.time.Advance(TimeSpan.FromDays(29));
        // Day 29 is within the thirty days. The two days added below make 31, and the item is
        // gone.
        Assert.That(GetItems(player), Contains.Key("ToyClub"));
        player = LogIn();
        backend.time.Advance(TimeSpan.FromDays(2));
        Assert.That(GetItems(player), Is.Empty);
    }

    /// <summary>
    /// Two chests bring the tutorial index to its end, after which chests of matches are accepted.
    /// The tutorial tank is not taken.
    /// </summary>
    private LoginAnswer FinishTutorial()
    {
        var player = LogIn();
        TakeTutorialChest(player);
        TakeTutorialChest(player);
        return player;
    }

    /// <summary>
    /// Slot 0 must be free. A refused grant is not checked by itself, but then there is no chest to
    /// open and the second line fails.
    /// </summary>
    private void TakeTutorialChest(LoginAnswer player)
    {
        Call(player, "GrantTutorialChest");
        Assert.That(Call(player, "OpenSlotChest", """{"chestSlotIndex":0,"useGems":1}"""), Is.Not.Null);
    }

    /// <summary>
    /// A purchase has two halves: the start gives a receipt, and only handing it in brings the
    /// pack.
    /// </summary>
    private void TakeStarterPack(LoginAnswer player) =>
        AskAs<Nothing>(player, "FinishPurchase", new FinishPurchaseRequest { receipt = StartPurchase(player, "StarterPack_1").receipt });

    private StartPurchaseAnswer StartPurchase(LoginAnswer player, string productId) =>
        AskAs<StartPurchaseAnswer>(player, "StartPurchase", new StartPurchaseRequest { productId = productId });

    /// <summary>
    /// The slot must hold a chest, as GetProperty throws for an empty one, which is written as {}.
    /// </summary>
    private static string? GetChest(System.Text.Json.JsonElement slots, int index) =>
        slots.GetProperty("Slots")[index].GetProperty("Chest").GetString();
}
