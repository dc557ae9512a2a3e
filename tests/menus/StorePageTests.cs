/*
 * Buys goods in the shipped store and checks the purse, the marks on the cards and that no window
 * or pending purchase stays behind. The set-up replaces the backend with one whose prices and
 * starting purse are fixed, so the sums in the tests can be worked out by hand. Cards are found by
 * their displayed name and clicked through their handlers inside the player's process, whereas
 * windows are mostly driven by scripted input. Failures come from the fault set on line, which has
 * to be in place before the purchase begins. The static helpers at the end work on live scene
 * objects and must be called within player.Run.
 */
using Backend;
using Game;
using Game.UI;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>The store of the shipped menu, against the real backend.</summary>
public sealed class StorePageTests : JourneyTest
{
    /// <summary>With 100 coins and 60 gems. Pip and Skitter cost 250 coins, Thimble 20 gems, and 1000 coins cost 50 gems.</summary>
    [SetUp]
    public void OpenTheStore()
    {
        // The catalogue is read first and then altered, so whatever is not overridden here keeps
        // its shipped value. The old backend is disposed of before its replacement is made, and
        // line must begin with the new one before Start sends the first request.
        var game = ReadCatalogue();
        backend.Dispose();
        backend = new(
            game with
            {
                newAccountCoins = 100,
                newAccountGems = 60,
                offerTerms = new Dictionary<TankRarity, OfferTerms>
                {
                    [TankRarity.Common] = new(copies: 3, coins: 250, gems: 20),
                    [TankRarity.Uncommon] = new(copies: 1, coins: 250, gems: 20),
                },
                stores = new Dictionary<string, IReadOnlyList<CatalogueProduct>>(game.stores)
                {
                    ["CoinStore"] =
                    [
                        MakeCoins("Coins_1", "GM", price: 50, amount: 1000),
                        MakeCoins("Coins_2", "RM", price: 0, amount: 7),
                        MakeCoins("Coins_3", "GM", price: 5, amount: 10),
                    ],
                },
            }
        );
        line.Begin(backend);
        Start();
        Do("click Choice/Guest", "click Tabs/StoreTab", "await TankOffer", "wait 0.5");
    }

    [Test]
    public void WhoLacksCoinsBuysThemWithGemsAndThenTheTank()
    {
        // Skitter costs 250 coins and the purse holds 100, so the purchase turns into the question
        // about the shortage.
        ClickCard("Skitter");
        Do("click BuyTank/Window/Buy", "await Shortage/Question", "wait 0.5");
        Assert.That(GetText("Shortage/Question/Title"), Is.EqualTo("Not Enough Coins"));
        Do("press Y", "wait 0.5");
        Assert.That(IsShown("Shortage/Question"), Is.False);

        // Handful is Coins_1 of the set-up: 1000 coins for 50 gems, which is enough for the tank.
        ClickCard("Handful");
        Do("click BuyCoins/Window/Buy", "click Purchase/Box/Great", "wait 0.5");
        ClickCard("Skitter");
        Do("click BuyTank/Window/Buy", "await Purchase/Box/Great");
        Assert.That(GetText("Purchase/Box/Amount"), Is.EqualTo("x3"));
        Do("click Purchase/Box/Great", "wait 0.5");
        // 100 + 1000 - 250 leaves 850 coins, and 60 - 50 leaves 10 gems. Pip is checked too, to
        // show that the mark goes to the bought tank alone.
        Assert.That((GetPurse(), IsMarked("Skitter"), IsMarked("Pip")), Is.EqualTo(("850 coins, 10 gems", true, false)));
        ClickCard("Skitter");
        Do("wait 0.5");
        Assert.That(IsShown("BuyTank/Window"), Is.False, "it is sold");
    }

