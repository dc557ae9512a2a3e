using static Game.RollChestExample;

namespace Tests.Account;

public sealed class ChestRollTests : EngineTest
{
    private static readonly DateTime _now = new(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    [SetUp]
    public void SetClock() => UtcClock.Follow(static () => _now);

    [TearDown]
    public void ResetClock() => UtcClock.Follow(null);

    [Test]
    public void AFractionOfACardIsAChance()
    {
        var chest = new ChestV2 { commonCards = 2500, uncommonCards = 400 };
        const int rolls = 10_000;
        int cards = 0;
        for (int i = 0; i < rolls; i++)
            cards += GetCardsV2(chest, new Tier()).Count;
        Assert.That(cards / (double)rolls, Is.EqualTo(2.9).Within(0.03));
    }

    [Test]
    public void WeightsDecideHowManyCardsThereAre()
    {
        var tier = new Tier { commonCards = { totalCardCount = 3 }, uncommonCards = { totalCardCount = 1 } };
        var cards = GetCards(
            new()
            {
                commonCardMultiplier = 1,
                uncommonCardMultiplier = 1,
                rareCardMultiplier = 1,
            },
            tier
        );
        Assert.That(cards, Has.Count.EqualTo(4));
    }

    /// <param name="first">Hours since the first chest of the cycle</param>
    /// <param name="last">Hours since the last one</param>
    /// <param name="openedAfter">Chests opened in the cycle after the attempt</param>
    [TestCase(3, 3, 1, false, 1)]
    [TestCase(5, 5, 1, true, 2)]
    [TestCase(20, 9, 2, false, 2)]
    [TestCase(24, 9, 2, true, 1)]
    public void FreeChestsAreSpacedAndBeginAnew(double first, double last, int opened, bool opens, int openedAfter)
    {
        var rules = new FreeChestsTitleData
        {
            chests = [new(), new()],
            refreshInterval = 24,
            spacing = 4,
        };
        var player = new FreeChestsPlayerTitleData
        {
            firstChestOpenedTime = _now.AddHours(-first),
            lastChestOpenedTime = _now.AddHours(-last),
            openedChests = opened,
        };
        Assert.That(OpenFreeChest(rules, player, new()) != null, Is.EqualTo(opens));
        Assert.That(player.openedChests, Is.EqualTo(openedAfter));
    }

    /// <param name="hours">Since the last star chest</param>
    [TestCase(11, 20, false, 20)]
    [TestCase(13, 9, false, 9)]
    [TestCase(13, 12, true, 0)]
    [TestCase(30, 12, true, 2)]
    public void AStarChestNeedsTimeAndStars(double hours, int stars, bool opens, int starsAfter)
    {
        var rules = new StarChestTitleData { refreshInterval = 12, requiredStars = 10 };
        var player = new StarChestPlayerTitleData { lastStarChestOpenedTime = _now.AddHours(-hours), stars = stars };
        Assert.That(OpenStarChest(rules, player, new()) != null, Is.EqualTo(opens));
        Assert.That(player.stars, Is.EqualTo(starsAfter));
    }
}
