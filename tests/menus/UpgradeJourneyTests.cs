/*
 * Plays through tank upgrades in the menu against a backend whose prices are small and known. The
 * set-up replaces the backend, signs in as a guest, buys copies of the first tank and hooks
 * listeners onto the events of the upgrade stage. Those listeners add their entries to _told, and
 * Upgrade clicks once through the stage, returns the entries and empties the list for its next
 * call. Further tests check which tank goes into a match and what a double click costs when the
 * request fails.
 */
using Backend;
using Game;
using Game.UI;
using Tests.Account;
using UIDesigner;

namespace Tests.OfMenus;

/// <summary>An upgrade in the menu, from the badge on the tab to the stage and back.</summary>
public sealed class UpgradeJourneyTests : JourneyTest
{
    private const string pip = "click 174 170"; // the tile on the page

    /// <summary>Prices and experience of the first tank's upgrades, which lead through three tiers.</summary>
    private static readonly UpgradeStep[] _steps = [new(50, 1, 20), new(1, 1, 0), new(10, 1, 20), new(10, 1, 30), new(10, 0, 5)];
    /// <summary>
    /// The experience of the steps adds up to 20, 20, 40, 70 and 75. The first upgrade thus passes
    /// 15 and the fourth passes 45, while the third stops at 40 and stays within tier 2.
    /// </summary>
    private static readonly int[] _tierCosts = [15, 45];

    private static readonly List<string> _told = [];

    [SetUp]
    public void UseCheapUpgrades()
    {
        // The old backend is disposed before its replacement takes the field, and line.Begin must
        // get the new one before Start.
        backend.Dispose();
        var catalogue = ReadCatalogue();
        // Serialized, this begins {"Common":[{"Coins":50,"TankCount":1}. The property names become
        // the keys, so renaming one changes the data.
        var costs = new { Common = _steps.Select(static step => new { Coins = step.coins, TankCount = step.copies }) };
        var titleData = new Dictionary<string, string>(catalogue.titleData)
        {
            ["TierCosts"] = System.Text.Json.JsonSerializer.Serialize(_tierCosts),
            ["UpgradeCosts"] = System.Text.Json.JsonSerializer.Serialize(costs),
        };
        // The same arrays feed the typed values and the JSON in the title data, so the two cannot
        // drift apart.
        backend = new(
            catalogue with
            {
                newAccountCoins = coins,
                tierCosts = _tierCosts,
                upgradeSteps = new Dictionary<TankRarity, IReadOnlyList<UpgradeStep>> { [TankRarity.Common] = _steps },
                titleData = titleData,
            }
        );
        line.Begin(backend);
        Start();
        Do("click Choice/Guest", "await Strip", "wait 1.5");
        player.Run(static () => TanksPagePeer.BuyCopies("Pip"));
        player.Run(static () => ListenToTheStage());
        Do("click Purchase/Box/Great", "wait 0.5");
    }

    [Test]
    public void EachUpgradeShowsWhatItBrought()
    {
        const string bar = "dropped, counted, bar, ";
        const string end = "end";
        Assert.That(GetText("TanksTab/Resting/Badge/Count"), Is.EqualTo("1"));
        Do("click TanksTab", pip);
        // A row is faded while its tier is locked. The first upgrade opens tier 2, after which row
        // 3 is the faded one.
        Assert.That(player.Run(static () => TanksPagePeer.DescribeRows()), Does.Contain("\n2 faded: "));
        Assert.That(GetText("NextTier/Progress/Words"), Is.EqualTo("Upgrades open tier 2"));
        Assert.That(Upgrade(), Is.EqualTo(bar + "tier 2 with 3 tanks, " + end));
        Assert.That(player.Run(static () => TanksPagePeer.DescribeRows()), Does.Contain("\n2: ").And.Contain("\n3 faded: "));
        Assert.That(Upgrade(), Is.EqualTo("dropped, counted, " + end), "one coin, and no experience");
        Assert.That(Upgrade(), Is.EqualTo(bar + end), "within a tier");
        Assert.That(Upgrade(), Is.EqualTo(bar + "tier 3 with 3 tanks, " + end));
        Assert.That(Upgrade(), Is.EqualTo("dropped, counted, " + end), "no bar leads on from the last tier");
        Assert.That(IsShown("NextTier/Progress"), Is.False);
    }

