namespace Game.Settings;

/// <summary>One model of tank: what it can do at each level, what its upgrades add, and how the menus show it.</summary>
public sealed partial class Tank : Asset, ILocalizedObject
{
    public UpgradeProgression? upgradeProgression;
    public LevelProgression levelProgression = null!;
    public TankAbility? abilityTemplate;
    public Material? tankSkin;

    /// <summary>What is seen at the muzzle when a shot leaves it.</summary>
    public Effect[] muzzleFlashes = [];

    /// <summary>One flash for each projectile in place of one for each shot.</summary>
    public bool muzzleFlashPerProjectile;
    public Sprite? tankImage;

    /// <summary>Seen from the front, for small round frames.</summary>
    public Sprite? faceImage;
    public string displayName = "";

    /// <summary>Stands in where no language has a text for the tank.</summary>
    public string description = "";
    public TankTier tier;
    public TankRarity rarity;

    /// <summary>Not offered to players. It keeps its number, which peers send.</summary>
    public bool disabled;

    public string localizedDescription => TermKeys.Translate(descriptionKey, description);

    private string descriptionKey => name + "_Description";

    /// <summary>Fills in what the tank is worth at a level of the match, with the upgrades that its owner has bought.</summary>
    public void SetStats(TankComponents.Stats stats, int level, int upgradeLevel)
    {
        stats.CopyFrom(levelProgression.levels[level].stats.stats);
        foreach (var upgrade in GetUpgrades(upgradeLevel))
            if (level >= upgrade.levelIndex)
                stats.Add(upgrade.statsIncrement);
    }

    public WeaponCollection GetWeaponCollection(int level, int upgradeLevel)
    {
        var collections = levelProgression.levels[level].collections;
        int index = 0;
        foreach (var upgrade in GetUpgrades(upgradeLevel))
            if (level >= upgrade.levelIndex)
                index = Math.Max(index, upgrade.weaponCollectionIndex);
        return collections[Math.Min(index, collections.Length - 1)];
    }

    /// <summary>The tank's own, or what the last upgrade put in its place.</summary>
    public TankAbility? GetAbility(int upgradeLevel)
    {
        var ability = abilityTemplate;
        foreach (var upgrade in GetUpgrades(upgradeLevel))
            if (upgrade.replacementAbility != null)
                ability = upgrade.replacementAbility;
        return ability;
    }

    public void AddIgnoredBuffs(HashSet<TankBuff> buffs, int upgradeLevel)
    {
        foreach (var upgrade in GetUpgrades(upgradeLevel))
            buffs.UnionWith(upgrade.ignoredBuffs);
    }

    /// <summary>The level of the match that a tank with these resources has reached.</summary>
    public int GetCurrentLevel(int resources)
    {
        var costs = levelProgression.template.levelCosts;
        int next = 1;
        while (next < costs.Length && resources >= costs[next])
            next++;
        return next - 1;
    }

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(this, terms, descriptionKey, description);

    /// <summary>Those that were bought, in their order.</summary>
    private ReadOnlySpan<Upgrade> GetUpgrades(int upgradeLevel) =>
        upgradeProgression == null
            ? []
            : upgradeProgression.upgrades.AsSpan(0, Math.Clamp(upgradeLevel, 0, upgradeProgression.upgrades.Length));
}
