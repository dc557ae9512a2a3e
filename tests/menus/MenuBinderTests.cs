/*
 * Tests the binding between the account and the variable collections that screens read. Results
 * are read from MenuVariables. Commands go the other way, either as an index written into a
 * variable, by Command, or as an event of MenuEvents, by Send. Both let the backend answer before
 * they return, so a test can read the outcome at once. LogIn starts the binder and logs in before
 * each test, and the Describe methods turn several variables into one text, so that a failure
 * shows the whole state.
 */
using Game;
using Game.Matchmaking;
using Social;
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>What MenuVariables show of the account, and the commands that screens write into them.</summary>
public sealed class MenuBinderTests : AccountTest
{
    /// <summary>
    /// Written and read inside _player.Run only, because the test's own copy of this static would
    /// stay empty.
    /// </summary>
    private static string _failure = ""; // of the player's peer

    private Peer _player = null!;

    [SetUp]
    public void LogIn()
    {
        _player = StartGame("menu", fresh: true);
        _player.Run(static () =>
        {
            // The binder is started before the login, so that it is there when the account's data
            // arrives.
            MenuVariableUpdater.Initialize();
            AccountPeer.LogIn();
        });
        Settle(_player);
    }

    [Test]
    public void ScreensShowAndOpenTheChests()
    {
        Assert.That(Get("coins"), Is.EqualTo(coins));
        _player.Run(static () => AccountOperations.Do("take a tutorial chest"));
        Settle(_player);
        // The chest was taken directly from the backend's operations, past the menu; a new login
        // brings it into the variables.
        _player.Run(static () => AccountPeer.LogInAnew());
        Settle(_player);
        Assert.That(DescribeChest(), Is.EqualTo("occupied locked"));
        // Opening comes before unlocking on purpose: a locked chest must ignore it and stay as it
        // was.
        Command("openingChestIndex");
        Assert.That(DescribeChest(), Is.EqualTo("occupied locked"), "its time has not come");
        Command("unlockingChestIndex");
        Assert.That(DescribeChest(), Is.EqualTo("occupied"));
        Assert.That(_player.Run(static () => variables.GetDateTime("chestUnlockTime") > UtcClock.now));
        // Opens the chest before its unlock time, for one gem. The slot is empty afterwards, which
        // DescribeChest gives as an empty text.
        Command("unlockingInstantChestIndex");
        Assert.That((DescribeChest(), Get("gems")), Is.EqualTo(("", gems - 1)));
    }

    [Test]
    public void TheStarterPackIsOfferedOnceAndNotAtOnce()
    {
        Assert.That(Offer(), Is.False, "just logged in");
        // Three minutes pass in 4 frames of 45 seconds each.
        Peer.Step(seconds: 180, frames: 4, _player);
        // The two calls run in order: the first makes the offer and the second finds it already
        // made.
        Assert.That((Offer(), Offer()), Is.EqualTo((true, false)));
        Assert.That(
            _player.Run(static () =>
            {
                var pack = variables.customObjectVariables["starterPack"]!.value!;
                return (pack.GetBool("available"), pack.GetInt("tierIndex"), pack.customObjectListVariables["tanks"]!.count > 0);
            }),
            Is.EqualTo((true, 1, true))
        );
    }

    [Test]
    public void AMatchWhoseArenaIsMissingReturnsToTheMenu()
    {
        _player.Run(static () =>
        {
            // The title is appended and not assigned, so an error raised twice would show as a
            // doubled text and fail the comparison.
            MenuVariableUpdater.onFindMatchError += static (title, _) => _failure += title;
            MenuVariableUpdater.HostGame();
            Scenes.Load("Nowhere");
        });
        // The failed load is noticed only as frames run, and the error in the log has to be there
        // before it is expected below.
        Peer.Step(seconds: 0.1, frames: 30, _player);
        _player.Run(static () => TestLog.ExpectError("No Scene To Load: Nowhere"));
        Assert.That(_player.Run(static () => _failure), Is.EqualTo("Server Unavailable"));
    }

