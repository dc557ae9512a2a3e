namespace Game;

public enum RotateRangeInterpolation
{
    /// <summary>Sweeps to and fro.</summary>
    Interpolate,

    /// <summary>Jumps between both ends.</summary>
    Snap,
}

/// <summary>Turns a projectile or mine to and fro within a range, beginning at its right end.</summary>
public abstract class RotateRange<T, U> : TankSpawnedItemNode<T, U>
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    /// <summary>Degrees from one end to the other.</summary>
    public TankSpawnedItemCurve rotationRange = new();

    /// <summary>Seconds from one end to the other.</summary>
    public TankSpawnedItemCurve rotationRate = new();
    public RotateRangeInterpolation interpolation;

    private protected override float GetMaxTime(TankSpawnedItemCurveType type) =>
        Math.Max(TankSpawnedItemCurveMaxTime(rotationRange, type), TankSpawnedItemCurveMaxTime(rotationRate, type));

    private protected override SelectableAnimationCurve divisor => rotationRate;

    public virtual bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type is TankSpawnedItemEventListenerType.OnCreated or TankSpawnedItemEventListenerType.OnUpdated;

    /// <summary>Degrees from the direction in which the item was created to the end of the range where it begins.</summary>
    protected float GetInitialRotation() => -0.5f * EvaluateAt(rotationRange, 0);

    /// <summary>Degrees from that direction to where the item points now.</summary>
    protected float GetPresentRotation()
    {
        float time = tankSpawnedItem.time,
            range = EvaluateAt(rotationRange, time),
            rate = EvaluateAt(rotationRate, time);
        return interpolation == RotateRangeInterpolation.Interpolate ? GetRotation(time, range, rate)
            : int.IsOddInteger(GetSnapIndex(time, rate)) ? range / 2
            : -range / 2;
    }

    /// <summary>Degrees to turn in the update that ends at this age.</summary>
    protected float GetDeltaRotation(float newTime)
    {
        float range = EvaluateAt(rotationRange, newTime),
            rate = EvaluateAt(rotationRate, newTime);
        if (interpolation == RotateRangeInterpolation.Interpolate)
            return GetRotation(newTime, range, rate) - GetRotation(tankSpawnedItem.time, range, rate);
        int before = GetSnapIndex(tankSpawnedItem.time, rate),
            now = GetSnapIndex(newTime, rate);
        return now == before ? 0
            : int.IsOddInteger(now) ? range
            : -range;
    }

    /// <summary>A triangle wave between both ends.</summary>
    private static float GetRotation(float time, float range, float rate)
    {
        float sweeps = time / rate;
        int completed = (int)MathF.Floor(sweeps);
        float share = sweeps - completed;
        return range * ((int.IsOddInteger(completed) ? 1 - share : share) - 0.5f);
    }

    /// <summary>Odd while the item is at the left end. It jumps halfway through each sweep.</summary>
    private static int GetSnapIndex(float time, float rate) => (int)MathF.Floor(time / rate + 0.5f);
}
