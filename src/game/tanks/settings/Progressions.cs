namespace Game.Settings;

/// <summary>A tank's stats and weapons for each level that it reaches within a match.</summary>
public sealed class LevelProgression : Asset
{
    public LevelProgressionTemplate template = null!;

    /// <summary>One for each level cost of the template.</summary>
    public Level[] levels = [];
}

/// <summary>The costs of the levels. All tanks share one template, so that players can compare their progress.</summary>
public sealed class LevelProgressionTemplate : Asset
{
    /// <summary>Total resources needed for each level. The first level is free.</summary>
    public int[] levelCosts = [];
}

/// <summary>A tank's stats and weapons at one level of the match.</summary>
public sealed class Level
{
    public Stats stats = null!;

    /// <summary>The default weapons, followed by those that upgrades unlock.</summary>
    public WeaponCollection[] collections = [];
}

/// <summary>A tank's stats, and how the menus rate them.</summary>
public sealed class Stats : Asset
{
    public TankComponents.Stats stats = new();
    public string description = "";

    /// <summary>Filled bars in the menus' health rating.</summary>
    public int healthBars;

    /// <summary>Filled bars in the menus' speed rating.</summary>
    public int speedBars;
}

/// <summary>The upgrades that the owner can buy for a tank, in this order.</summary>
public sealed class UpgradeProgression : Asset
{
    public Upgrade[] upgrades = [];

    public List<string> upgradeNames => _upgradeNames ??= [.. upgrades.Select(static upgrade => upgrade.localizedDescription)];

    private List<string>? _upgradeNames;
}

/// <summary>A permanent improvement of a tank.</summary>
public sealed class Upgrade : Asset, ILocalizedObject
{
    /// <summary>The level of the match from which the stats and weapons apply.</summary>
    public int levelIndex = -1;
    public TankComponents.Stats statsIncrement = new();

    /// <summary>Index of the weapon set in <see cref="Level.collections"/>, or -1 for no change.</summary>
    public int weaponCollectionIndex = -1;
    public TankAbility? replacementAbility;

    /// <summary>Buffs that no longer affect the tank.</summary>
    public TankBuff[] ignoredBuffs = [];
    public string description = "";

    public string localizedDescription => TermKeys.Translate(GetLocalizationKey(), description);

    public string GetLocalizationKey() => description.Replace("+", "").Trim().Replace(' ', '_');

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(this, terms, GetLocalizationKey(), description);
}
