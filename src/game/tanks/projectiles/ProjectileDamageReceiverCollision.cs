namespace Game;

/// <summary>
/// A projectile's hitbox. Unlike a tank's, the one for remote shooters needs no lag compensation: clients let a new projectile catch
/// up by the playback delay, so everybody sees it where it is on the server.
/// </summary>
public sealed class ProjectileDamageReceiverCollision : DamageReceiverCollision<Projectile>
{
    private CircleCollider _collider = null!;

    /// <summary>Creates a hitbox at the projectile, which follows it.</summary>
    internal static ProjectileDamageReceiverCollision Create(Projectile projectile, string name, int layer)
    {
        var child = new SceneObject(name) { layer = layer };
        child.transform.SetParent(projectile.transform, keepWorld: false);
        var collision = child.AddComponent<ProjectileDamageReceiverCollision>();
        collision.damageReceiver = projectile;
        return collision;
    }

    protected override void OnCreate() => _collider = sceneObject.AddComponent<CircleCollider>();

    public void SetRadius(float radius) => _collider.radius = radius;

    public override DamageReceiverCollisionFlags GetCollisionFlags(TankPlayer.TankPlayerReference player) =>
        DamageReceiverCollisionFlags.Projectile;

    public override bool CanBeDamagedByPlayer(TankPlayer.TankPlayerReference player)
    {
        if (damageReceiver == null || damageReceiver.ended)
            return false;
        var owner = damageReceiver.player;
        int layer = GetHitLayer(player, player == owner, owner.localOwner, Layers.localProjectile, Layers.remoteProjectile);
        return sceneObject.layer == layer
            && ((owner.isNullReference && player != owner) || (damageReceiver.damageReceiverFlags & GetRelation(player, owner)) != 0);
    }

    /// <summary>Players without a team are enemies.</summary>
    private static ProjectileDamageReceiverFlags GetRelation(TankPlayer.TankPlayerReference player, TankPlayer.TankPlayerReference owner) =>
        player == owner ? ProjectileDamageReceiverFlags.Owner
        : !owner.team.isNullReference && player.team == owner.team ? ProjectileDamageReceiverFlags.Team
        : ProjectileDamageReceiverFlags.Enemy;
}
