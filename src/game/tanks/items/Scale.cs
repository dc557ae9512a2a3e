using System.Numerics;

namespace Game;

/// <summary>Resizes a projectile or mine, or a part of it, over its life or by the shot that created it.</summary>
public abstract class Scale<T, U> : TankSpawnedItemNode<T, U>
    where T : TankSpawnedItem<T, U>
    where U : class, ITankSpawnedItemEventListener
{
    /// <summary>A factor on the size that the template gives.</summary>
    public TankSpawnedItemCurve scaleCurve = new();

    /// <summary>The part to resize, or null for the whole item with its hitboxes.</summary>
    public Transform? scaleTransform;

    private Transform _target = null!;
    private Vector3 _defaultScale;

    private bool changesWithTime =>
        scaleCurve.curveType == TankSpawnedItemCurveType.Time && scaleCurve.type != SelectableAnimationCurveType.Constant;

    private protected override float GetMaxTime(TankSpawnedItemCurveType type) => TankSpawnedItemCurveMaxTime(scaleCurve, type);

    protected override void OnCreate()
    {
        base.OnCreate();
        _target = scaleTransform.OrNull() ?? tankSpawnedItem.transform;
        _defaultScale = _target.localScale;
    }

    public virtual bool ReceivesMessageType(TankSpawnedItemEventListenerType type) =>
        type == (changesWithTime ? TankSpawnedItemEventListenerType.OnUpdated : TankSpawnedItemEventListenerType.OnCreated);

    /// <summary>A constant without a variable has no effect on a projectile; a mine takes it with its first update.</summary>
    public void OnCreated() => SetFactor(scaleCurve.curveType == TankSpawnedItemCurveType.Time ? 1 : EvaluateAt(scaleCurve, 0));

    protected void OnTimeChanged(float newTime) => SetFactor(EvaluateAt(scaleCurve, newTime));

    private void SetFactor(float factor)
    {
        var scale = _defaultScale * factor;
        if (_target.localScale != scale)
            _target.localScale = scale;
    }
}
