/*
 * Checks the page of tanks, its popup, its variables and the badge on its tab, with tanks and
 * copies granted by a backend. The set-up opens the page and grants the tutorial tank, Pip, which
 * is the one the tests go on to upgrade. TanksPagePeer does the work inside the player's process
 * and returns short descriptions to compare. After a step that sends a request, Settle must run
 * before the result is read.
 */
using Social;
using Tests.Account;

namespace Tests.OfMenus;

/// <summary>The shipped page of tanks, its variables and its tab, for a player whose tanks come from a real backend.</summary>
public sealed class TanksPageTests : AccountTest
{
    private Peer _player = null!;

    [SetUp]
    public void OpenPage()
    {
        _player = StartGame("Ada", fresh: true);
        _player.Run(static () => TanksPagePeer.Open());
        Settle(_player);
        // Granted after the page has opened and settled, so the page has to take up a tank that
        // arrives later.
        _player.Run(static () => Hub.GrantTutorialTank(static _ => { }));
        Settle(_player);
    }

    [Test]
    public void TheListShowsEveryTankInItsTier()
    {
        const string rows = """
            1: Pip used, Skitter unknown, Thimble unknown
            2 faded: Anvil unknown, Needle unknown, Burr unknown
            3 faded: Carousel unknown, Mantis unknown, Rook unknown
            """;
        Assert.That(_player.Run(static () => TanksPagePeer.DescribeRows()), Is.EqualTo(rows));

        // 150 XP opens the second tier but not the third, so one "faded" disappears from the
        // expected rows.
        _player.Run(static () => Hub.playerProgress.RefreshProgress(new Dictionary<string, string> { ["XP"] = "150" }));
        Assert.That(_player.Run(static () => TanksPagePeer.DescribeRows()), Is.EqualTo(rows.Replace("2 faded", "2")));
    }

    /// <summary>
    /// With two rows, the first two tanks share x = -86 at y = 94 and -94, and the third starts a
    /// new column at x = 86.
    /// </summary>
    [Test]
    public void ATierFillsItsColumnsOneAfterTheOther() =>
        Assert.That(_player.Run(static () => TanksPagePeer.DescribeGrid(rows: 2)), Is.EqualTo("352x376: -86 94, -86 -94, 86 94"));

    /// <summary>
    /// A list of 600 has room for the row's full 524; at 400 the row shrinks to the width of the
    /// list.
    /// </summary>
    [TestCase(600, 524), TestCase(400, 400)]
    public void ARowWithManyTanksGetsSmallerToFitItsList(float listWidth, float rowWidth) =>
        Assert.That(_player.Run(listWidth, static width => TanksPagePeer.GetRowWidth(width)), Is.EqualTo(rowWidth).Within(0.01f));

    [Test]
    public void ThePopupHasALineForEachUpgradeOfATank() =>
        Assert.That(
            _player.Run(static () => TanksPagePeer.CountUpgrades()),
            Is.All.EqualTo(_player.Run(static () => TanksPagePeer.CountLines()))
        );

    [Test]
    public void APageDescribesTheAbilityThatTheTankHasInAMatch()
    {
        _player.Run(static () => TanksPagePeer.Click("Pip"));
        // The text must follow the upgrades: 100 points at the start and 115 once Pip is fully
        // upgraded.
        Assert.That(_player.Run(static () => TanksPagePeer.DescribeAbility("Pip")), Is.All.Contains("100 points"));
        _player.Run(static () => TanksPagePeer.UpgradeFully("Pip"));
        _player.Run(static () => Hub.progressionCollection.UpdateGems(5)); // refreshes the page
        Assert.That(_player.Run(static () => TanksPagePeer.DescribeAbility("Pip")), Is.All.Contains("115 points"));
    }

