namespace Game.ProjectileNodes;

/// <summary>Has no effect: <see cref="Damage"/> also damages resources.</summary>
public sealed class DamageStaticResource : ProjectileNode, IProjectileEventListener
{
    public TankSpawnedItemCurve damageAmount = new();
}
