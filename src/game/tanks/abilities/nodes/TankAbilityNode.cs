namespace Game;

/// <summary>One behaviour of an ability. It acts on the tanks that the ability's provider lists, on behalf of the user.</summary>
public abstract class TankAbilityNode : Component, IComparable<TankAbilityNode>
{
    protected TankAbility ability { get; private set; } = null!;
    protected FiniteList<TankComponents.Tank> tanks => ability.tankProvider.tanks;

    /// <summary>Nodes with a lower order run first.</summary>
    protected virtual int order => 0;

    public virtual int CompareTo(TankAbilityNode? other) => order.CompareTo(other?.order ?? 0);

    protected override void OnCreate()
    {
        ability = GetComponent<TankAbility>()!;
        ability.AddAbilityNode(this);
    }

    /// <summary>On every peer that sees the tank.</summary>
    public virtual void OnUsed() { }

    /// <summary>In place of <see cref="OnUsed"/> on a client that begins to see the tank while the ability runs.</summary>
    public virtual void OnSeenRunning() { }

    /// <summary>Once a frame, on the authority and the user's client.</summary>
    public virtual void OnTicked() { }

    /// <summary>On every peer that sees the tank.</summary>
    public virtual void OnStopped() { }

    /// <summary>The provider has added a tank since the ability was used.</summary>
    public virtual void OnTankAdded(TankComponents.Tank tank) { }

    /// <summary>The provider no longer lists the tank.</summary>
    public virtual void OnTankRemoved(TankComponents.Tank tank) { }

    /// <summary>Damages everybody but teammates. Returns the number of tanks that were hit.</summary>
    private protected int DamageEnemies(int amount)
    {
        int count = 0;
        for (int i = 0; i < tanks.Count; i++)
        {
            if (tanks[i].IsTeammate(ability.player))
                continue;
            tanks[i].Damage(ability.player, amount, predicted: true);
            count++;
        }
        return count;
    }

    private protected void HealTeammates(int amount)
    {
        for (int i = 0; i < tanks.Count; i++)
            if (tanks[i].IsTeammate(ability.player))
                tanks[i].GiveHealth(ability.player, amount, vampire: false);
    }
}
