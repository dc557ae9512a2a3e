using Game.Settings;

namespace Tests.OfTanks;

public class SettingsTests : EngineTest
{
    private const string sheet = """
        asset Costs : LevelProgressionTemplate  levelCosts=[0 100 250]
        asset Stats : Settings.Stats            stats={maxHealth=100 damageMultiplier=1}
        asset Plain : WeaponCollection
        asset Better : WeaponCollection
        asset Best : WeaponCollection
        asset Levels : LevelProgression         template=Costs
          levels=[{stats=Stats collections=[Plain]} {stats=Stats collections=[Plain Better]} {stats=Stats collections=[Plain Better Best]}]
        asset Armour : Upgrade                  levelIndex=2  weaponCollectionIndex=1  statsIncrement={maxHealth=10}
        asset Guns : Upgrade                    weaponCollectionIndex=3  statsIncrement={damageMultiplier=0.5}
        asset Upgrades : UpgradeProgression     upgrades=[Armour Guns]
        asset A : Settings.Tank                 levelProgression=Levels  upgradeProgression=Upgrades  rarity=VIP
        asset B : Settings.Tank                 levelProgression=Levels  disabled=true
        asset C : Settings.Tank                 levelProgression=Levels
        """;

    private ContentOnDisk _content = null!;

    [SetUp]
    public void OpenContent() => _content = new(("tanks.sheet", sheet));

    [TearDown]
    public void CloseContent() => _content.Dispose();

    [TestCase(0, 0, "Plain", 100, 1)]
    [TestCase(2, 0, "Plain", 100, 1)]
    [TestCase(1, 1, "Plain", 100, 1)]
    [TestCase(2, 1, "Better", 110, 1)]
    [TestCase(0, 2, "Plain", 100, 1.5f)]
    [TestCase(1, 2, "Better", 100, 1.5f)]
    [TestCase(2, 9, "Best", 110, 1.5f)]
    public void UpgradesApplyFromTheirLevelOn(int level, int upgradeLevel, string weapons, int health, float damage)
    {
        var tank = Tank.sortedTanks["A"];
        var stats = new Game.TankComponents.Stats();
        tank.SetStats(stats, level, upgradeLevel);
        Assert.That(
            (tank.GetWeaponCollection(level, upgradeLevel).name, stats.maxHealth, stats.damageMultiplier),
            Is.EqualTo((weapons, health, damage))
        );
    }

    [TestCase(0, 0), TestCase(99, 0), TestCase(100, 1), TestCase(249, 1), TestCase(5000, 2)]
    public void ResourcesDetermineTheLevel(int resources, int level) =>
        Assert.That(Tank.tanks[0].GetCurrentLevel(resources), Is.EqualTo(level));

    [Test]
    public void DisabledTanksKeepTheirIndexButAreNotOffered()
    {
        Assert.That(Tank.enabledTanks.Select(static tank => tank.name), Is.EqualTo(new[] { "A", "C" }));
        Assert.That(Tank.tiers[0].tankList.Select(static tank => tank.name), Is.EqualTo(new[] { "C", "A" }), "common ones first");
        var writer = new BitWriter(8);
        foreach (var tank in new[] { Tank.tanks[1], null, Tank.tanks[2] })
            Tank.WriteTankSettings(writer, tank);
        Assert.That(writer.bitIndex, Is.EqualTo(3 * 2));
        var reader = new BitReader(writer.buffer);
        Assert.That(
            new[] { Tank.ReadTankSettings(reader)?.name, Tank.ReadTankSettings(reader)?.name, Tank.ReadTankSettings(reader)?.name },
            Is.EqualTo(new[] { "B", null, "C" })
        );
    }

    [Test]
    public void TheChosenTankIsRemembered()
    {
        Assert.That(Tank.selectedSettings, Is.Null);
        Tank.selectedSettings = Tank.tanks[2];
        Tank.selectedSettings = null;
        Assert.That(Tank.selectedSettings, Is.EqualTo(Tank.tanks[2]));
        StoredSettings.Set("SelectedTankSettingsIndex", 3);
        Assert.That(Tank.selectedSettings, Is.Null);
    }
}