    [Test]
    public void AnUpgradeInThePopupIsBoughtOnceAndShowsAtOnce()
    {
        _player.Run(static () => TanksPagePeer.Click("Skitter"));
        Assert.That(_player.Run(static () => TanksPagePeer.DescribePopup()), Is.EqualTo("hidden"), "the player doesn't own it");
        _player.Run(static () => TanksPagePeer.Click("Pip"));
        Assert.That(_player.Run(static () => TanksPagePeer.DescribePopup()), Is.EqualTo("Pip UPGRADES 0/5, 1/2 copies, off"));
        // Adds 3 copies to the single one, so 4 cover the 2 needed and the button turns on.
        BuyCopies();
        Assert.That(_player.Run(static () => TanksPagePeer.DescribePopup()), Is.EqualTo("Pip UPGRADES 0/5, 4/2 copies, on"));

        int before = _player.Run(static () => Hub.progressionCollection.coins);
        _player.Run(static () => TanksPagePeer.ClickUpgrade());
        _player.Run(static () => Hub.progressionCollection.UpdateGems(5)); // refreshes the popup while the request is under way
        // This second click comes before the first request is settled. The refresh in between must
        // not make the button usable again.
        _player.Run(static () => TanksPagePeer.ClickUpgrade());
        Settle(_player);
        // One upgrade used 2 of the 4 copies, and the next level asks for 8. The check below finds
        // 50 coins gone, the price of one upgrade.
        Assert.That(_player.Run(static () => TanksPagePeer.DescribePopup()), Is.EqualTo("Pip UPGRADES 1/5, 2/8 copies, off"));
        Assert.That(before - _player.Run(static () => Hub.progressionCollection.coins), Is.EqualTo(50));

        _player.Run(static () => TanksPagePeer.UpgradeFully("Pip"));
        _player.Run(static () => Hub.progressionCollection.UpdateGems(6));
        _player.Run(static () => SocialUser.localUser.Reset()); // the level falls while the popup is open
        Assert.That(_player.Run(static () => TanksPagePeer.DescribePopup()), Does.StartWith("Pip UPGRADES 0/5"));
    }

    [Test]
    public void AnOpenPageAllocatesNothingWhileNothingChanges()
    {
        _player.Run(static () => TanksPagePeer.Click("Pip"));
        // Opening the popup must be over before frames are measured, as that work may allocate.
        Settle(_player);
        Assert.That(_player.Run(static () => AccountPeer.MeasureFrames(60)), Is.Zero);
    }

    [Test]
    public void ScreensUseAndUpgradeTanksThroughVariables()
    {
        const string pip = "Pip level 0, 4 of 2 copies, 50 coins, health 315, speed 5.2 5.2 5.2, used, tier 1 open";
        BuyCopies();
        Assert.That(_player.Run(static () => TanksPagePeer.DescribeVariables("Pip")), Is.EqualTo(pip));
        Assert.That(_player.Run(static () => TanksPagePeer.Use("Anvil")), Is.EqualTo("Anvil"));

        Assert.That(Upgrade("Pip"), Is.EqualTo("stays, 1 upgraded"));
        // The first upgrade left 2 copies where 8 are needed. The count of upgrades therefore
        // stays at 1, as it does below for a tank with nothing left to upgrade.
        Assert.That(Upgrade("Pip"), Is.EqualTo("rests, 1 upgraded"), "copies are missing, so the backend refuses");
        _player.Run(static () => TanksPagePeer.UpgradeFully("Pip"));
        Assert.That(Upgrade("Pip"), Is.EqualTo("rests, 1 upgraded"));
    }

    [Test]
    public void TheTabCountsUpgradesThatThePlayerHasNotSeen()
    {
        // Pip has 1 of 2 copies at first, so there is nothing to announce. Once the copies are
        // bought, one upgrade is possible.
        Assert.That(_player.Run(static () => TanksPagePeer.GetBadge(open: false)), Is.EqualTo(""));
        BuyCopies();
        Assert.That(_player.Run(static () => TanksPagePeer.GetBadge(open: false)), Is.EqualTo("1"));
        // Opening the page marks the upgrade as seen, so the closed page checked next stays
        // without a badge although the upgrade is still unbought.
        Assert.That(_player.Run(static () => TanksPagePeer.GetBadge(open: true)), Is.EqualTo(""));
        Assert.That(_player.Run(static () => TanksPagePeer.GetBadge(open: false)), Is.EqualTo(""), "a new start of the menu");
    }

    private void BuyCopies()
    {
        _player.Run(static () => TanksPagePeer.BuyCopies("Pip"));
        Settle(_player);
    }

    private string Upgrade(string tank)
    {
        _player.Run(tank, static tank => TanksPagePeer.Upgrade(tank));
        Settle(_player);
        // Read after settling, so the description includes the backend's answer.
        return _player.Run(static () => TanksPagePeer.DescribeUpgrade());
    }
}
