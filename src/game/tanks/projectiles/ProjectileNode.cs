namespace Game;

/// <summary>Part of what a projectile does. Each node implements one of the projectile's listeners.</summary>
public abstract class ProjectileNode : TankSpawnedItemNode<Projectile, IProjectileEventListener>;