    [Test]
    public void CopiesThatNoUpgradeNeedsAreNotForSale()
    {
        player.Run(static () => TanksPagePeer.UpgradeFully("Skitter"));
        player.Run(static () => Hub.progressionCollection.UpdateGems(60)); // refreshes the page
        // Skitter is marked as purchased though it was never bought here, because a fully upgraded
        // tank has no use for copies.
        Assert.That((IsMarked("Skitter"), IsMarked("Pip")), Is.EqualTo((true, false)));
        ClickCard("Skitter");
        Do("wait 0.5");
        Assert.That(IsShown("BuyTank/Window"), Is.False);
    }

    [Test]
    public void GemsAndTheStarterPackAreFree()
    {
        ClickCard("Pocketful");
        Do("click Purchase/Box/Great", "wait 0.5");
        // Pocketful adds 5 gems to the 60 and takes nothing for them.
        Assert.That(GetPurse(), Is.EqualTo("100 coins, 65 gems"));
        // The pack was taken moments ago, so a wait of 20 hours has just dropped below its full
        // length. Bowlful was not taken and has no countdown.
        Assert.That(GetTimeLeft("Pocketful"), Does.StartWith("19:59:"), "it comes back tomorrow");
        Assert.That(GetTimeLeft("Bowlful"), Is.Null);

        Do("click Tabs/PlayTab", "click PlayPage/StarterPack", "click StarterPack/Window/Buy", "wait 2");
        // The pack adds 100 coins and 10 gems to the 100 and 65 from before.
        Assert.That(GetPurse(), Is.EqualTo("200 coins, 75 gems"));
        Assert.That((IsShown("StarterPack/Window"), IsShown("PlayPage/StarterPack")), Is.EqualTo((false, false)));
    }

    [Test]
    public void CoinsWithoutAPriceInGemsComeFromThePurchasingService()
    {
        // Forgets the requests of the start and login, so the last check sees those of this
        // purchase.
        line.requests.Clear();
        ClickCard("Tinful");
        Do("click BuyCoins/Window/Buy", "click Purchase/Box/Great", "wait 0.5");
        // Tinful is Coins_2, priced in RM and not in GM; its 7 coins arrive and the gems stay at
        // 60.
        Assert.That(GetPurse(), Is.EqualTo("107 coins, 60 gems"));
        Assert.That(line.requests, Has.None.EndsWith("PurchaseItem"));
    }

    /// <summary>
    /// The purse is the one after a single payment: 60 - 20 gems for Thimble, 5 gems for the 10
    /// coins of Chestful, and 5 free gems from Pocketful. A null window means that the goods come
    /// without a question.
    /// </summary>
    [TestCase("Thimble", "BuyTank", "100 coins, 40 gems")]
    [TestCase("Chestful", "BuyCoins", "110 coins, 55 gems")]
    [TestCase("Pocketful", null, "100 coins, 65 gems")]
    public void APurchaseThatFailsLeavesNothingUpAndADoubleClickPaysOnce(string goods, string? window, string purse)
    {
        foreach (var fault in (Fault[])[Fault.Error, Fault.TimeOut])
        {
            line.fault = fault;
            ClickTwiceToBuy(goods, window);
            Do("wait 1");
            // Lifted before the checks, and the unchanged purse shows that the failed attempt
            // neither paid nor gave anything. The page must be free again, or the next round could
            // not click.
            line.fault = Fault.None;
            Assert.That((GetPurse(), IsBusy()), Is.EqualTo(("100 coins, 60 gems", false)), fault.ToString());
        }
        // The same goods must still be for sale after two failures, and four clicks in all, two to
        // buy and two to close, must count as one purchase.
        ClickTwiceToBuy(goods, window);
        Do("await Purchase/Box/Great", "wait 0.5");
        ClickTwice("Purchase/Box/Great");
        Do("wait 0.5");
        Assert.That((GetPurse(), IsBusy()), Is.EqualTo((purse, false)));
    }

