/*
 * Lets one item spawn several others in a fan around a direction. CreateItems works on the
 * authority only and evaluates the count, the cone and the inherited velocity once for all items.
 * CreateItem then finds a free place for each, adds the random deviation, and passes on the
 * player, hold time, shot number and damage stats of the parent. The new items start at time 0.
 */
using System.Numerics;

namespace Game;

/// <summary>Spawns further projectiles or mines, spread over an angle. They inherit the shot's damage stats.</summary>
public abstract class CreateTankSpawnedItemsNode<T, U> : SpawnNetworkObjectNode<T, U, TankSpawnedItem>
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    public TankSpawnedItemCurve createdProjectiles = new();

    /// <summary>Total spread in degrees.</summary>
    public TankSpawnedItemCurve coneAngle = new();

    /// <summary>Random deviation of each item, in degrees.</summary>
    public TankSpawnedItemCurve randomConeAngle = new();

    /// <summary>Share of the velocity that the items inherit.</summary>
    public TankSpawnedItemCurve velocityInheritance = new();

    /// <summary>
    /// The longest of the four curves decides.
    /// </summary>
    private protected override float GetMaxTime(TankSpawnedItemCurveType type) =>
        Math.Max(
            Math.Max(TankSpawnedItemCurveMaxTime(createdProjectiles, type), TankSpawnedItemCurveMaxTime(coneAngle, type)),
            Math.Max(TankSpawnedItemCurveMaxTime(randomConeAngle, type), TankSpawnedItemCurveMaxTime(velocityInheritance, type))
        );

    /// <param name="normal">Centre of the spread.</param>
    public void CreateItems(Vector2 point, Vector2 normal, Vector2 initialVelocity)
    {
        if (!tankSpawnedItem.localAuthority)
            return;
        var velocity = initialVelocity * EvaluateTankSpawnedItemCurve(velocityInheritance);
        // Rounded down, so 2.9 gives 2 items and less than 1 gives none.
        int count = (int)MathF.Floor(EvaluateTankSpawnedItemCurve(createdProjectiles));
        // A single item gets no cone, so that it leaves along the normal.
        var angles = new SpreadAngles(count, count > 1 ? EvaluateTankSpawnedItemCurve(coneAngle) : 0);
        for (int i = 0; i < count; i++)
            CreateItem(point, normal.OffsetDirection(angles[i]), velocity);
    }

    private void CreateItem(Vector2 point, Vector2 direction, Vector2 velocity)
    {
        var parent = tankSpawnedItem;
        var center = parent.transform.position;
        // Uses the direction before the random deviation, which therefore changes the flight but
        // not the starting point.
        var position = point + direction * GetProjectilePadding();
        // An item must not start on the far side of a wall, so it starts at the parent's centre
        // instead.
        if (ProjectileSweep.IsWallBetween(template, center.AsVector2(), position, center.Z))
            position = center.AsVector2();
        float spread = EvaluateTankSpawnedItemCurve(randomConeAngle);
        // The curve gives the whole angle: 10 means from -5 to 5 degrees.
        direction = direction.OffsetDirection(Random.Range(-spread / 2, spread / 2));
        // Drops only this item. The others of the fan are still tried.
        if (!template.CanBeCreatedAtLocation(position))
            return;
        SpawnTemplate(new(position, center.Z))
            ?.SetInitialValues(
                parent.player,
                direction,
                velocity,
                parent.holdTime,
                parent.shotNumber,
                time: 0,
                parent.damageMultiplier,
                parent.additionalDamage
            );
    }

    /// <summary>Distance from the point at which items spawn.</summary>
    private protected virtual float GetProjectilePadding() => 0;
}
