namespace Game.TankComponents;

/// <summary>What a tank can do and bear at the moment.</summary>
public sealed class Stats
{
    public int maxHealth;
    public int maxShield;
    public int maxOvershield;
    public float damageMultiplier;
    public int additionalDamage;

    /// <summary>Units a second.</summary>
    public float maxVelocity;

    /// <summary>What part of gathered resources counts for the next level, and for the ability.</summary>
    public float levelChargeMultiplier;
    public float abilityChargeMultiplier;
    public float healthPickupMultiplier;

    public void CopyFrom(Stats other)
    {
        maxHealth = other.maxHealth;
        maxShield = other.maxShield;
        maxOvershield = other.maxOvershield;
        damageMultiplier = other.damageMultiplier;
        additionalDamage = other.additionalDamage;
        maxVelocity = other.maxVelocity;
        levelChargeMultiplier = other.levelChargeMultiplier;
        abilityChargeMultiplier = other.abilityChargeMultiplier;
        healthPickupMultiplier = other.healthPickupMultiplier;
    }

    public void Add(Stats other)
    {
        maxHealth += other.maxHealth;
        maxShield += other.maxShield;
        maxOvershield += other.maxOvershield;
        damageMultiplier += other.damageMultiplier;
        additionalDamage += other.additionalDamage;
        maxVelocity += other.maxVelocity;
        levelChargeMultiplier += other.levelChargeMultiplier;
        abilityChargeMultiplier += other.abilityChargeMultiplier;
        healthPickupMultiplier += other.healthPickupMultiplier;
    }
}
