namespace Game;

/// <summary>One behaviour of a projectile.</summary>
public abstract class ProjectileNode : TankSpawnedItemNode<Projectile, IProjectileEventListener>;