    [Test]
    public void ScreensShowAndOpenTheDailyChests()
    {
        Assert.That(DescribeDailyChests(), Is.EqualTo("0 of 30 stars, VIP now, asked"));
        // Three gifts of 10 stars make up the 30 that the chest requires.
        GiveStars(_player, 10);
        GiveStars(_player, 10);
        GiveStars(_player, 10);
        Assert.That(DescribeDailyChests(), Is.EqualTo("30 of 30 stars, VIP now, asked"));
        int before = Get("coins");
        Send("openStarChest");
        Send("openVIPChest");
        // Opening the star chest takes the count back to 0, and the VIP chest moves its next time
        // into the future, hence "VIP later". Coins must have grown from the two together.
        Assert.That((DescribeDailyChests(), Get("coins") > before), Is.EqualTo(("0 of 30 stars, VIP later, asked", true)));
        _player.Run(static () => AccountPeer.LogInAnew());
        Settle(_player);
        // The text no longer ends in "asked": the new login has cleared vipPopupVisible, while the
        // time of the next VIP chest is kept.
        Assert.That(DescribeDailyChests(), Is.EqualTo("0 of 30 stars, VIP later"), "each login asks anew");
    }

    [Test]
    public void TheStarterPackIsBoughtOnce()
    {
        int before = Get("gems");
        Send("purchaseStarterPack");
        Assert.That((Get("gems") > before, IsPackAvailable()), Is.EqualTo((true, false)));
    }

    [Test]
    public void AStarterPackThatFailsIsOfferedAgain()
    {
        // The purchase fails at the backend, so the gems must be unchanged and the pack must be on
        // offer again.
        line.fault = Fault.Error;
        Send("purchaseStarterPack");
        Assert.That((Get("gems"), IsPackAvailable()), Is.EqualTo((gems, true)));
    }

    [Test]
    public void LinksLeadToHelpAndToALetter()
    {
        Assert.That(_player.Run(static () => variables.GetBool("allowRestorePurchases")), Is.False);
        _player.Run(static () =>
        {
            // Links that would open a browser or a mail program are recorded in openedLink
            // instead.
            Platform.desktop = new AccountPeer.Clipboard();
            BuildSettings.settings!.helpPage = "https://example.org/help";
            BuildSettings.settings!.feedbackAddress = "team@example.org";
        });
        Send("helpWebpage");
        Assert.That(_player.Run(static () => AccountPeer.openedLink), Is.EqualTo("https://example.org/help"));
        Send("giveFeedback");
        Assert.That(
            _player.Run(static () => AccountPeer.openedLink),
            Does.StartWith(
                $"mailto:team@example.org?subject=Skirmora%20Feedback&body=Version%3A%201.0.0%0APF%3A%20{GetPlayerId(_player)}%0ADevice%3A%20"
            )
        );
        // Nothing is asserted after this. The event just has to be handled without an exception
        // where purchases can't be restored.
        Send("restorePurchases");
    }

    [Test]
    public void ScreensShowTheGamesOfTheSelectedRegion()
    {
        var friend = StartGame("friend");
        friend.Run(static () => AccountPeer.LogIn());
        Settle(friend);
        // Each asks the other, which makes them friends without either having to accept.
        _player.Run(GetPlayerId(friend), static id => SocialUser.localUser.SendFriendRequest(id));
        friend.Run(GetPlayerId(_player), static id => SocialUser.localUser.SendFriendRequest(id));
        Settle(_player);
        // The friend is given as a player of the first server, so Attic should show one player and
        // one friend, and Cellar none.
        StartServer(port: 9, region: "Attic", GetPlayerId(friend));
        StartServer(port: 8, region: "Cellar");
        _player.Run(static () => Matchmaker.RefreshAllRegions());
        // Eight seconds in 160 frames, or 50 ms each, leave time for the pings to go unanswered.
        // The selection then stays at -1.
        Peer.Step(seconds: 8, frames: 160, _player);
        Assert.That(
            _player.Run(static () => DescribeGames()),
            Is.EqualTo("Attic Cellar -1: "),
            "without an answer no region is the nearest"
        );

        _player.Run(static () => variables.Set("selectedRegion", 0));
        Assert.That(_player.Run(static () => DescribeGames()), Is.EqualTo("Attic Cellar 0: 1/64 -1 ms 0 bars, 1 friends"));
        _player.Run(static () => variables.Set("viewingAvailableGames", true));
        // The flag must be up as soon as the list opens, before any frame has run, and down again
        // once the refresh has ended.
        Assert.That(_player.Run(static () => variables.GetBool("gamesRefreshing")));
        Peer.Step(seconds: 8, frames: 160, _player);
        Assert.That(_player.Run(static () => variables.GetBool("gamesRefreshing")), Is.False);
        _player.Run(static () => variables.Set("selectedRegion", 1));
        Assert.That(_player.Run(static () => DescribeGames()), Is.EqualTo("Attic Cellar 1: 0/64 -1 ms 0 bars, 0 friends"));

        // No row has the index 7. The command must still come to rest at -1, and no loading screen
        // may appear.
        _player.Run(static () => variables.Set("joiningGame", 7));
        Assert.That((Get("joiningGame"), _player.Run(static () => PlaySession.IsShown<LoadingScreen>())), Is.EqualTo((-1, false)));
    }

