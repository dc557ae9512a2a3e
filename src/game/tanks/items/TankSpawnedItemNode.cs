namespace Game;

/// <summary>
/// One thing that a shot or mine does. It stands on the item's own object, behind the item; the order of nodes is the order of
/// their turns.
/// </summary>
public abstract class TankSpawnedItemNode : Component
{
    public float maxTime => actionTime == null ? GetMaxTime(TankSpawnedItemCurveType.Time) : TankTurretFireCurveMaxValue(actionTime);
    public float maxHoldTime =>
        actionTime == null
            ? GetMaxTime(TankSpawnedItemCurveType.HoldTime)
            : TankTurretFireCurveMaxTime(actionTime, TankTurretFireCurveType.HoldTime);
    public int maxShots =>
        (int)(
            actionTime == null
                ? GetMaxTime(TankSpawnedItemCurveType.Shots)
                : TankTurretFireCurveMaxTime(actionTime, TankTurretFireCurveType.Shots)
        );

    /// <summary>The item's age at which the node acts, if it waits for one.</summary>
    private protected virtual TankTurretFireCurve? actionTime => null;

    /// <summary>The value from which on what the node does no longer changes; -1 when it does not depend on that kind of value.</summary>
    private protected virtual float GetMaxTime(TankSpawnedItemCurveType type) => -1;

    /// <summary>The value from which on the curve no longer changes; -1 when it does not depend on that kind of value.</summary>
    internal static float TankSpawnedItemCurveMaxTime(TankSpawnedItemCurve curve, TankSpawnedItemCurveType type) =>
        curve.curveType == type ? curve.lastChange : -1;

    internal static float TankTurretFireCurveMaxTime(TankTurretFireCurve curve, TankTurretFireCurveType type) =>
        curve.curveType == type ? curve.lastChange : -1;

    internal static float TankTurretFireCurveMaxValue(TankTurretFireCurve curve) => AnimationCurveMaxValue(curve.curve);

    /// <summary>The lowest number there is when the curve has no keys.</summary>
    private static float AnimationCurveMaxValue(AnimationCurve curve)
    {
        float largest = float.MinValue;
        foreach (var key in curve.keys)
            largest = Math.Max(largest, key.value);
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

    protected float EvaluateTankTurretFireCurve(TankTurretFireCurve curve) =>
        curve.Evaluate(tankSpawnedItem.holdTime, tankSpawnedItem.shotNumber);

    /// <summary>Whether this update takes the item to the age at which the node acts.</summary>
    private protected bool IsTimeToAct(float newTime) => tankSpawnedItem.Reaches(EvaluateTankTurretFireCurve(actionTime!), newTime);
}