    [Test]
    public void TheStarterPackIsGivenOnceWhateverFails()
    {
        Do("click Tabs/PlayTab");
        // The working round comes last. The purse check at the top of each round then proves that
        // the failed rounds before it gave nothing.
        foreach (var fault in (Fault[])[Fault.Error, Fault.TimeOut, Fault.None])
        {
            Assert.That(GetPurse(), Is.EqualTo("100 coins, 60 gems"));
            line.fault = fault;
            Do("click PlayPage/StarterPack", "await StarterPack/Window/Buy", "wait 0.3");
            ClickTwice("StarterPack/Window/Buy");
            Do("wait 2");
            line.fault = Fault.None;
            Assert.That(player.Run(static () => Hub.makingPurchase), Is.False, fault.ToString());
            // A failed purchase may leave the window open for another try; it is closed here so
            // that the next round can open it from the page.
            if (IsShown("StarterPack/Window"))
                Do("press Escape", "wait 0.5");
            Assert.That(IsBusy(), Is.False, fault.ToString());
        }
        // One grant over all rounds: 100 + 100 coins and 60 + 10 gems.
        Assert.That(GetPurse(), Is.EqualTo("200 coins, 70 gems"));
    }

    /// <summary>
    /// The operation is the request whose answer gets lost, a different one for each kind of goods.
    /// The backend has carried it out, so the purse must show the result of the purchase although
    /// the player was never told.
    /// </summary>
    [TestCase("Thimble", "BuyTank", "ExecuteCloudScript", "100 coins, 40 gems")]
    [TestCase("Chestful", "BuyCoins", "PurchaseItem", "110 coins, 55 gems")]
    [TestCase("Pocketful", null, "FinishPurchase", "100 coins, 65 gems")]
    public void APurchaseWhoseAnswerIsLostShowsInThePurse(string goods, string? window, string operation, string purse)
    {
        (line.fault, line.faultyPath) = (Fault.LostAnswer, operation);
        ClickTwiceToBuy(goods, window);
        Do("wait 1");
        Assert.That((GetPurse(), IsBusy()), Is.EqualTo((purse, false)));
    }

    [Test]
    public void TheQuestionNeverBuysAnotherOffer()
    {
        // The window is opened for Thimble, and then the list changes beneath it. A window that
        // remembered a position instead of the offer would now buy something else.
        ClickCard("Thimble");
        Do("await BuyTank/Window/Buy", "wait 0.5");
        player.Run(static () => Hub.store.tankStoreItems.Reverse()); // another offer may be in its place now
        player.Run(static () => Hub.store.tankStoreItems.RemoveAll(static offer => offer.tank.displayName == "Thimble"));
        line.requests.Clear();
        Do("click BuyTank/Window/Buy", "wait 0.5");
        // With its offer gone, confirming sends no request and the window goes away.
        Assert.That((line.requests.Count, IsBusy()), Is.EqualTo((0, false)));

        // Brings back the offers removed above for the second half.
        player.Run(static () => Hub.store.RefreshTankStore());
        Do("wait 0.5");
        ClickCard("Thimble");
        Do("await BuyTank/Window/Buy", "wait 0.5");
        // Buys the offer past its open window. A cost of 20 picks out Thimble, as Pip and Skitter
        // cost 250.
        player.Run(static () => Hub.PurchaseTankStoreItem(Hub.store.tankStoreItems.FindIndex(static offer => offer.cost == 20)));
        Do("click Purchase/Box/Great", "wait 0.5");
        Assert.That(IsBusy(), Is.False, "the window closes with its offer");
    }

    [Test]
    public void ThePlusOfAPurseOpensTheStoreAtItsCurrency()
    {
        Do("click Tabs/PlayTab", "click TopBar/Coins/More", "wait 0.3");
        Assert.That(GetPlace("Handful"), Is.InRange(0, 1280));
        Do("click TopBar/Gems/More", "wait 0.3");
        // The narrow range asks for the gems to be near the left edge, not merely somewhere in
        // view.
        Assert.That(GetPlace("Pocketful"), Is.InRange(0, 300));
        // Moving through the tabs must bring the list back to its start instead of leaving it
        // where the plus had scrolled to.
        Do("press E", "wait 0.5", "press Q", "press Q", "wait 0.5");
        Assert.That(
            player.Run(static () => AccountPeer.Find<StoreList>().GetComponent<ScrollView>()!.horizontalNormalizedPosition),
            Is.Zero
        );
    }