    /// <summary>
    /// Each pair of cases lies at a border: 59 ms still has three bars and 60 has two, 179 has one
    /// and 180 none. A ping of -1 means no answer and gets none either, although it is the smallest
    /// number.
    /// </summary>
    [TestCase(-1, 0)]
    [TestCase(59, 3)]
    [TestCase(60, 2)]
    [TestCase(179, 1)]
    [TestCase(180, 0)]
    public void TheSignalHasABarForEach60Milliseconds(int ping, int bars) => Assert.That(GamesList.GetBars(ping), Is.EqualTo(bars));

    private static GlobalVariableCollection variables => GlobalVariableCollection.variableCollections["MenuVariables"]!;

    /// <summary>
    /// Gives the region names, the selected index and one entry for each game, for example "Attic
    /// Cellar 0: 1/64 -1 ms 0 bars, 1 friends". With no region selected the part after the colon is
    /// empty.
    /// </summary>
    private static string DescribeGames()
    {
        var regions = variables.stringListVariables["regionNames"]!;
        var games = variables.customObjectListVariables["games"]!;
        var names = Enumerable.Range(0, regions.count).Select(i => regions[i]!.value);
        var rows = Enumerable
            .Range(0, games.count)
            .Select(i => games[i]!.value!)
            .Select(static game =>
                $"{game.GetInt("players")}/{game.GetInt("maxPlayers")} {game.GetInt("ping")} ms {game.GetInt("bars")} bars, {game.stringListVariables["friendNames"]!.count} friends"
            );
        return $"{string.Join(" ", names)} {variables.GetInt("selectedRegion")}: {string.Join("; ", rows)}";
    }

    /// <summary>
    /// Times are compared with the clock at the moment of the call. "later" after the stars means
    /// the star chest isn't available yet; "asked" means the VIP popup is flagged as visible.
    /// </summary>
    private string DescribeDailyChests() =>
        _player.Run(static () =>
        {
            var chest = variables.customObjectVariables["starChest"]!.value!;
            return $"{chest.GetInt("stars")} of {chest.GetInt("requiredStars")} stars"
                + (chest.GetDateTime("availableTime") > UtcClock.now ? " later" : "")
                + (variables.GetDateTime("nextVIPChestTime") > UtcClock.now ? ", VIP later" : ", VIP now")
                + (variables.GetBool("vipPopupVisible") ? ", asked" : "");
        });

    private bool IsPackAvailable() => _player.Run(static () => variables.customObjectVariables["starterPack"]!.value!.GetBool("available"));

    /// <summary>
    /// Sends the event as a button on a screen would, then waits for the backend's answer. An
    /// unknown name fails with an exception.
    /// </summary>
    private void Send(string name)
    {
        _player.Run(name, static name => EventListAsset.eventLists["MenuEvents"]!.events[name]!.Send());
        Settle(_player);
    }

    /// <summary>
    /// Not a mere question: a call that returns true uses the offer up, so the number and order of
    /// calls matter.
    /// </summary>
    private bool Offer() => _player.Run(static () => MenuVariableUpdater.CheckShowTierStarterPack());

    private int Get(string name) => _player.Run(name, static name => variables.GetInt(name));

    /// <summary>For the first slot. The variable rests again at once.</summary>
    private void Command(string name)
    {
        // Writes index 0. The value must be back at -1 before Settle runs, so the binder resets it
        // during the write itself, and the same index can be sent again later.
        _player.Run(name, static name => variables.Set(name, 0));
        Assert.That(Get(name), Is.EqualTo(-1));
        Settle(_player);
    }

    /// <summary>
    /// Looks at the first slot only. An empty slot gives "" whatever its lock says, and an occupied
    /// one "occupied" or "occupied locked".
    /// </summary>
    private string DescribeChest() =>
        _player.Run(static () =>
        {
            var chest = variables.customObjectListVariables["chests"]![0]!.value!;
            return !chest.GetBool("occupied") ? "" : "occupied" + (chest.GetBool("locked") ? " locked" : "");
        });
}
