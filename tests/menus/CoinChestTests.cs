/*
 * Exercises the coin chest popup with a logged-in peer whose requests pass through a line that can
 * be made to fail. OpenScreens builds a bare canvas with the popup and the chest menu, and then
 * refreshes availability, on which every offer depends. The tests bring up the question with
 * Offer, answer it with AcceptTwice and compare the coins held by the peer with the starting
 * amount. Game state is read and changed inside _player.Run, and the lambdas there are static, so
 * values reach them as arguments.
 */
using Game;
using Game.Ads;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>The offer of a chest of coins between two lives, with a real backend.</summary>
public sealed class CoinChestTests : AccountTest
{
    private const int chestsPerDay = 2;

    private Peer _player = null!;

    [SetUp]
    public void OpenScreens()
    {
        _player = StartGame("coins", fresh: true);
        _player.Run(static () =>
        {
            Input.screenSize = new(1280, 720);
            AccountPeer.LogIn();
            var screen = new SceneObject("Screen");
            screen.AddComponent<Canvas>();
            SceneObject.Copy(Resources.Load<CoinChestPopup>("menus/CoinChestOffer")!, screen.transform);
            SceneObject.Copy(Resources.Load<ChestOpenMenu>("menus/ChestOpening")!);
        });
        Settle(_player);
        _player.Run(static () => Hub.RefreshCoinChestAvailable());
        Settle(_player);
    }

    [Test]
    public void AnAcceptedOfferOpensOneChest()
    {
        Offer();
        line.fault = Fault.TimeOut;
        AcceptTwice();
        Assert.That((GetCoins(), IsShown("Dim")), Is.EqualTo((coins, false)), "nothing stays up after a failure");
        line.fault = Fault.None;
        _player.Run(static () => Hub.RefreshCoinChestAvailable());
        Settle(_player);

        // The timed-out attempt must not use up the offer: after a refresh the same popup has to
        // come up again.
        Offer();
        // Counting from here leaves the failed attempt and the refresh out, so the difference of 1
        // belongs to the two clicks alone.
        int asked = line.requests.Count;
        AcceptTwice();
        Assert.That(line.requests.Count - asked, Is.EqualTo(1));
        Do("await Hint", "press Space", "wait 0.5");
        Assert.That((GetCoins() > coins, ChestIsOpening()), Is.EqualTo((true, false)));
    }

    [Test]
    public void AChestThatWasOpenedWithoutAnAnswerIsNotOfferedAgain()
    {
        for (int i = 0; i < chestsPerDay; i++)
        {
            // Each round loses the answer to one acceptance. After two rounds the daily number is
            // used up, although the client was told of neither chest.
            Offer();
            line.fault = Fault.LostAnswer;
            _player.Run(static () => popup.OnYesClicked());
            line.fault = Fault.None;
            Settle(_player);
        }
        _player.Run(static () => popup.CheckShow());
        // Gives a wrongly shown question time to appear; an immediate check would pass too easily.
        Do("wait 0.5");
        Assert.That(IsShown("Question"), Is.False);
    }

    [TestCase(AdvertOutcome.Finished, true)]
    [TestCase(AdvertOutcome.Skipped, false)]
    public void WithAdvertsTheChestCostsAFilm(AdvertOutcome outcome, bool opened)
    {
        _player.Run(outcome, static outcome => ChosenAdverts.Use(outcome));
        Offer();
        AcceptTwice();
        Assert.That(GetCoins() > coins, Is.EqualTo(opened));
    }

    [Test]
    public void WithoutAnAdvertToWatchThereIsNoOffer()
    {
        // Adverts are switched on here without choosing an outcome through ChosenAdverts, unlike
        // in the test above.
        _player.Run(static () => AdManager.adsEnabled = true);
        _player.Run(static () => popup.CheckShow());
        Do("wait 0.5");
        Assert.That(IsShown("Question"), Is.False);
    }

    private static CoinChestPopup popup => PlaySession.Find<CoinChestPopup>().Single();

    private void Offer()
    {
        _player.Run(static () => popup.CheckShow());
        Do("await Answers/Yes", "wait 0.5");
    }

    private void AcceptTwice()
    {
        // Both clicks happen in one Run, with no frame between them, so the second arrives while
        // the first is still being handled.
        _player.Run(static () =>
        {
            popup.OnYesClicked();
            popup.OnYesClicked();
        });
        Do("wait 0.5");
    }

    private int GetCoins() => _player.Run(static () => Hub.progressionCollection.coins);

    private bool ChestIsOpening() => _player.Run(static () => ChestOpenMenu.openingChest);

    private bool IsShown(string path) => _player.Run(path, static path => ScriptedPlay.Find(path) != null);

    private void Do(params string[] steps) => _player.Run(steps, static steps => ScriptedPlay.Run(steps));
}
