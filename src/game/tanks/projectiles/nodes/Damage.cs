/*
 * Turns a hitbox contact into damage: the sweep calls this node for hitboxes whose flags overlap
 * its own, and the amount comes from a curve, the shot's multiplier and a flat bonus.
 */
using System.Numerics;

namespace Game.ProjectileNodes;

/// <summary>Damages what the projectile hits. The shooter's client predicts the effect; the authority applies it.</summary>
public sealed class Damage : ProjectileNode, IProjectileEventListener
{
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;
    public TankSpawnedItemCurve damageAmount = new();

    public DamageReceiverCollisionFlags damageReceiverCollisionFlags => collisionFlags;

    private protected override float GetMaxTime(TankSpawnedItemCurveType type) => TankSpawnedItemCurveMaxTime(damageAmount, type);

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type == TankSpawnedItemEventListenerType.OnHitDamageReceiverCollision && collisionFlags != 0;

    public bool OnHitDamageReceiverCollision(
        DamageReceiverCollision collision,
        Vector2 point,
        Vector2 normal,
        ref Vector2 velocity,
        ref float rotation
    )
    {
        var shot = tankSpawnedItem;
        if (!shot.localAuthority && !shot.localOwner)
            return false;
        // Rounds down before adding the flat bonus, which the multiplier therefore doesn't scale:
        // 12.5 from the curve times 1.5 is 18.75, so 18, and a bonus of 3 makes 21.
        int amount = (int)MathF.Floor(EvaluateTankSpawnedItemCurve(damageAmount) * shot.damageMultiplier) + shot.additionalDamage;
        collision.Damage(shot.player, amount, shot.predictDamage);
        // Never ends the flight, so the projectile goes on through its target unless another node
        // returns true.
        return false;
    }
}
