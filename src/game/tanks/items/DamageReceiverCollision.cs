namespace Game;

/// <summary>What a hit collider belongs to, as seen by whoever shoots at it. Content writes "all but" as a negative number.</summary>
[Flags]
public enum DamageReceiverCollisionFlags
{
    None = 0,
    TankEnemy = 1,
    StaticResource = 2,
    DestructibleBarrier = 4,
    DestructibleExplosive = 8,
    Projectile = 16,
    TankTeammate = 32,
    TankOwner = 64,

    /// <summary>All but the shooter's own side.</summary>
    Enemies = ~(TankTeammate | TankOwner),
}

/// <summary>Which tanks something reaches, as seen by a player.</summary>
[Flags]
public enum TankTeamFlags
{
    None = 0,
    TankEnemy = 1,
    TankTeammate = 2,
    TankOwner = 4,
}

/// <summary>Something that shots, mines and explosions hurt.</summary>
public interface IDamageReceiver
{
    /// <param name="predicted">The attacker's own client shows the hit by itself.</param>
    void Damage(TankPlayer.TankPlayerReference player, int damage, bool predicted);
}

/// <summary>
/// Stands on the object of each hit collider. What moves has two of them, one where its owner sees it and one where the
/// others do; for each attacker one of the two counts.
/// </summary>
public abstract class DamageReceiverCollision : Component
{
    internal static readonly int tankMask = Layers.Mask(Layers.remoteTank, Layers.localTank, Layers.remoteNPCTank, Layers.localNPCTank);

    private static readonly (DamageReceiverCollisionFlags flags, int layers)[] _layers =
    [
        (
            DamageReceiverCollisionFlags.TankEnemy | DamageReceiverCollisionFlags.TankTeammate | DamageReceiverCollisionFlags.TankOwner,
            tankMask
        ),
        (DamageReceiverCollisionFlags.StaticResource, Layers.Mask(Layers.staticResource)),
        (DamageReceiverCollisionFlags.DestructibleBarrier, Layers.Mask(Layers.barrier)),
        (DamageReceiverCollisionFlags.DestructibleExplosive, Layers.Mask(Layers.explosive)),
        (DamageReceiverCollisionFlags.Projectile, Layers.Mask(Layers.localProjectile, Layers.remoteProjectile)),
    ];

    /// <summary>The layers on which these stand.</summary>
    public static int GetDamageReceiverCollisionMask(DamageReceiverCollisionFlags flags)
    {
        int mask = 0;
        foreach (var (kinds, layers) in _layers)
            if ((flags & kinds) != 0)
                mask |= layers;
        return mask;
    }

    public static DamageReceiverCollisionFlags GetDamageReceiverCollisionFlags(TankTeamFlags flags) =>
        ((flags & TankTeamFlags.TankEnemy) != 0 ? DamageReceiverCollisionFlags.TankEnemy : 0)
        | ((flags & TankTeamFlags.TankTeammate) != 0 ? DamageReceiverCollisionFlags.TankTeammate : 0)
        | ((flags & TankTeamFlags.TankOwner) != 0 ? DamageReceiverCollisionFlags.TankOwner : 0);

    /// <summary>Whether this collider is the one that counts for the player.</summary>
    public virtual bool CanBeDamagedByPlayer(TankPlayer.TankPlayerReference player) => true;

    public abstract DamageReceiverCollisionFlags GetCollisionFlags(TankPlayer.TankPlayerReference player);

    /// <summary>Whether the collider belongs to this component.</summary>
    public abstract bool BehaviourIsOwner(Component component);
    public abstract void Damage(TankPlayer.TankPlayerReference player, int damage, bool predicted);

    /// <summary>What nobody fired, or somebody who has left, belongs to the server.</summary>
    protected static bool IsPlayerLocalOwner(TankPlayer.TankPlayerReference player) => player.localOwner;

    /// <summary>
    /// The layer on which a moving thing is hit: players hit what they see, so on the server others' shots go for the
    /// collider that stands where they saw it, and the owner's client judges the same way.
    /// </summary>
    protected static int GetHitLayer(
        TankPlayer.TankPlayerReference attacker,
        bool attackerIsOwner,
        bool isOwnedHere,
        int localLayer,
        int remoteLayer
    )
    {
        if (IsPlayerLocalOwner(attacker))
            return localLayer;
        bool sawItHere = NetworkTransportManager.isServer ? attackerIsOwner : !isOwnedHere;
        return sawItHere ? localLayer : remoteLayer;
    }
}

/// <summary>Hands hits on to what the collider belongs to.</summary>
public abstract class DamageReceiverCollision<T> : DamageReceiverCollision
    where T : Component, IDamageReceiver
{
    public T? damageReceiver;

    public override bool BehaviourIsOwner(Component component) => damageReceiver == component;

    public override void Damage(TankPlayer.TankPlayerReference player, int damage, bool predicted)
    {
        if (damageReceiver != null)
            damageReceiver.Damage(player, damage, predicted);
    }
}
