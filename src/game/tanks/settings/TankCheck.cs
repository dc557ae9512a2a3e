/*
 * Checks a loaded tank's numbers and logs an error for each value out of range, then carries on,
 * so one pass can list several faults. For a player tank it goes through the level costs, the
 * abilities, and then the stats and weapon collections of each level with the upgrades applied. An
 * NPC tank has one set of stats and one collection, which take the same checks. Weapon and muzzle
 * counts are also compared with the first level's, because messages size their index fields by
 * them.
 */
namespace Game.Settings;

/// <summary>Validates tanks when they are loaded: reports values that exceed the range of their network fields.</summary>
internal static class TankCheck
{
    private const int maxHealth = 1023;
    private const int maxShield = 255;
    /// <summary>
    /// Limits the costs of levels and of abilities alike.
    /// </summary>
    private const int maxResources = 65535;
    private const int maxLevels = 5; // as many stars fit on the screen
    /// <summary>
    /// TankComponents.WeaponCollection has its own constant with this value, which sizes its
    /// arrays, so change both together.
    /// </summary>
    private const int maxWeapons = 10;
    private const int maxMuzzles = 4;
    private const float maxInheritedVelocity = 10;
    private const float maxHeight = 10;

    public static void Check(Tank tank)
    {
        var levels = tank.levelProgression.levels;
        CheckLevelCosts(tank, tank.levelProgression.template.levelCosts, levels.Length);
        CheckAbility(tank, tank.abilityTemplate);
        if (tank.upgradeProgression != null)
            foreach (var upgrade in tank.upgradeProgression.upgrades)
                CheckAbility(tank, upgrade.replacementAbility);

        // Reused for each level, which works because SetStats starts by overwriting it with the
        // level's base stats.
        var stats = new TankComponents.Stats();
        for (int level = 0; level < levels.Length; level++)
        {
            // GetUpgrades clamps int.MaxValue to the number of upgrades, so SetStats adds each one
            // whose levelIndex this level has reached.
            tank.SetStats(stats, level, int.MaxValue);
            Check(tank, stats);
            foreach (var collection in levels[level].collections)
                Check(tank, collection, levels[0].collections[0], stats);
        }
    }

    private static void CheckLevelCosts(Tank tank, int[] costs, int levels)
    {
        if (levels > maxLevels)
            Report(tank, "Too Many Levels", levels);
        // GetCurrentLevel counts along the costs, but its result indexes the levels. With 5 costs
        // and 4 levels it could return 4, one past the last level.
        if (levels != costs.Length)
            Report(tank, "Not As Many Levels As Level Costs", levels);
        for (int i = 0; i < costs.Length; i++)
        {
            // GetCurrentLevel stops at the first cost that is not reached. With costs 0, 100, 50 a
            // tank with 60 resources would stay at level 0, and at 100 it would jump to level 2.
            if (i == 0 ? costs[i] != 0 : costs[i] <= costs[i - 1])
                Report(tank, "Level Costs Do Not Rise From 0", costs[i]);
            if (costs[i] > maxResources)
                Report(tank, "A Level Costs Too Much", costs[i]);
        }
    }

    public static void Check(NPCTank tank)
    {
        Check(tank, tank.stats.stats);
        // Passed as its own reference, the collection matches itself in the bit comparisons.
        Check(tank, tank.weaponCollection, tank.weaponCollection, tank.stats.stats);
    }

    private static void CheckAbility(Tank tank, TankAbility? ability)
    {
        if (ability == null)
            return;
        if (ability.cost > maxResources)
            Report(tank, "The Ability Costs Too Much", ability.cost);
        if (ability.GetComponent<TankAbilityTankProvider>() == null)
            Log.Error($"An Ability Has No Provider: {tank.name}: {ability.sceneObject.name}");
    }

    private static void Check(Asset tank, TankComponents.Stats stats)
    {
        if (stats.maxHealth is < 1 or > maxHealth)
            Report(tank, "Health Out Of Range", stats.maxHealth);
        if (stats.maxShield > maxShield)
            Report(tank, "Too Much Shield", stats.maxShield);
        if (stats.maxOvershield > maxShield)
            Report(tank, "Too Much Overshield", stats.maxOvershield);
        foreach (var buff in Resources.LoadAll<TankBuff>())
        {
            if (buff.maxHealth.ApplyBuff(stats.maxHealth) is > maxHealth and var health)
                Report(tank, "Too Much Health With " + buff.name, health);
            if (buff.maxShield.ApplyBuff(stats.maxOvershield) is > maxShield and var shield)
                Report(tank, "Too Much Overshield With " + buff.name, shield);
        }
    }

    private static void Check(Asset tank, WeaponCollection collection, WeaponCollection first, TankComponents.Stats stats)
    {
        // A share of 0.5 at a maxVelocity of 24 gives 12 and is reported. The cast drops the
        // fraction, so 10.5 shows as 10 in the message.
        foreach (var weapon in collection.weapons)
            if (GetInheritedShare(weapon) * stats.maxVelocity is > maxInheritedVelocity and var speed)
                Report(tank, "Shots Take Too Much Speed Along", (int)speed);
        int weapons = collection.weapons.Length;
        if (weapons > maxWeapons)
            Report(tank, "Too Many Weapons", weapons);
        // During a level-up, messages about the previous weapons still arrive.
        if (BitUtilities.GetBitsForValue(weapons) != BitUtilities.GetBitsForValue(first.weapons.Length))
            Report(tank, "The Number Of Weapons Takes More Bits At Some Levels", weapons);
        if (collection.avatarTemplate == null)
            return;
        // Configure reads the avatar's weapon at each index, so too few would be out of range,
        // while surplus ones are left unused.
        if (weapons > collection.avatarTemplate.weapons.Count)
            Report(tank, "More Weapons Than Its Look Has", weapons);
        for (int i = 0; i < collection.avatarTemplate.weapons.Count; i++)
        {
            int muzzles = collection.avatarTemplate.weapons[i].muzzles.Count;
            // At least one, because Weapon takes its muzzle index modulo this count and would
            // divide by zero.
            if (muzzles is < 1 or > maxMuzzles)
                Report(tank, "Muzzles Out Of Range", muzzles);
            foreach (var muzzle in collection.avatarTemplate.weapons[i].muzzles)
                if (MathF.Abs(muzzle.transform.position.Z) is > maxHeight and var height)
                    Report(tank, "A Muzzle Is Too Far From The Floor", (int)height);
            if (
                first.avatarTemplate != null
                && i < first.avatarTemplate.weapons.Count
                && BitUtilities.GetBitsForValue(muzzles) != BitUtilities.GetBitsForValue(first.avatarTemplate.weapons[i].muzzles.Count)
            )
                Report(tank, "The Number Of Muzzles Takes More Bits At Some Levels", muzzles);
        }
    }

    /// <summary>The largest share of the tank's velocity that a projectile inherits.</summary>
    private static float GetInheritedShare(Weapon weapon) =>
        weapon.projectileTemplate is Projectile shot
            ? Math.Max(TankSpawnedItemNode.TankTurretFireCurveMaxValue(weapon.velocityInheritance), 0)
                * Math.Max(TankSpawnedItemNode.TankTurretFireCurveMaxValue(shot.fireInitialVelocityMultiplier), 0)
            : 0;

    private static void Report(Asset tank, string fault, int value) => Log.Error($"{fault}: {tank.name}: {value}");
}
