namespace Game;

/// <summary>Damages everybody but teammates once.</summary>
public sealed class TankAbilityNodeDamage : TankAbilityNode
{
    public int damageAmount;

    public override void OnUsed()
    {
        if (!ability.player.isNullReference)
            DamageEnemies(damageAmount);
    }
}

/// <summary>Heals teammates once.</summary>
public sealed class TankAbilityNodeGiveHealth : TankAbilityNode
{
    public int healthAmount;

    public override void OnUsed() => HealTeammates(healthAmount);
}

/// <summary>Gives teammates overshield once.</summary>
public sealed class TankAbilityNodeGiveShield : TankAbilityNode
{
    public int shieldAmount;

    /// <summary>What is left of it goes when the ability stops.</summary>
    public bool temporary;

    public override void OnUsed()
    {
        for (int i = 0; i < tanks.Count; i++)
            if (tanks[i].IsTeammate(ability.player))
                tanks[i].GiveOvershield(ability.player, shieldAmount, temporary);
    }

    public override void OnStopped()
    {
        for (int i = 0; temporary && i < tanks.Count; i++)
            tanks[i].EndTemporaryOvershield();
    }
}

/// <summary>Spreads a total evenly over the ability's duration, in whole points.</summary>
public abstract class TankAbilityNodeOverTime : TankAbilityNode
{
    private protected abstract int total { get; }

    private int _lastAmount;

    public override void OnUsed() => _lastAmount = 0;

    public override void OnStopped() => _lastAmount = 0;

    public override void OnTicked()
    {
        int due = (int)MathF.Floor(ability.normalizedUseTime * total);
        int step = due - _lastAmount;
        if (step <= 0)
            return;
        _lastAmount = due;
        Apply(step);
    }

    private protected abstract void Apply(int amount);
}

/// <summary>Damages everybody but teammates.</summary>
public sealed class TankAbilityNodeDamageOverTime : TankAbilityNodeOverTime
{
    public int totalDamage;

    private protected override int total => totalDamage;

    private protected override void Apply(int amount) => DamageEnemies(amount);
}

/// <summary>Heals teammates.</summary>
public sealed class TankAbilityNodeHealthOverTime : TankAbilityNodeOverTime
{
    public int totalHealth;

    private protected override int total => totalHealth;

    private protected override void Apply(int amount) => HealTeammates(amount);
}

/// <summary>Damages everybody but teammates, and heals the user or the whole team with it.</summary>
public sealed class TankAbilityNodeAbsorbHealthOverTime : TankAbilityNodeOverTime
{
    /// <summary>Taken from each tank.</summary>
    public int totalAbsorbAmount;

    /// <summary>Share of the damage that heals.</summary>
    public float absorbPercentage = 1;
    public bool healTeam;

    private protected override int total => totalAbsorbAmount;

    private protected override void Apply(int amount)
    {
        var player = ability.player; // the user's tank may be among those hit, and end the ability
        int health = (int)(amount * DamageEnemies(amount) * absorbPercentage);
        if (health > 0)
            player.GiveDrainedHealth(health, healTeam);
    }
}
