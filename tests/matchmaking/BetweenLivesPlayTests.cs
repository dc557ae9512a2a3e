/*
 * Plays through the time between a death and the next tank, with a dedicated server, a backend and
 * one or two clients as peers in a MatchmadeMatch. The setup brings Ada into a match with her
 * first tank. Tests then kill her on the server, answer the questions on her screen with scripted
 * clicks and keys, and drop her in again. What counts is mostly read from the server through
 * GetTank and GetTeam, so that a screen which merely looks right does not pass. Questions cover
 * the arena, so they have to be answered or refused before dropIn can work.
 */
using Backend;
using Game;
using Game.Ads;
using Social;
using Tests.Account;
using Tests.OfMenus;

namespace Tests.OfMatchmaking;

/// <summary>What a player does between two lives in a match on a dedicated server, with clicks on the shipped screens.</summary>
public sealed class BetweenLivesPlayTests
{
    /// <summary>
    /// Steps for Do, one per line. The click lands in the arena and chooses where to come down; the
    /// last wait leaves time for the landing.
    /// </summary>
    private const string dropIn = "await Respawn/Prompt\nwait 1\nclick 660 345\nwait 4";
    /// <summary>
    /// Leaves the match through the pause question and closes what the menu shows afterwards, such
    /// as the question for a name.
    /// </summary>
    private const string leave =
        "wait 0.5\npress Escape\nawait Pause/Question\nwait 0.3\npress Y\nawait NewName/Question\nwait 0.5\npress Escape\nwait 0.5\npress Escape\nwait 0.5";

    private MatchmadeMatch _match = null!;
    private Peer _server = null!;
    private Peer _ada = null!;

    [SetUp]
    public void SpawnInAMatch() => SpawnInAMatch(AccountTest.ReadCatalogue());

    private void SpawnInAMatch(Catalogue catalogue)
    {
        // Enough coins and gems that the purchases in the tests do not fail for want of money.
        _match = new(catalogue with { newAccountCoins = 20_000, newAccountGems = 2_000 });
        // The server gets two seconds before the client connects, which then finds a match to
        // join.
        _server = _match.StartServer();
        _match.Advance(seconds: 2);
        _ada = _match.AddClient();
        _match.Advance(seconds: 1);
        _match.Do(_ada, "click PlayPage/Play", dropIn);
        Assert.That(GetTank(), Is.EqualTo("Pip, level 0"));
    }

    [TearDown]
    public void EndMatch() => _match.Dispose();

    [Test]
    public void ATankThatIsChosenAndUpgradedOnThePageSpawnsNext()
    {
        BuyTanks();
        Die();
        RefuseCoinChest();
        // Picks a tank that is not in use and has more than one card, so that it can be upgraded.
        // Its name goes out as a string and back in as an argument, because static lambdas capture
        // nothing.
        var tank = _ada.Run(static () =>
            Game
                .Settings.Tank.enabledTanks.First(static tank =>
                    tank != Game.Settings.Tank.selectedSettings
                    && SocialUserTankUpgradeProgressCollection.progressionCollection[tank].collectionCount > 1
                )
                .displayName
        );
        _match.Do(_ada, "await Respawn/Prompt", "click TanksTab", "wait 0.3");
        _ada.Run(tank, static tank => TanksPagePeer.Click(tank));
        // The last click hits the top of the page. It must not count as a choice of place in the
        // arena behind it, so there is still no tank.
        _match.Do(_ada, "click TankPopup/Upgrade", "wait 0.5", "click TankPopup/Use", "wait 0.5", "click 640 30", "wait 0.5");
        Assert.That(GetTank(), Is.EqualTo("none"), "a click on a page drops no tank");
        _match.Do(_ada, "click ArenaTab", dropIn);
        Assert.That(GetTank(), Is.EqualTo(tank + ", level 1"));
    }

