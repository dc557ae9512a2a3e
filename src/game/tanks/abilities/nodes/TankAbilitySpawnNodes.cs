/*
 * When an ability is used, the server walks the node's tank list, keeps the tanks whose relation
 * to the user is in teamFlags, and calls Create for each. The subclasses spawn their template
 * through CreateAt and then set it up with the user as its source.
 */
using System.Numerics;

namespace Game;

/// <summary>Creates a network object at each of the chosen tanks when the ability is used.</summary>
public abstract class TankAbilitySpawnNode : TankAbilityNode
{
    public TankTeamFlags teamFlags;

    protected override int order => -1;

    public override void OnUsed()
    {
        if (!NetworkTransportManager.isServer || ability.player.isNullReference)
            return;
        for (int i = 0; i < tanks.Count; i++)
            if ((GetTeamFlag(tanks[i]) & teamFlags) != 0)
                Create(tanks[i]);
    }

    /// <summary>
    /// The order of the tests matters: the user's own tank is TankOwner even if it would also pass
    /// as a teammate, and whatever fails both tests is TankEnemy. With teamFlags set to
    /// TankTeammate alone, the user's tank is therefore skipped.
    /// </summary>
    private TankTeamFlags GetTeamFlag(TankComponents.Tank tank) =>
        tank.IsOwner(ability.player) ? TankTeamFlags.TankOwner
        : tank.IsTeammate(ability.player) ? TankTeamFlags.TankTeammate
        : TankTeamFlags.TankEnemy;

    private protected abstract void Create(TankComponents.Tank tank);

    /// <summary>
    /// The new object belongs to the ability's user, even when it appears at another player's tank.
    /// The result can be null, so callers set it up with a null-conditional call.
    /// </summary>
    private protected T? CreateAt<T>(T template, TankComponents.Tank tank)
        where T : NetworkWorldDynamicBehaviour =>
        NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(template, ability.player.owner, tank.transform.position);
}

public sealed class TankAbilityNodeCreateExplosion : TankAbilitySpawnNode
{
    public Explosion explosionTemplate = null!;
    public ExplosionDamageSettings[] damageSettings = [];
    public ExplosionHealSettings[] healSettings = [];
    public float radius;

    private protected override void Create(TankComponents.Tank tank) =>
        CreateAt(explosionTemplate, tank)?.Explode(ability.player, radius, damageSettings, healSettings, predicted: false);
}

/// <summary>Launches a projectile or lays a mine, in the direction of the tank's hull.</summary>
public sealed class TankAbilityNodeCreateTankSpawnedItem : TankAbilitySpawnNode
{
    public TankSpawnedItem tankSpawnedItemTemplate = null!;

    private protected override void Create(TankComponents.Tank tank)
    {
        var forward = tank.transform.up;
        CreateAt(tankSpawnedItemTemplate, tank)
            ?.SetInitialValues(
                ability.player,
                new Vector2(forward.X, forward.Y),
                tank.velocity,
                holdTime: 0,
                shotNumber: 0,
                time: 0,
                damageMultiplier: 1,
                additionalDamage: 0
            );
    }
}
