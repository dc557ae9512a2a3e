namespace Game;

/// <summary>Resources that were spilled, as by a destroyed tank or a control point.</summary>
public sealed class ResourceDrop : ItemDrop<ResourceDropItem>
{
    /// <summary>What each pickup holds.</summary>
    public int resourceDropIncrement;

    /// <summary>On the authority, right after the drop was created.</summary>
    public void Drop(int resources) => DropItemsOnSpawn(GetItemCount(resources, resourceDropIncrement));

    /// <summary>As many pickups as come closest to the amount.</summary>
    internal static int GetItemCount(int amount, int increment) => increment > 0 ? Maths.RoundToInt((float)amount / increment) : 0;

    protected override void ConfigureDroppedItem(ResourceDropItem item) => item.SetResources(resourceDropIncrement);
}

/// <summary>Spilled pieces that repair tanks.</summary>
public sealed class HealthDrop : ItemDrop<HealthDropItem>
{
    /// <summary>What each pickup holds.</summary>
    public int healthDropIncrement;

    /// <summary>On the authority, right after the drop was created.</summary>
    public void Drop(int health) => DropItemsOnSpawn(ResourceDrop.GetItemCount(health, healthDropIncrement));

    protected override void ConfigureDroppedItem(HealthDropItem item) => item.SetHealth(healthDropIncrement);
}

/// <summary>Charges the ability and buys levels.</summary>
public sealed class ResourceDropItem : AnimatedDropItem<ResourceDropItem>
{
    private int _resources;

    public void SetResources(int resources) => _resources = resources;

    protected override void OnCollected(PlayerTank.PlayerTankReference tank)
    {
        base.OnCollected(tank);
        tank.GiveResources(_resources);
    }
}

/// <summary>Repairs a tank.</summary>
public sealed class HealthDropItem : AnimatedDropItem<HealthDropItem>
{
    private int _health;

    public void SetHealth(int health) => _health = health;

    protected override void OnCollected(PlayerTank.PlayerTankReference tank)
    {
        base.OnCollected(tank);
        tank.CollectHealthPickup(_health);
    }
}
