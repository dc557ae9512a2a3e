namespace Game.TankComponents;

/// <summary>A player's tank within a match: the resources it has collected, and the level that they have bought.</summary>
internal sealed class TankProgress
{
    public Settings.Tank? settings;

    /// <summary>From 0.</summary>
    public int level;

    /// <summary>All resources collected in this life. They never exceed the cost of the next level.</summary>
    public int resources;

    public int lastLevel => settings == null ? 0 : settings.levelProgression.levels.Length - 1;
    public int levelCost => GetCost(level);

    /// <summary>0 at the last level, like the others below.</summary>
    public int nextLevelCost => GetCost(level + 1);
    public int levelResources => resources - levelCost;
    public int levelRequirement => hasNextLevel ? nextLevelCost - levelCost : 0;
    public int missingResources => hasNextLevel ? nextLevelCost - resources : 0;
    public float normalizedLevelResources => hasNextLevel ? Math.Min((float)levelResources / levelRequirement, 1) : 1;

    /// <summary>True once the next level is paid for.</summary>
    public bool isNextLevelPaid => hasNextLevel && resources == nextLevelCost;

    private bool hasNextLevel => settings != null && level < lastLevel;

    public void Clear()
    {
        level = 0;
        resources = 0;
    }

    /// <summary>Returns false at the last level, which needs no more resources.</summary>
    public bool Add(int amount)
    {
        if (missingResources <= 0)
            return false;
        resources += Math.Min(amount, missingResources);
        return true;
    }

    /// <summary>Sets the level, and the resources to what it costs at least.</summary>
    public void SetLevel(int newLevel)
    {
        level = Math.Clamp(newLevel, 0, lastLevel);
        resources = Math.Max(resources, levelCost);
        if (hasNextLevel)
            resources = Math.Min(resources, nextLevelCost);
    }

    private int GetCost(int ofLevel)
    {
        var costs = settings == null ? [] : settings.levelProgression.template.levelCosts;
        return ofLevel < costs.Length ? costs[ofLevel] : 0;
    }
}
