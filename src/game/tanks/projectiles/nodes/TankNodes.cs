using System.Numerics;

namespace Game.ProjectileNodes;

/// <summary>A node that reacts to hitting a tank.</summary>
public abstract class TankNode : ProjectileNode, IProjectileEventListener
{
    public abstract DamageReceiverCollisionFlags damageReceiverCollisionFlags { get; }

    public bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnHitTank;

    public bool OnHitTank(TankComponents.Tank tank, Vector2 point, Vector2 normal, ref Vector2 velocity, ref float rotation)
    {
        OnHit(tank);
        return false;
    }

    private protected abstract void OnHit(TankComponents.Tank tank);
}

/// <summary>Heals teammates.</summary>
public sealed class HealTank : TankNode
{
    public TankSpawnedItemCurve healAmount = new();

    public override DamageReceiverCollisionFlags damageReceiverCollisionFlags => DamageReceiverCollisionFlags.TankTeammate;

    private protected override float GetMaxTime(TankSpawnedItemCurveType type) => TankSpawnedItemCurveMaxTime(healAmount, type);

    private protected override void OnHit(TankComponents.Tank tank) =>
        tank.GiveHealth(tankSpawnedItem.player, (int)EvaluateTankSpawnedItemCurve(healAmount), vampire: false);
}

public sealed class BuffTank : TankNode
{
    public TankBuff buff = null!;
    public bool buffTeam;
    public bool buffEnemies;

    public override DamageReceiverCollisionFlags damageReceiverCollisionFlags =>
        (buffEnemies ? DamageReceiverCollisionFlags.TankEnemy : 0) | (buffTeam ? DamageReceiverCollisionFlags.TankTeammate : 0);

    private protected override void OnHit(TankComponents.Tank tank)
    {
        if (tankSpawnedItem.localAuthority)
            tank.AddBuff(buff);
    }
}

/// <summary>Damages an enemy and heals the shooter by a percentage, even if a shield absorbed the damage.</summary>
public sealed class VampireTank : TankNode
{
    public TankSpawnedItemCurve vampireAmount = new();

    /// <summary>Share of the damage, from 0 to 1.</summary>
    public TankSpawnedItemCurve vampirePercentage = new();

    /// <summary>Heals every teammate by the full amount, not only the shooter.</summary>
    public bool healTeam;

    public override DamageReceiverCollisionFlags damageReceiverCollisionFlags => DamageReceiverCollisionFlags.TankEnemy;

    private protected override float GetMaxTime(TankSpawnedItemCurveType type) =>
        Math.Max(TankSpawnedItemCurveMaxTime(vampireAmount, type), TankSpawnedItemCurveMaxTime(vampirePercentage, type));

    private protected override void OnHit(TankComponents.Tank tank)
    {
        var shooter = tankSpawnedItem.player;
        float amount = EvaluateTankSpawnedItemCurve(vampireAmount);
        int health = (int)(amount * EvaluateTankSpawnedItemCurve(vampirePercentage));
        tank.Damage(shooter, (int)amount, predicted: true);
        shooter.GiveDrainedHealth(health, healTeam);
    }
}
