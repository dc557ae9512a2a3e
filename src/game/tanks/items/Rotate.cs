namespace Game;

/// <summary>Turns a projectile or mine at a constant or changing rate.</summary>
public abstract class Rotate<T, U> : TankSpawnedItemNode<T, U>
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    /// <summary>Degrees per second, counter-clockwise.</summary>
    public TankSpawnedItemCurve rotationRate = new();

    private protected override float GetMaxTime(TankSpawnedItemCurveType type) => TankSpawnedItemCurveMaxTime(rotationRate, type);

    public virtual bool ReceivesMessageType(TankSpawnedItemEventListenerType type) => type == TankSpawnedItemEventListenerType.OnUpdated;

    /// <summary>Degrees to turn in the update that ends at this age.</summary>
    protected float GetDeltaRotation(float newTime) => EvaluateAt(rotationRate, newTime) * (newTime - tankSpawnedItem.time);
}