    [Test]
    public void TheTankInUseIsTheOneThatPlays()
    {
        player.Run(static () => TanksPagePeer.BuyCopies("Skitter"));
        Do("click Purchase/Box/Great", "wait 0.3", "click TanksTab", "click 346 170", "click TankPopup/Use", "click PlayTab", "wait 0.3");
        Assert.That(GetText("PlayPage/TankName"), Is.EqualTo("Skitter"));
        Do("click PlayPage/Host", "await Screens/Respawn", "wait 1", "click 660 345", "wait 3");
        // The page could show the right name while another tank spawns, so the one in the match is
        // checked too.
        Assert.That(player.Run(static () => PlaySession.tank!.settings!.displayName), Is.EqualTo("Skitter"));
    }

    /// <summary>
    /// A timeout leaves coins and tank as they were. With a lost answer the upgrade is bought but
    /// no stage is shown, and the client must still end up with 50 coins less and 1/5 installed.
    /// </summary>
    [TestCase(Fault.None, true, 1)]
    [TestCase(Fault.TimeOut, false, 0)]
    [TestCase(Fault.LostAnswer, false, 1)]
    public void TwoClicksInOneFrameBuyOneUpgrade(Fault fault, bool staged, int bought)
    {
        Do("click TanksTab", pip, "wait 0.3");
        int coinsBefore = player.Run(static () => Hub.progressionCollection.coins);
        (line.fault, line.faultyPath) = (fault, "ExecuteCloudScript");
        // Emptied so that the count below covers only the two clicks.
        line.requests.Clear();
        // Both clicks fall into one call with no frame between them, so the first must already
        // block the second.
        player.Run(static () =>
        {
            var button = AccountPeer.Find<UpgradeTankButton>();
            button.OnPointerClick(new());
            button.OnPointerClick(new());
        });
        Do("wait 0.5");
        Assert.That(line.requests.Count(static path => path.EndsWith("ExecuteCloudScript")), Is.EqualTo(1));
        Assert.That(IsShown("UpgradeStage/Stage"), Is.EqualTo(staged));
        Assert.That(coinsBefore - player.Run(static () => Hub.progressionCollection.coins), Is.EqualTo(50 * bought));
        Assert.That(GetText("TankPopup/Installed"), Is.EqualTo($"UPGRADES {bought}/5"));
    }

    private static void ListenToTheStage()
    {
        var events = EventListAsset.eventLists["UpgradeEvents"]!.events;
        var variables = GlobalVariableCollection.variableCollections["UpgradeVariables"]!;
        events["tankDropped"]!.listeners += static () => _told.Add("dropped");
        events["coinCountFinished"]!.listeners += static () => _told.Add("counted");
        events["xpBarShown"]!.listeners += static () => _told.Add("bar");
        // The variables are read when the event fires, not when the listener is added, so each
        // unlock reports its own tier.
        events["tierUnlockShown"]!.listeners += () =>
            _told.Add($"tier {variables.GetInt("unlockedTier")} with {variables.GetInt("unlockedTanks")} tanks");
        events["tierUpdateFinished"]!.listeners += static () => _told.Add("end");
    }

    /// <summary>The steps of the stage that were shown, until it is left.</summary>
    private string Upgrade()
    {
        // The stage is left and checked to be hidden before the list is read, so that no late
        // entry slips into the next upgrade.
        Do("click TankPopup/Upgrade", "click Continue/Button", "wait 0.3");
        Assert.That(IsShown("UpgradeStage/Stage"), Is.False);
        return player.Run(static () =>
        {
            var told = string.Join(", ", _told);
            _told.Clear();
            return told;
        });
    }
}
