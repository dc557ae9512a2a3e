/*
 * Sends the same request from sixteen threads at the same moment and counts how many succeed. Each
 * test first brings its players, on one thread, to a point where the expected number of successes
 * is known. CountSuccesses then holds all threads at a barrier, releases them together and returns
 * the count. Balances read afterwards show whether the price and the goods match that count.
 */
using BackendPlatform.Service;

namespace Tests.BackendTests;

/// <summary>Who presses a button many times at once gets one thing for one price.</summary>
public sealed class DoublePressTests : BackendTest
{
    private const int presses = 16;

    /// <summary>
    /// The arguments belong to what Prepare sets up for the same function, such as slot 1 for the
    /// two chest functions.
    /// </summary>
    [TestCase("GrantTutorialTank", null)]
    [TestCase("GrantTutorialChest", null)]
    [TestCase("upgradeTank", """{"tankItemId":"Tank_Common"}""")]
    [TestCase("StartTimerSlotChest", """{"chestSlotIndex":1}""")]
    [TestCase("OpenSlotChest", """{"chestSlotIndex":1,"useGems":1}""")]
    [TestCase("OpenPickups", """{"doublePickups":0}""")]
    [TestCase("OpenFreeChest", null)]
    [TestCase("OpenStarChest", null)]
    [TestCase("OpenVIPChest", """{"utcOffset":0}""")]
    [TestCase("OpenCoinChest", """{"utcOffset":0}""")]
    [TestCase("PurchaseFromTankStore", """{"index":0}""")]
    public void AFunctionSucceedsOnce(string function, string? arguments)
    {
        var player = LogIn();
        Prepare(player, function);
        // Call gives null for a refusal, so this counts the answers that brought something.
        Assert.That(CountSuccesses(() => Call(player, function, arguments) != null), Is.EqualTo(1));
    }

    [Test]
    public void APackIsBoughtAsOftenAsTheGemsAllow()
    {
        var player = LogIn();
        var request = new PurchaseRequest
        {
            itemId = "Coins_1",
            storeId = "CoinStore",
            virtualCurrency = "GM",
            price = 20,
        };
        int bought = CountSuccesses(() => TryAs<PurchaseAnswer>(player, "PurchaseItem", request).error == null);
        // Rounded down, since a rest below 20 gems buys nothing. With sixteen presses this holds
        // only while the gems pay for at most sixteen packs.
        Assert.That(bought, Is.EqualTo(SmallCatalogue.gems / 20));
        Assert.That(GetBalances(player)["CN"], Is.EqualTo(SmallCatalogue.coins + bought * 400));
    }

    [Test]
    public void AReceiptIsGrantedOnce()
    {
        var player = LogIn();
        var purchase = AskAs<StartPurchaseAnswer>(player, "StartPurchase", new StartPurchaseRequest { productId = "Gems_1" });
        var request = new FinishPurchaseRequest { receipt = purchase.receipt };
        // Every press succeeds, because a receipt that is handed in again is answered without an
        // error. Only the gems below show that it was granted once.
        Assert.That(CountSuccesses(() => TryAs<Nothing>(player, "FinishPurchase", request).error == null), Is.EqualTo(presses));
        Assert.That(GetBalances(player)["GM"], Is.EqualTo(SmallCatalogue.gems + 5));
    }

    [Test]
    public void OnePlayerGetsANameOrTheLastPlace()
    {
        var players = Enumerable.Range(0, presses).Select(number => LogIn("Player" + number)).ToList();
        var name = new DisplayNameMessage { displayName = "Lucky Kettle" };
        // The first increment gives 0 and the last 15, so each thread acts for a different player.
        // It has to be set back before the second round.
        int next = -1;
        Assert.That(
            CountSuccesses(() =>
                TryAs<DisplayNameMessage>(players[Interlocked.Increment(ref next)], "UpdateUserTitleDisplayName", name).error == null
            ),
            Is.EqualTo(1)
        );

        var lobby = StartServer(players: "ABC"); // one of two places
        next = -1;
        Assert.That(
            CountSuccesses(() =>
                AskAs<MatchmakeAnswer>(
                    players[Interlocked.Increment(ref next)],
                    "Matchmake",
                    new MatchmakeRequest { lobbyId = lobby }
                ).status == MatchmakeStatus.Complete
            ),
            Is.EqualTo(1)
        );
    }

    /// <summary>Lets the player have what the function needs, once.</summary>
    private void Prepare(LoginAnswer player, string function)
    {
        // Functions without a case need nothing, as a new player can use them right away. The
        // others get enough for one success and too little for a second.
        switch (function)
        {
            case "upgradeTank":
                // The pack brings two copies: one pays for the first upgrade, the other is the
                // tank itself.
                var pack = AskAs<StartPurchaseAnswer>(player, "StartPurchase", new StartPurchaseRequest { productId = "StarterPack_1" });
                AskAs<Nothing>(player, "FinishPurchase", new FinishPurchaseRequest { receipt = pack.receipt });
                break;
            case "StartTimerSlotChest" or "OpenSlotChest":
                // Two tutorial chests finish the tutorial, before which the server's chests are
                // refused.
                for (int i = 0; i < 2; i++)
                {
                    Call(player, "GrantTutorialChest");
                    Call(player, "OpenSlotChest", """{"chestSlotIndex":0,"useGems":1}""");
                }
                // Two chests fill slots 0 and 1, and the presses go to slot 1.
                Grant<GiveChestAnswer>("GivePlayerChest", player);
                Grant<GiveChestAnswer>("GivePlayerChest", player);
                break;
            case "OpenPickups":
                Grant<GiveEngramAnswer>("GivePlayerEngram", player);
                break;
            case "OpenStarChest":
                // Enough for one chest of ten stars, not for two.
                Grant<GiveStarsAnswer>("GivePlayerStars", player, stars: 15);
                break;
            case "OpenCoinChest":
                // Two of these open in a day. One is used up here, so one is left for the presses.
                Call(player, "OpenCoinChest", """{"utcOffset":0}""");
                break;
            case "PurchaseFromTankStore":
                // Nothing can be bought before the store has made its offers.
                Call(player, "GetTankStore", """{"utcOffset":0}""");
                break;
        }
    }

    private static int CountSuccesses(Func<bool> press)
    {
        using var start = new Barrier(presses);
        var threads = Enumerable
            .Range(0, presses)
            .Select(_ =>
                Task.Factory.StartNew(
                    () =>
                    {
                        // No press begins before all sixteen threads are here. With threads from
                        // the pool this could wait long for the pool to grow, hence LongRunning
                        // above.
                        start.SignalAndWait();
                        return press();
                    },
                    TaskCreationOptions.LongRunning
                )
            )
            .ToArray();
        // Waits for all threads, so the barrier is disposed only after its last use.
        return Task.WhenAll(threads).Result.Count(static success => success);
    }
}
