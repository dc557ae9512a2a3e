using Game.Settings;

namespace Tests.OfTanks;

/// <summary>Values that do not fit into their bits on the wire are reported on load.</summary>
public class TankCheckTests : EngineTest
{
    private const string level = "{stats=Stats collections=[Guns]}";
    private const string sheet = """
        template Shot
          + Projectile                          fireInitialVelocityMultiplier=1
        template Look
          + Avatar.Tank                         weapons=[Turret]
          Turret
            + Avatar.Weapon                     muzzles=[Barrel]
            Barrel                              position=(0, 1, -0.8)
              + Muzzle
        asset Gun : Weapon                      projectileTemplate=Shot  velocityInheritance=1
        asset Guns : WeaponCollection           avatarTemplate=Look  weapons=[Gun]
        asset Stats : Settings.Stats            stats={maxHealth=600 maxShield=50 maxOvershield=100 maxVelocity=6}
        asset Tough : TankBuff                  maxHealth={type=Multiply buffValue=1.5}  maxShield={buffValue=155}
        asset Costs : LevelProgressionTemplate  levelCosts=[0]
        asset DearCosts : Costs                 levelCosts=[0 65536]
        asset SixCosts : Costs                  levelCosts=[0 1 2 3 4 5]
        asset Levels : LevelProgression         template=Costs  levels=[{stats=Stats collections=[Guns]}]
        template Bang
          + TankAbility                         cost=65535
          + TankAbilityPlayerProviderSolo
        asset Louder : Upgrade                  replacementAbility=Bang
        asset Upgrades : UpgradeProgression     upgrades=[Louder]
        asset Pip : Settings.Tank               levelProgression=Levels  upgradeProgression=Upgrades
        """;

    [TestCase("maxShield=50", "maxShield=255", null)]
    [TestCase("maxShield=50", "maxShield=256", "Too Much Shield")]
    [TestCase("maxHealth=600", "maxHealth=0", "Health Out Of Range")]
    [TestCase("maxHealth=600", "maxHealth=700", "Too Much Health With Tough")]
    [TestCase("maxOvershield=100", "maxOvershield=101", "Too Much Overshield With Tough")]
    [TestCase("levelCosts=[0]", "levelCosts=[1]", "Level Costs Do Not Rise From 0")]
    [TestCase("levelCosts=[0]", "levelCosts=[0 100]", "Not As Many Levels As Level Costs")]
    [TestCase("template=Costs  levels=[", $"template=DearCosts  levels=[{level}", "A Level Costs Too Much")]
    [TestCase("template=Costs  levels=[", $"template=SixCosts  levels=[{level}{level}{level}{level}{level}", "Too Many Levels")]
    [TestCase("cost=65535", "cost=65536", "The Ability Costs Too Much")]
    [TestCase("muzzles=[Barrel]", "muzzles=[Barrel Barrel Barrel Barrel Barrel]", "Muzzles Out Of Range")]
    [TestCase("weapons=[Gun]", "weapons=[Gun Gun]", "More Weapons Than Its Look Has")]
    [TestCase("-0.8", "-10.5", "A Muzzle Is Too Far From The Floor")]
    [TestCase("Multiplier=1", "Multiplier=2", "Shots Take Too Much Speed Along")]
    [TestCase("  + TankAbilityPlayerProviderSolo\n", "", "An Ability Has No Provider")]
    public void ValuesOutOfRangeAreReported(string value, string changed, string? error)
    {
        using var content = new ContentOnDisk(("tanks.sheet", sheet.Replace(value, changed)));
        Assert.That(Tank.tanks, Has.Length.EqualTo(1));
        if (error != null)
            ExpectError(error);
    }
}
