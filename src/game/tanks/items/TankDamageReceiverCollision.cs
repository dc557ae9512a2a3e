/*
 * Relates a tank's hitbox to a player: one method classes the player as owner, teammate or enemy,
 * the other tells by layer whether that player can damage the tank.
 */
namespace Game;

/// <summary>A tank's hitbox.</summary>
public sealed class TankDamageReceiverCollision : DamageReceiverCollision<TankComponents.Tank>
{
    public bool isNPC;

    private int localLayer => isNPC ? Layers.localNPCTank : Layers.localTank;
    private int remoteLayer => isNPC ? Layers.remoteNPCTank : Layers.remoteTank;

    /// <summary>
    /// The first match wins, so an owner gets TankOwner even if IsTeammate holds too.
    /// </summary>
    public override DamageReceiverCollisionFlags GetCollisionFlags(TankPlayer.TankPlayerReference player) =>
        damageReceiver == null ? DamageReceiverCollisionFlags.None
        : damageReceiver.IsOwner(player) ? DamageReceiverCollisionFlags.TankOwner
        : damageReceiver.IsTeammate(player) ? DamageReceiverCollisionFlags.TankTeammate
        : DamageReceiverCollisionFlags.TankEnemy;

    /// <summary>
    /// The flags play no part here: the object's current layer must equal the one chosen from the
    /// NPC or the normal pair.
    /// </summary>
    public override bool CanBeDamagedByPlayer(TankPlayer.TankPlayerReference player) =>
        damageReceiver != null
        && sceneObject.layer == GetHitLayer(player, damageReceiver.IsOwner(player), damageReceiver.localOwner, localLayer, remoteLayer);
}