    [Test]
    public void ATankThatIsBoughtBetweenTwoLivesSpawnsNext()
    {
        // The setup has already begun a match with the usual catalogue. It is ended here, as the
        // field is overwritten and the teardown disposes just the second one.
        _match.Dispose();
        SpawnInAMatch(OfferTanksOfAllTiers());
        Die();
        RefuseCoinChest();
        BuyTanks();
        // A tank above the lowest tier is one that the player can own only through the purchase
        // just made.
        var tank = _ada.Run(static () =>
            Game
                .Settings.Tank.enabledTanks.First(static tank =>
                    tank.tier > TankTier.Tier0 && SocialUserTankUpgradeProgressCollection.progressionCollection[tank].owned
                )
                .displayName
        );
        _match.Do(_ada, "await Respawn/Prompt", "click TanksTab", "wait 0.3");
        _ada.Run(tank, static tank => TanksPagePeer.Click(tank));
        _match.Do(_ada, "click TankPopup/Use", "wait 0.5", "click ArenaTab", dropIn);
        Assert.That(GetTank(), Is.EqualTo(tank + ", level 0"));
    }

    private static Catalogue OfferTanksOfAllTiers()
    {
        var catalogue = AccountTest.ReadCatalogue();
        // The costs stand both in the catalogue and as text in its title data, and both have to
        // agree. The dictionary is copied, so the catalogue that was read keeps its own.
        var titleData = new Dictionary<string, string>(catalogue.titleData) { ["TierCosts"] = "[0, 0]" };
        return catalogue with { tierCosts = [0, 0], titleData = titleData };
    }

    [Test]
    public void TheKeysShowEmojisToOthers()
    {
        var ben = _match.AddClient();
        _match.Do(ben, "click PlayPage/Play", "await Respawn/Prompt");
        // Ben has not dropped in himself; the server puts him beside Ada so that he can see what
        // she shows.
        _server.Run((GetId(ben), GetId(_ada)), static players => MatchSteps.SpawnBeside(players.Item1, players.Item2));
        _match.Advance(seconds: 4);
        _match.Do(_ada, "press Digit3", "wait 0.5");
        Assert.That(ben.Run(GetId(_ada), static id => MatchSteps.GetShownEmoji(id)), Is.EqualTo("Emoji3_Wow"));
    }

    /// <param name="adverts">How the player watches them; null without any.</param>
    [TestCase(null, 6), TestCase(AdvertOutcome.Finished, 6), TestCase(AdvertOutcome.Skipped, 3)]
    public void OneKeyAnswersEachQuestionBetweenADeathAndTheNextTank(AdvertOutcome? adverts, int capsules)
    {
        for (int i = 0; i < 3; i++)
            GiveCapsule();
        if (adverts is { } outcome)
            _ada.Run(outcome, static outcome => ChosenAdverts.Use(outcome));
        Die();
        // Opening waits for another key, so the capsules can still be counted as unopened here.
        _match.Do(_ada, "await Offer/Window", "wait 1.5", "press Y", "await Capsules/Front/OpenAll", "wait 10");
        Assert.That(
            _ada.Run(static () => PlaySession.Find<EngramOpenModel>().Count(static capsule => !capsule.opened)),
            Is.EqualTo(capsules)
        );
        _match.Do(_ada, "press Space", "await Capsules/Front/Hint", "wait 10", "press Space", "wait 0.5");
        PassNewTanks();

        // The coin chest brings an advert too. Even the player who skipped the first has to finish
        // this one to get the coins.
        if (adverts != null)
            _ada.Run(static () => ChosenAdverts.Use(AdvertOutcome.Finished));
        int coins = GetCoins();
        _match.Do(_ada, "await CoinChest/Question", "wait 0.5", "press Y", "await ChestOpening/Front/Hint", "press Space", "wait 1");
        // The key that closes the chest must not drop a tank as well.
        Assert.That((GetCoins() > coins, GetTank()), Is.EqualTo((true, "none")));
        _match.Do(_ada, dropIn);
        Assert.That(GetTank(), Is.EqualTo("Pip, level 0"));
    }

    /// <summary>
    /// How many new tanks the capsules bring is left open, so this goes on until no popup is shown.
    /// </summary>
    private void PassNewTanks()
    {
        while (_ada.Run(static () => PlaySession.IsShown<Game.UI.NewTankPopup>()))
            _match.Do(_ada, "press Space", "wait 0.5");
    }

    private int GetCoins() => _ada.Run(static () => SocialUserTankUpgradeProgressCollection.progressionCollection.coins);

