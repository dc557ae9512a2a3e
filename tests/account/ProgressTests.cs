using System.Globalization;
using BackendPlatform;
using Game;
using Game.Drops;

namespace Tests.Account;

/// <summary>How the game reads tiers, costs and timetables of the backend's data.</summary>
public sealed class ProgressTests : EngineTest
{
    private const string content = """
        asset FreeChest : Chest
        asset StarChest : Chest
        asset Common : Settings.Tank
        """;
    private static readonly DateTime _now = new(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);
    private ContentOnDisk _content = null!;

    [SetUp]
    public void SetClock()
    {
        _content = new(("Drops.sheet", content));
        UtcClock.Follow(static () => _now);
    }

    [TearDown]
    public void ResetClock()
    {
        UtcClock.Follow(null);
        _content.Dispose();
    }

    [TestCase(0, 0, 0, 0, true)]
    [TestCase(100, 1, 0, 0, true)]
    [TestCase(200, 1, 0.5f, 100, true)]
    [TestCase(600, 3, 0, 0, false)]
    public void ExperienceLeadsThroughTheTiers(int experience, int tier, float percent, int progress, bool hasNext)
    {
        var costs = new TierCostCollection();
        costs.UpdateCosts(new Dictionary<string, string> { ["TierCosts"] = "[100, 300, 600]" });
        Assert.That((int)costs.GetCurrentTier(experience), Is.EqualTo(tier));
        Assert.That(costs.GetCurrentTierPercent(experience), Is.EqualTo(percent));
        Assert.That(costs.GetCurrentTierProgress(experience), Is.EqualTo(progress));
        Assert.That(costs.GetNextTier(experience, out var next), Is.EqualTo(hasNext));
        Assert.That((int)next, Is.EqualTo(hasNext ? tier + 1 : tier));
    }

    [TestCase("0", 3, 3, 2)]
    [TestCase("1", 3, 2, null)]
    [TestCase("many", 3, 3, 2)]
    public void OneCopyOfAnUpgradedTankIsTheTankItself(string level, int uses, int copies, int? nextCost)
    {
        var progress = new TankUpgradeProgress(Resources.Load<Game.Settings.Tank>("Common")!);
        progress.RefreshUpgradeProgress(
            new InventoryItem
            {
                remainingUses = uses,
                customData = new() { ["UpgradeLevel"] = level },
            }
        );
        Assert.That(progress.collectionCount, Is.EqualTo(copies));

        var costs = new UpgradeCostCollection(); // a step without both prices does not count
        var steps = """{"Common":[{"Coins":100,"TankCount":2},{"Coins":500}]}""";
        costs.UpdateCosts(new Dictionary<string, string> { ["UpgradeCosts"] = steps });
        Assert.That(costs[progress]?.tankCount, Is.EqualTo(nextCost));
    }

    /// <param name="first">Hours since the first chest of the cycle was opened</param>
    /// <param name="last">Hours since the last one</param>
    /// <param name="next">Which chest comes next; -1 for none</param>
    /// <param name="wait">Hours until then</param>
    [TestCase(2, 2, 1, 1, 2)]
    [TestCase(25, 25, 1, 0, -21)]
    [TestCase(10, 1, 3, -1, 0)]
    [TestCase(25, 1, 3, 0, -21)]
    public void FreeChestsComeOneAfterTheOther(double first, double last, int opened, int next, double wait)
    {
        var chests = ShowFreeChests(first, last, opened);
        Assert.That(Array.FindIndex(chests.freeChests, static chest => chest.active), Is.EqualTo(next));
        Assert.That(chests.freeChests.Count(static chest => chest.opened), Is.EqualTo(next < 0 ? 3 : next));
        if (next >= 0)
            Assert.That(chests.freeChests[next].timeUntilAvailable.TotalHours, Is.EqualTo(wait));
    }

