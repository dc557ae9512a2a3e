namespace Tests.OfTanks;

public class LevelTests
{
    /// <summary>A tank of three levels, with 100, 120 and 150 health.</summary>
    private const string growing = """
        asset Dear : LevelProgressionTemplate   levelCosts=[0 100 250]
        asset Small : Strong                    stats={levelChargeMultiplier=1 abilityChargeMultiplier=1}
        asset Middle : Small                    stats={maxHealth=120 levelChargeMultiplier=0.5}
        asset Large : Small                     stats={maxHealth=150}
        asset Growth : LevelProgression         template=Dear
          levels=[{stats=Small collections=[LegsGuns]} {stats=Middle collections=[LegsGuns]} {stats=Large collections=[LegsGuns]}]
        asset Tank_Growing : Settings.Tank      levelProgression=Growth
        """;

    private static TankMatch Begin(int clients = 1, double delay = 0) => new(clients, delay, more: growing, tank: "Tank_Growing");

    /// <summary>At the middle level, gains count half.</summary>
    [TestCase(0, 90, 90, 10)]
    [TestCase(0, 140, 100, 0)]
    [TestCase(1, 3, 101, 149)]
    [TestCase(1, 900, 250, 0)]
    [TestCase(2, 50, 250, 0)]
    [TestCase(9, 50, 250, 0)]
    [TestCase(-1, 50, 50, 50)]
    public void ResourcesCountUpToTheNextLevel(int level, int gain, int resources, int missing)
    {
        using var match = Begin();
        match.server.Run(
            (level, gain),
            static given =>
            {
                TankMatch.GetTank(1).ForceLevelUp(given.level);
                TankMatch.GetTank(1).GiveResources(given.gain);
            }
        );
        Assert.That(
            match.server.Run(static () => (TankMatch.GetTank(1).resources, TankMatch.GetTank(1).resourcesNeededForNextLevel)),
            Is.EqualTo((resources, missing))
        );
    }
}