    /// <summary>The backend does what it is asked, but its answers get lost. Each button is clicked twice.</summary>
    [Test]
    public void LostAnswersCloseTheOpenings()
    {
        // The capsule and the bought tanks make sure that there is an offer to accept and an
        // upgrade to buy.
        GiveCapsule();
        BuyTanks();
        Die();
        _match.Do(_ada, "await Offer/Window", "wait 1.5");
        ClickWithoutAnswer("Offer/Window/Answers/Yes");
        _match.Do(_ada, "await CoinChest/Question", "wait 0.5");
        ClickWithoutAnswer("CoinChest/Question/Answers/Yes");

        _match.Do(_ada, "click TanksTab", "wait 0.3");
        _ada.Run(static () => TanksPagePeer.Click("Pip"));
        _match.Do(_ada, "await TankPopup/Upgrade", "wait 0.5");
        ClickWithoutAnswer("TankPopup/Upgrade");
        _match.Do(_ada, "click ArenaTab", dropIn);
        // Level 1 and not 2, although the button was clicked twice: the first request took effect
        // and the second must not buy again.
        Assert.That(GetTank(), Is.EqualTo("Pip, level 1"), "nothing covers the arena, and the server knows of the upgrade");

        // The client never got the answer to its upgrade, so it has to fetch the level before it
        // can agree with the server.
        _ada.Run(static () => SocialUser.localUser.RefreshInventory());
        _match.Advance(seconds: 0.5);
        Assert.That(
            _ada.Run(static () =>
                SocialUserTankUpgradeProgressCollection.progressionCollection[Game.Settings.Tank.selectedSettings!].upgradeLevel
            ),
            Is.EqualTo(1)
        );
    }

    /// <summary>
    /// Answers get lost just for this second, so that the steps that follow are answered as usual.
    /// </summary>
    private void ClickWithoutAnswer(string button)
    {
        _match.backend.losesAnswers = true;
        _ada.Run(button, static button => ScriptedPlay.ClickTwice(button));
        _match.Advance(seconds: 1);
        _match.backend.losesAnswers = false;
    }

    [Test]
    public void WhoeverLeavesWhileAChestOpensCanOpenTheNextOne()
    {
        Die();
        // The answer is kept back until the player is in the menu and delivered there, where the
        // opening that asked for it is gone. A chest in the menu must still open.
        _match.backend.holdsAnswers = true;
        _match.Do(_ada, "click CoinChest/Question/Answers/Yes", leave);
        _match.backend.holdsAnswers = false;
        _match.backend.Deliver();
        _match.Do(_ada, "wait 0.5", "click Free/First/Open", "await Opening/Front/Hint");
    }

    [Test]
    public void CapsulesThatFailAfterTheMatchDoNotDisturbTheNextOne()
    {
        GiveCapsule();
        Die();
        // Drops the requests to open capsules, so that they fail by timeout and not at once.
        _match.losesRequest = static (_, body) => body.Contains("OpenPickups");
        _match.requestTimeout = 20;
        _match.Do(_ada, "await Offer/Window", "wait 1.5", "press Y", leave, "click PlayPage/Play", dropIn);
        Assert.That(GetTank(), Is.EqualTo("Pip, level 0"));
        // The waits in leave and dropIn come to 7.3 s. With these 15 the timeout of 20 s passes
        // during the second match, where its failure must not bring up a question.
        _match.Advance(seconds: 15);
        Assert.That(_ada.Run(static () => ScriptedPlay.Find("CoinChest/Question") == null), "no offer during the fight");
    }

    [Test]
    public void TheStarterPackComesBeforeTheCoinChestAndOnlyOnce()
    {
        Die();
        RefuseCoinChest();
        _match.Do(_ada, "click TanksTab");
        // The first death led straight to the coin chest. After these three minutes the next one
        // brings the starter pack first.
        ReadForThreeMinutes();
        _match.Do(_ada, "click ArenaTab", dropIn);
        Die();
        _match.Do(_ada, "await StarterPack/Window", "wait 0.5", "press Enter", "await ChestOpening/Front/Hint", "press Space", "wait 1");
        PassNewTanks();
        _match.Do(_ada, dropIn);
        Assert.That(GetTank(), Is.EqualTo("Pip, level 0"), "nothing covers the arena");
        Die();
        // Waits for the coin chest as the first question, which shows that the pack is not offered
        // again.
        RefuseCoinChest();
    }

