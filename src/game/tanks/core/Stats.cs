/*
 * Holds tank values in mutable fields; a total can be built in place by calling CopyFrom with a
 * base, then Add with each increment.
 */
namespace Game.TankComponents;

/// <summary>The current stats of a tank.</summary>
public sealed class Stats
{
    /// <summary>
    /// Tank sends current health in 10 unsigned bits, so 1023 is the most that fits.
    /// </summary>
    public int maxHealth;
    public int maxShield;
    public int maxOvershield;
    public float damageMultiplier;
    public int additionalDamage;

    /// <summary>In units per second.</summary>
    public float maxVelocity;

    /// <summary>Factor for collected resources that count towards the next level.</summary>
    public float levelChargeMultiplier;

    /// <summary>Factor for collected resources that charge the ability.</summary>
    public float abilityChargeMultiplier;
    public float healthPickupMultiplier;

    /// <summary>
    /// Overwrites every field, so nothing from an earlier sum survives; a new field must be copied
    /// here too.
    /// </summary>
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
        // Multipliers are summed as well: 1 plus 0.25 twice gives 1.5, not 1.5625, so the neutral
        // value to add is 0, not 1.
        damageMultiplier += other.damageMultiplier;
        additionalDamage += other.additionalDamage;
        maxVelocity += other.maxVelocity;
        levelChargeMultiplier += other.levelChargeMultiplier;
        abilityChargeMultiplier += other.abilityChargeMultiplier;
        healthPickupMultiplier += other.healthPickupMultiplier;
    }
}
