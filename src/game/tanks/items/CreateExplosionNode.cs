/*
 * Turns the curves configured for an item into the whole numbers of one explosion. OnCreate makes
 * one result object for each configured rule. CreateExplosion spawns the template, evaluates the
 * curves for the item into these objects and passes them to Explosion.Explode, which deals the
 * damage and healing. GetDamageRange and GetHealRange evaluate the same curves for given values
 * without spawning anything.
 */
using System.Numerics;

namespace Game;

/// <summary>
/// One damage rule: the hitboxes that it reaches, and the amounts at the centre and the edge,
/// between which the explosion interpolates by distance.
/// </summary>
public sealed class CreateExplosionNodeDamageSettings
{
    public DamageReceiverCollisionFlags collisionFlags = DamageReceiverCollisionFlags.Enemies;
    public TankSpawnedItemCurve explosionCenterDamage = new();
    public TankSpawnedItemCurve explosionEdgeDamage = new();
}

/// <summary>
/// One healing rule. Its flags know only tanks, as nothing else is healed.
/// </summary>
public sealed class CreateExplosionNodeHealSettings
{
    public TankTeamFlags collisionFlags = TankTeamFlags.TankTeammate;
    public TankSpawnedItemCurve explosionCenterHealing = new();
    public TankSpawnedItemCurve explosionEdgeHealing = new();
}

/// <summary>Creates an explosion at the item. Its damage includes the shooter's damage stats.</summary>
public abstract class CreateExplosionNode<T, U> : SpawnNetworkObjectNode<T, U, Explosion>
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    public TankSpawnedItemCurve explosionRadius = new();
    public CreateExplosionNodeDamageSettings[] damageSettings = [];
    public CreateExplosionNodeHealSettings[] healSettings = [];

    /// <summary>
    /// Entry i belongs to damageSettings[i]. The length is fixed in OnCreate, so the configured
    /// array must not grow afterwards.
    /// </summary>
    private ExplosionDamageSettings[] _explosionDamageSettings = []; // reused for each explosion
    private ExplosionHealSettings[] _explosionHealSettings = [];

    /// <summary>
    /// Only the radius counts here, not the curves of damage and healing.
    /// </summary>
    private protected override float GetMaxTime(TankSpawnedItemCurveType type) => TankSpawnedItemCurveMaxTime(explosionRadius, type);

    protected override void OnCreate()
    {
        base.OnCreate();
        _explosionDamageSettings = Array.ConvertAll(damageSettings, static _ => new ExplosionDamageSettings());
        _explosionHealSettings = Array.ConvertAll(healSettings, static _ => new ExplosionHealSettings());
    }

    /// <summary>
    /// Takes the centre and the edge of each rule, as either may be the larger one. A single rule
    /// with 50 and 20 gives 20 to 50, without the shooter's damage stats.
    /// </summary>
    public override FloatRange GetDamageRange(DamageReceiverCollisionFlags flags, float time, float holdTime, int shotNumber)
    {
        var curves = damageSettings.SelectMany(static rule => new[] { rule.explosionCenterDamage, rule.explosionEdgeDamage });
        return GetRange(curves.Select(curve => curve.Evaluate(time, holdTime, shotNumber)));
    }

    public override FloatRange GetHealRange(float time, float holdTime, int shotNumber)
    {
        var curves = healSettings.SelectMany(static rule => new[] { rule.explosionCenterHealing, rule.explosionEdgeHealing });
        return GetRange(curves.Select(curve => curve.Evaluate(time, holdTime, shotNumber)));
    }

    /// <summary>Without values it is 0 to 0.</summary>
    private static FloatRange GetRange(IEnumerable<float> values)
    {
        // The default entry is needed because Min and Max throw on an empty sequence. The list
        // keeps the curves from being evaluated twice.
        var all = values.DefaultIfEmpty().ToList();
        return new(all.Min(), all.Max());
    }

    public void CreateExplosion() => CreateExplosion(tankSpawnedItem.transform.position);

    private protected void CreateExplosion(Vector3 position)
    {
        // If nothing was spawned, there is nothing to fill in.
        if (SpawnTemplate(position) is not { } explosion)
            return;
        for (int i = 0; i < damageSettings.Length; i++)
        {
            var from = damageSettings[i];
            var to = _explosionDamageSettings[i];
            to.collisionFlags = from.collisionFlags;
            to.centerDamage = GetDamage(from.explosionCenterDamage);
            to.edgeDamage = GetDamage(from.explosionEdgeDamage);
        }
        for (int i = 0; i < healSettings.Length; i++)
        {
            var from = healSettings[i];
            var to = _explosionHealSettings[i];
            to.collisionFlags = from.collisionFlags;
            to.centerHealing = Floor(from.explosionCenterHealing);
            to.edgeHealing = Floor(from.explosionEdgeHealing);
        }
        float radius = EvaluateTankSpawnedItemCurve(explosionRadius);
        // Explode uses both arrays before it returns and does not keep them, so the next explosion
        // may overwrite them.
        explosion.Explode(tankSpawnedItem.player, radius, _explosionDamageSettings, _explosionHealSettings, predicted: false);
    }

    /// <summary>
    /// The multiplier applies before rounding down, and the additional damage is added unscaled. A
    /// curve value of 12.5 with a multiplier of 1.5 and 3 additional damage gives 18.75, then 18,
    /// then 21.
    /// </summary>
    private int GetDamage(TankSpawnedItemCurve curve) =>
        (int)MathF.Floor(EvaluateTankSpawnedItemCurve(curve) * tankSpawnedItem.damageMultiplier) + tankSpawnedItem.additionalDamage;

    /// <summary>
    /// For healing, which ignores the shooter's damage stats.
    /// </summary>
    private int Floor(TankSpawnedItemCurve curve) => (int)MathF.Floor(EvaluateTankSpawnedItemCurve(curve));
}