    [Test]
    public void WhoeverReadsTheTeamsIsNotIdle()
    {
        Die();
        RefuseCoinChest();
        _match.Do(_ada, "press T", "await Teams/Window");
        ReadForThreeMinutes();
        // The window would be gone if the server had disconnected the player during the 180
        // seconds.
        Assert.That(_ada.Run(static () => ScriptedPlay.Find("Teams/Window") != null));
    }

    /// <summary>The server disconnects those of whom it hears nothing for 90 seconds.</summary>
    private void ReadForThreeMinutes()
    {
        for (int minute = 0; minute < 3; minute++)
        {
            _match.Advance(seconds: 60, frames: 5);
            // Input once a minute stays below the 90 seconds. The spot is at the top of the
            // picture, where a click changes nothing.
            _match.Do(_ada, "click 640 30");
        }
    }

    /// <summary>
    /// The server gives the capsule and the client is then told of it by name, since each peer has
    /// its own statics and inventory.
    /// </summary>
    private void GiveCapsule()
    {
        _server.Run(GetId(_ada), static id => MatchSteps.GiveCapsule(id));
        _match.Advance(seconds: 0.2);
        _ada.Run(
            _server.Run(static () => MatchSteps.givenCapsule),
            static name => SocialUserTankUpgradeProgressCollection.engramInventory.OnEngramDropped(Engram.Get(name)!)
        );
    }

    /// <summary>The server does not answer when it refuses.</summary>
    [Test]
    public void ATeamThatFillsUpDuringTheClickCanBeJoinedLater()
    {
        var ben = _match.AddClient();
        _match.Do(ben, "click PlayPage/Play", "await Respawn/Prompt");
        Die();
        RefuseCoinChest();
        _match.Do(_ada, "await Respawn/Prompt", "press T", "await Ground/Join", "wait 0.5");
        // The window already offers the place when the team fills up, so the click asks for one
        // that no longer exists.
        _server.Run(GetId(ben), static id => FillTeam(id));
        _match.Do(_ada, "click Ground/Join", "wait 1");
        Assert.That(GetTeam(_ada), Is.Not.EqualTo(GetTeam(ben)));
        // Moves the player with the last index, one of the idle ones just added, into Ada's team.
        // That frees a place beside Ben, and the same button must work again.
        _server.Run(GetId(_ada), static id => TankPlayer.GetPlayer(TankPlayer.playerCount - 1).JoinTeam(MatchSteps.Find(id).team));
        _match.Do(_ada, "wait 3", "click Ground/Join", "wait 1");
        Assert.That(GetTeam(_ada), Is.EqualTo(GetTeam(ben)));
    }

    private static void FillTeam(string userId)
    {
        var team = MatchSteps.Find(userId).team;
        // Three idle players and Ben fill the team.
        for (int i = 0; i < 3; i++)
            App.IdlePlayers.Add().JoinTeam(team);
    }

    private int GetTeam(Peer player) => _server.Run(GetId(player), static id => MatchSteps.Find(id).team.teamId);

    /// <summary>
    /// Destroys the tank on the server and passes the screen with the place. The next question is
    /// left to the caller, as it depends on what was given or bought before.
    /// </summary>
    private void Die()
    {
        _server.Run(GetId(_ada), static id => MatchSteps.Find(id).tank.SelfDestruct());
        _match.Do(_ada, "await Killed/Place", "wait 1", "press Space");
    }

    /// <summary>
    /// Buys at the backend without clicks, then closes the box that shows what came.
    /// </summary>
    private void BuyTanks()
    {
        _ada.Run(static () => MatchSteps.BuyAllOffers());
        _match.Do(_ada, "await Box/Great", "wait 0.5", "press Space", "wait 0.5");
    }

    private void RefuseCoinChest() => _match.Do(_ada, "await CoinChest/Question", "wait 0.3", "press Escape", "wait 0.3");

    /// <summary>
    /// Asks the server what the player drives. An unknown player and one without a tank both give
    /// "none".
    /// </summary>
    private string GetTank() =>
        _server.Run(
            GetId(_ada),
            static id =>
                MatchSteps.Find(id) is { tank.isNullReference: false } player
                    ? $"{player.tankSettings!.displayName}, level {player.tank.upgradeLevel}"
                    : "none"
        );

    /// <summary>
    /// The id by which the server finds the player; it is known to the client that signed in.
    /// </summary>
    private static string GetId(Peer player) => player.Run(static () => SocialUser.localUser.playerId)!;
}