    [Test]
    public void ANewCycleShowsInAGameThatStaysOpen()
    {
        var chests = ShowFreeChests(first: 23.9, last: 1, opened: 3);
        int refreshes = 0;
        chests.onRefreshed += () => refreshes++;
        chests.RefreshWhenCycleEnds();
        Assert.That(refreshes, Is.Zero);
        UtcClock.Follow(static () => _now.AddHours(1));
        for (int frame = 0; frame < 3; frame++)
            chests.RefreshWhenCycleEnds();
        Assert.That(refreshes, Is.EqualTo(1));
        Assert.That(chests.freeChests[0].available);
    }

    [Test]
    public void ABrokenRecordCountsAsAbsent()
    {
        var chests = new DailyChests();
        var titleData = new Dictionary<string, string>
        {
            ["FreeChests"] = """{"Chests":["FreeChest_"]}""",
            ["StarChest"] = """{"Name":"StarChest_","RefreshInterval":11.6,"RequiredStars":10}""",
        };
        chests.Refresh(titleData, new Dictionary<string, string>(), TankTier.Tier1);
        ExpectError("FreeChests");
        Assert.That(chests.freeChests, Is.Empty);
        Assert.That(chests.starChest.chest!.name, Is.EqualTo("StarChest"));
        Assert.That(chests.starChestRefreshInterval, Is.EqualTo(12));
    }

    [TestCase(0, null, ChestInventoryChestState.Locked)]
    [TestCase(1, "FreeChest", ChestInventoryChestState.Unlocking)]
    [TestCase(2, "FreeChest", ChestInventoryChestState.Unlocked)]
    [TestCase(5, null, ChestInventoryChestState.Locked)]
    public void ASlotUnlocksByTheClock(int slot, string? chest, ChestInventoryChestState state)
    {
        string[] slots =
        [
            """{"Chest":"Unknown_Tier0"}""",
            $$"""{"Chest":"FreeChest_Tier2","OpenAtTime":{{Write(1)}}}""",
            $$"""{"Chest":"FreeChest_Tier2","OpenAtTime":{{Write(-1)}}}""",
            "{}",
            "{}",
            """{"Chest":"FreeChest_Tier0"}""",
        ];
        var inventory = new ChestInventory();
        inventory.RefreshChests($$"""{"Slots":[{{string.Join(',', slots)}}]}""");
        Assert.That(inventory.GetChest(slot).chest?.name, Is.EqualTo(chest));
        Assert.That(inventory.GetChest(slot).state, Is.EqualTo(state));
        Assert.That(inventory.chestCount, Is.EqualTo(2));
    }

    [TestCase(8, 1, true)]
    [TestCase(9, 1, false)]
    [TestCase(0, 2, false)]
    public void ADropThatTheGameDoesNotKnowReadsAsNone(int tier, int index, bool known)
    {
        var writer = new BitWriter(8);
        writer.Write(tier, 4, writeSign: false);
        writer.Write(index, 2, writeSign: false);
        var drop = Chest.Read(new BitReader(writer.buffer), out var tierRead);
        Assert.That(drop != null, Is.EqualTo(known));
        Assert.That((int)tierRead, Is.EqualTo(known ? tier : 0));
    }

    private static DailyChests ShowFreeChests(double first, double last, int opened)
    {
        var titleData = new Dictionary<string, string>
        {
            ["FreeChests"] = """{"Chests":["FreeChest_","FreeChest_","FreeChest_"],"RefreshInterval":24,"Spacing":4}""",
        };
        var record = $$"""{"firstChestOpenedTime":{{Write(-first)}},"lastChestOpenedTime":{{Write(-last)}},"openedChests":{{opened}}}""";
        var chests = new DailyChests();
        chests.Refresh(titleData, new Dictionary<string, string> { ["FreeChests"] = record }, TankTier.Tier0);
        return chests;
    }

    /// <summary>A time as the backend writes it.</summary>
    private static string Write(double hoursFromNow) =>
        new DateTimeOffset(_now.AddHours(hoursFromNow)).ToUnixTimeMilliseconds().ToString(CultureInfo.InvariantCulture);
}
