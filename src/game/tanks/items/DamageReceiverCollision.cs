namespace Game;

/// <summary>Kinds of hitboxes, relative to the attacker. In content, a negative number means "all but".</summary>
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

    /// <summary>Everything except the attacker and teammates.</summary>
    Enemies = ~(TankTeammate | TankOwner),
}

/// <summary>Tanks, relative to a player.</summary>
[Flags]
public enum TankTeamFlags
{
    None = 0,
    TankEnemy = 1,
    TankTeammate = 2,
    TankOwner = 4,
}

/// <summary>Something that can take damage.</summary>
public interface IDamageReceiver
{
    /// <param name="predicted">The attacker's client has already shown the hit.</param>
    void Damage(TankPlayer.TankPlayerReference player, int damage, bool predicted);
}

/// <summary>
/// Marks a collider as a hitbox. Moving objects have two: a local one at their current position, and a remote one that lag
/// compensation rewinds. Each attacker can hit only one of them.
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

    /// <summary>Mask of the layers that hold these kinds of hitboxes.</summary>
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

    /// <summary>Whether the player hits this hitbox or, for moving objects, the other one.</summary>
    public virtual bool CanBeDamagedByPlayer(TankPlayer.TankPlayerReference player) => true;

    public abstract DamageReceiverCollisionFlags GetCollisionFlags(TankPlayer.TankPlayerReference player);

    /// <summary>Whether this is the component's hitbox.</summary>
    public abstract bool BehaviourIsOwner(Component component);
    public abstract void Damage(TankPlayer.TankPlayerReference player, int damage, bool predicted);

    /// <summary>Damage without a player, or from one who has left, belongs to the server.</summary>
    protected static bool IsPlayerLocalOwner(TankPlayer.TankPlayerReference player) => player.localOwner;

    /// <summary>
    /// Lag compensation: chooses between the local and the remote hitbox, so that players hit what they see. On the server, other
    /// players' shots use the rewound one; clients predict hits by the same rule.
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

/// <summary>Forwards damage to the component that owns the hitbox.</summary>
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
