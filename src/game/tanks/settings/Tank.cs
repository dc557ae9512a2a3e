namespace Game.Settings;

/// <summary>A type of tank: its stats per level, its upgrades, and how the menus show it.</summary>
public sealed partial class Tank : Asset, ILocalizedObject
{
    public UpgradeProgression? upgradeProgression;
    public LevelProgression levelProgression = null!;
    public TankAbility? abilityTemplate;
    public Material? tankSkin;

    /// <summary>Muzzle flash effects.</summary>
    public Effect[] muzzleFlashes = [];

    /// <summary>True: one flash per projectile. False: one per shot.</summary>
    public bool muzzleFlashPerProjectile;
    public Sprite? tankImage;

    /// <summary>Front view, for small round frames.</summary>
    public Sprite? faceImage;
    public string displayName = "";

    /// <summary>Used if there is no translation.</summary>
    public string description = "";
    public TankTier tier;
    public TankRarity rarity;

    /// <summary>Not available to players. It keeps its index, which messages refer to.</summary>
    public bool disabled;

    public string localizedDescription => TermKeys.Translate(descriptionKey, description);

    private string descriptionKey => name + "_Description";

    /// <summary>Calculates the stats for a level of the match, including the upgrades that the owner has bought.</summary>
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

    /// <summary>The default ability, or the replacement from the last upgrade that has one.</summary>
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

    /// <summary>The level of the match that a tank reaches with these resources. Matches themselves count in TankProgress.</summary>
    public int GetCurrentLevel(int resources)
    {
        var costs = levelProgression.template.levelCosts;
        int next = 1;
        while (next < costs.Length && resources >= costs[next])
            next++;
        return next - 1;
    }

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(this, terms, descriptionKey, description);

    /// <summary>The upgrades that were bought.</summary>
    private ReadOnlySpan<Upgrade> GetUpgrades(int upgradeLevel) =>
        upgradeProgression == null
            ? []
            : upgradeProgression.upgrades.AsSpan(0, Math.Clamp(upgradeLevel, 0, upgradeProgression.upgrades.Length));
}
