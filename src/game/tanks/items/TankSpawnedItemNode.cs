namespace Game;

/// <summary>One behaviour of a projectile or mine. Nodes are components after the item on the same object, and run in that order.</summary>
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

    /// <summary>The item's age at which the node acts, or null.</summary>
    private protected virtual TankTurretFireCurve? actionTime => null;

    /// <summary>A time in seconds by which the node divides, or null.</summary>
    private protected virtual SelectableAnimationCurve? divisor => null;

    /// <summary>Reports nodes that cannot work.</summary>
    public static void CheckTemplates()
    {
        foreach (var item in Resources.LoadAll<TankSpawnedItem>())
        foreach (var component in item.sceneObject.components)
            if (component is TankSpawnedItemNode { divisor: { } divisor } && !IsPositive(divisor.curve))
                Log.Error($"A Time Must Be Above 0: {item.sceneObject.name}: {component.GetType().Name}");
    }

    private static bool IsPositive(AnimationCurve curve)
    {
        foreach (var key in curve.keys)
            if (key.value <= 0)
                return false;
        return curve.keys.Length > 0;
    }

    /// <summary>The highest value of this variable that affects the node, or -1 if it does not depend on it.</summary>
    private protected virtual float GetMaxTime(TankSpawnedItemCurveType type) => -1;

    /// <summary>The least and the most damage that the node does to such a target. Nothing asks for it, nor for the healing.</summary>
    public virtual FloatRange GetDamageRange(DamageReceiverCollisionFlags flags, float time, float holdTime, int shotNumber) => default;

    public virtual FloatRange GetHealRange(float time, float holdTime, int shotNumber) => default;

    /// <summary>The value of this variable after which the curve is constant, or -1 if the curve does not depend on it.</summary>
    internal static float TankSpawnedItemCurveMaxTime(TankSpawnedItemCurve curve, TankSpawnedItemCurveType type) =>
        curve.curveType == type ? curve.lastChange : -1;

    internal static float TankTurretFireCurveMaxTime(TankTurretFireCurve curve, TankTurretFireCurveType type) =>
        curve.curveType == type ? curve.lastChange : -1;

    internal static float TankSpawnedItemCurveMaxValue(TankSpawnedItemCurve curve) => AnimationCurveMaxValue(curve.curve);

    internal static float TankTurretFireCurveMaxValue(TankTurretFireCurve curve) => AnimationCurveMaxValue(curve.curve);

    internal static FloatRange TankSpawnedItemCurveValueRange(TankSpawnedItemCurve curve) => AnimationCurveValueRange(curve.curve);

    internal static FloatRange TankTurretFireCurveValueRange(TankTurretFireCurve curve) => AnimationCurveValueRange(curve.curve);

    /// <summary>Returns float.MinValue for a curve without keys.</summary>
    private static float AnimationCurveMaxValue(AnimationCurve curve) => AnimationCurveValueRange(curve).max;

    /// <summary>From the smallest key to the largest. Without keys it is inverted, so that combining it with another range changes nothing.</summary>
    internal static FloatRange AnimationCurveValueRange(AnimationCurve curve)
    {
        var range = new FloatRange(float.MaxValue, float.MinValue);
        foreach (var key in curve.keys)
            range.Combine(new(key.value, key.value));
        return range;
    }
}

/// <summary>A node for one type of item, with that type's listener interface.</summary>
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

    protected float EvaluateTankSpawnedItemCurve(TankSpawnedItemCurve curve) => EvaluateAt(curve, tankSpawnedItem.time);

    /// <summary>The curve's value when the item has this age.</summary>
    private protected float EvaluateAt(TankSpawnedItemCurve curve, float time) =>
        curve.Evaluate(time, tankSpawnedItem.holdTime, tankSpawnedItem.shotNumber);

    protected float EvaluateTankTurretFireCurve(TankTurretFireCurve curve) =>
        curve.Evaluate(tankSpawnedItem.holdTime, tankSpawnedItem.shotNumber);

    /// <summary>Whether the item reaches the node's action time in this update.</summary>
    private protected bool IsTimeToAct(float newTime) => tankSpawnedItem.Reaches(EvaluateTankTurretFireCurve(actionTime!), newTime);
}
