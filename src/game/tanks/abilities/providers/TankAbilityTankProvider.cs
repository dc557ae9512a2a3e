namespace Game;

/// <summary>Hears which tanks join or leave a provider's list.</summary>
public interface ITankAbilityTankProviderUpdateListener
{
    void OnTankAddedToList(TankComponents.Tank tank);
    void OnTankRemovedFromList(TankComponents.Tank tank);
}

/// <summary>Lists the tanks on which an ability acts.</summary>
public abstract class TankAbilityTankProvider : Component
{
    /// <summary>In the order in which they were added.</summary>
    public FiniteList<TankComponents.Tank> tanks { get; private set; } = null!;

    protected TankAbility ability { get; private set; } = null!;

    /// <summary>Tanks beyond this number are ignored.</summary>
    protected abstract int playerListSize { get; }

    protected override void OnCreate()
    {
        tanks = new(playerListSize);
        ability = GetComponent<TankAbility>()!;
    }

    /// <summary>Called when the ability is used.</summary>
    public void Initialize() => PopulatePlayersList();

    public virtual void Clear() => ClearPlayers(null);

    public void UpdatePlayers() => UpdatePlayers(null);

    /// <summary>Called once a frame while the ability runs.</summary>
    public abstract void UpdatePlayers(ITankAbilityTankProviderUpdateListener? listener);

    protected virtual void PopulatePlayersList() => UpdatePlayers();

    protected bool Contains(TankComponents.Tank tank) => tanks.IndexOf(tank) >= 0;

    /// <summary>Does nothing for a tank that is already listed.</summary>
    protected void AddTank(TankComponents.Tank tank, ITankAbilityTankProviderUpdateListener? listener = null)
    {
        if (tanks.Full || Contains(tank))
            return;
        tanks.Add(tank);
        listener?.OnTankAddedToList(tank);
    }

    protected void RemoveTank(TankComponents.Tank tank, ITankAbilityTankProviderUpdateListener? listener = null)
    {
        tanks.Remove(tank);
        listener?.OnTankRemovedFromList(tank);
    }

    protected void ClearPlayers(ITankAbilityTankProviderUpdateListener? listener)
    {
        if (listener != null)
            for (int i = 0; i < tanks.Count; i++)
                listener.OnTankRemovedFromList(tanks[i]);
        tanks.Clear();
    }
}
