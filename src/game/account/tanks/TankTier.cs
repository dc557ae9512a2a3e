namespace Game;

/// <summary>How far a player must have come to meet and own a tank.</summary>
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

/// <summary>How seldom a tank is found. The backend's tables name the values.</summary>
public enum TankRarity
{
    Common,
    Uncommon,
    Rare,
    VIP,
}
