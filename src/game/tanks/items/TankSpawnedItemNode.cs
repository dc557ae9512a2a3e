namespace Game;

/// <summary>
/// One thing that a shot or mine does. It stands on the item's own object, behind the item; the order of nodes is the order of
/// their turns.
/// </summary>
public abstract class TankSpawnedItemNode : Component
{
    public float maxTime => actionTime == null ? GetMaxTime(TankSpawnedItemCurveType.Time) : AnimationCurveMaxValue(actionTime.curve);
    public float maxHoldTime => actionTime?.GetMaxTime(TankTurretFireCurveType.HoldTime) ?? GetMaxTime(TankSpawnedItemCurveType.HoldTime);
    public int maxShots => (int)(actionTime?.GetMaxTime(TankTurretFireCurveType.Shots) ?? GetMaxTime(TankSpawnedItemCurveType.Shots));

    /// <summary>The item's age at which the node acts, if it waits for one.</summary>
    private protected virtual TankTurretFireCurve? actionTime => null;

    /// <summary>The value from which on what the node does no longer changes; -1 when it does not depend on that kind of value.</summary>
    private protected virtual float GetMaxTime(TankSpawnedItemCurveType type) => -1;

    /// <summary>The lowest number there is when the curve has no keys.</summary>
    internal static float AnimationCurveMaxValue(AnimationCurve curve)
    {
        float largest = float.MinValue;
        foreach (var key in curve.keys) largest = Math.Max(largest, key.value);
        return largest;
    }
}

/// <summary>A node of one kind of item. It implements what that kind tells its nodes.</summary>
public abstract class TankSpawnedItemNode<T, U> : TankSpawnedItemNode
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    protected T tankSpawnedItem { get; private set; } = null!;

    protected override void OnCreate()
    {
        tankSpawnedItem = GetComponent<T>()!;
        tankSpawnedItem.RegisterEventListener(GetEventListener());
    }

    private U GetEventListener() => (U)(object)this;

    protected float EvaluateTankSpawnedItemCurve(TankSpawnedItemCurve curve) =>
        curve.Evaluate(tankSpawnedItem.time, tankSpawnedItem.holdTime, tankSpawnedItem.shotNumber);
    protected float EvaluateTankTurretFireCurve(TankTurretFireCurve curve) => curve.Evaluate(tankSpawnedItem.holdTime, tankSpawnedItem.shotNumber);

    /// <summary>Whether this update takes the item to the age at which the node acts.</summary>
    private protected bool IsTimeToAct(float newTime) => tankSpawnedItem.Reaches(EvaluateTankTurretFireCurve(actionTime!), newTime);
}
