namespace Game.Settings;

/// <summary>How a tank grows within a match.</summary>
public sealed class LevelProgression : Asset
{
    public LevelProgressionTemplate template = null!;

    /// <summary>One for each cost of the template.</summary>
    public Level[] levels = [];
}

/// <summary>What the levels of a match cost. Tanks share it, so that players can compare themselves.</summary>
public sealed class LevelProgressionTemplate : Asset
{
    /// <summary>All resources that a tank must have gathered; the first level is free.</summary>
    public int[] levelCosts = [];
}

/// <summary>A tank at one level of the match.</summary>
public sealed class Level
{
    public Stats stats = null!;

    /// <summary>Its own weapons first, then those that upgrades bring.</summary>
    public WeaponCollection[] collections = [];
}

/// <summary>What a tank can do and bear.</summary>
public sealed class Stats : Asset
{
    public TankComponents.Stats stats = new();
    public string description = "";

    /// <summary>How many of the bars the menus fill.</summary>
    public int healthBars;
    public int speedBars;
}

/// <summary>What a tank's owner may buy for it, in this order.</summary>
public sealed class UpgradeProgression : Asset
{
    public Upgrade[] upgrades = [];

    public List<string> upgradeNames => _upgradeNames ??= [.. upgrades.Select(static upgrade => upgrade.localizedDescription)];

    private List<string>? _upgradeNames;
}

/// <summary>One thing that stays better about a tank, in every match.</summary>
public sealed class Upgrade : Asset, ILocalizedObject
{
    /// <summary>From which level of the match the stats and weapons count.</summary>
    public int levelIndex = -1;
    public TankComponents.Stats statsIncrement = new();

    /// <summary>Which of a level's weapon sets the tank gets; -1 changes nothing.</summary>
    public int weaponCollectionIndex = -1;
    public TankAbility? replacementAbility;

    /// <summary>What no longer has any effect on the tank.</summary>
    public TankBuff[] ignoredBuffs = [];
    public string description = "";

    public string localizedDescription => TermKeys.Translate(GetLocalizationKey(), description);

    public string GetLocalizationKey() => description.Replace("+", "").Trim().Replace(' ', '_');

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(this, terms, GetLocalizationKey(), description);
}
