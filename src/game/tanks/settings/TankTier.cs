namespace Game;

/// <summary>The player's rank at which a tank becomes available.</summary>
public enum TankTier
{
    Tier0,
    Tier1,
    Tier2,
    Tier3,
    Tier4,
    Tier5,
    Tier6,
    Tier7,
    Tier8,
}

/// <summary>How rarely a tank is found. The names match the backend's tables.</summary>
public enum TankRarity
{
    Common,
    Uncommon,
    Rare,
    VIP,
}