    [Test]
    public void AnOpenPageAllocatesNothingWhileNothingChanges()
    {
        Do("wait 1");
        // The query is lazy, so the three measurements of 20 frames run while Min asks for them.
        // Taking the smallest lets one of them contain a change of the countdown.
        var measured = Enumerable.Range(0, 3).Select(_ => player.Run(static () => AccountPeer.MeasureFrames(20)));
        Assert.That(measured.Min(), Is.Zero, "the countdown changes in one of them at most");
    }

    /// <summary>
    /// The price is filed under its currency, and the coins to hand out under "Amount". A product
    /// without a GM price cannot be paid for in gems.
    /// </summary>
    private static CatalogueProduct MakeCoins(string name, string currency, uint price, int amount) =>
        new(name, name, new Dictionary<string, uint> { [currency] = price }, new Dictionary<string, int> { ["Amount"] = amount });

    /// <summary>The button on a card of the store.</summary>
    private void ClickCard(string goods) => player.Run(goods, static goods => Click(FindButton(goods)));

    /// <summary>
    /// Goods without a window are bought by the card itself, so the work ends there. Otherwise the
    /// double click on the card must still lead to one window, whose Buy button is then clicked
    /// twice as well.
    /// </summary>
    private void ClickTwiceToBuy(string goods, string? window)
    {
        player.Run(goods, static goods => Twice(FindButton(goods)));
        if (window == null)
            return;
        Do($"await {window}/Window/Buy", "wait 0.3");
        ClickTwice(window + "/Window/Buy");
    }

    /// <summary>
    /// The object must be active and carry a Button; a wrong path fails here with an exception
    /// rather than being skipped.
    /// </summary>
    private void ClickTwice(string path) => player.Run(path, static path => Twice(ScriptedPlay.Find(path)!.GetComponent<Button>()!));

    private string GetPurse() => player.Run(static () => $"{Hub.progressionCollection.coins} coins, {Hub.progressionCollection.gems} gems");

    /// <summary>Something covers the page.</summary>
    private bool IsBusy() =>
        ((string[])["BuyTank/Dim", "BuyCoins/Dim", "StarterPack/Dim", "Purchase/Dim", "Purchase/Box", "Shortage/Dim"]).Any(IsShown)
        || player.Run(static () => Hub.makingPurchase);

    /// <summary>
    /// Works for tanks only: the cast throws for a card of coins or gems.
    /// </summary>
    private bool IsMarked(string tank) =>
        player.Run(tank, static tank => ((StoreListItemTank)FindCard(tank)).info.purchasedIndicator!.activeSelf);

    /// <summary>From the left edge of the screen.</summary>
    private float GetPlace(string package) => player.Run(package, static package => FindCard(package).transform.position.X);

    /// <summary>Until a free pack comes back; null when it can be taken.</summary>
    private string? GetTimeLeft(string package) =>
        player.Run(
            package,
            static package => FindCard(package) is StoreListItemCurrency { waiting.activeSelf: true } card ? card.timeLeft.text : null
        );

    // Inside the peer.

    private static StoreListItem FindCard(string goods) =>
        PlaySession
            .Find<StoreListItem>()
            .Single(card =>
                (card is StoreListItemTank tank ? tank.info.nameText : ((StoreListItemCurrency)card).currencyInfo.nameText).text == goods
            );

    /// <summary>
    /// Single demands exactly one button on the card, so a second one would fail the tests instead
    /// of being clicked by chance.
    /// </summary>
    private static Button FindButton(string goods)
    {
        var buttons = new List<Button>();
        FindCard(goods).sceneObject.GetComponentsBelow(buttons);
        return buttons.Single();
    }

    /// <summary>
    /// Calls the handler itself, so the card need not be scrolled into view first.
    /// </summary>
    private static void Click(Button button) => button.OnPointerClick(new());

    /// <summary>Both in one frame.</summary>
    private static void Twice(Button button)
    {
        Click(button);
        Click(button);
    }
}
