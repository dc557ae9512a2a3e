using System.Numerics;
using Game;

namespace Glidework;

/// <summary>Tweens one property of a component from its present value to a target value.</summary>
public abstract class ComponentTween<TTarget, TValues>(TweenedProperty<TTarget> property) : Tween<TValues>
    where TTarget : Component
    where TValues : struct, ITweenValues
{
    private TTarget? _target;
    private Vector4 _initialValue;

    public void Start(TTarget target, TValues values, Action? completionHandler)
    {
        _target = target;
        _initialValue = Choose(values).get(target);
        Start(values, completionHandler);
    }

    /// <summary>Sets the target value at once. A running tween is not stopped.</summary>
    public void Snap(TTarget target, TValues values) => Choose(values).set(target, values.target);

    protected override bool Update()
    {
        if (_target == null)
            return true;
        Choose(tweenValues).set(_target, Vector4.Lerp(_initialValue, tweenValues.target, GetNormalizedTime()));
        return GetFinished();
    }

    private TweenedProperty<TTarget> Choose(in TValues values) => values.isLocal && property.local is { } local ? local : property;
}

/// <summary>
/// A component tween that takes its values from a shared asset, which sheets name. It stops when its component is
/// destroyed.
/// </summary>
public abstract class SerializedComponentTween<TTarget, TValues>(TweenedProperty<TTarget> property)
    : ComponentTween<TTarget, TValues>(property),
        IAuthoredValue
    where TTarget : Component
    where TValues : struct, ITweenValues
{
    [Authored]
    private TweenValuesAsset<TValues>? _values;

    /// <summary>Without an asset it only calls the handler.</summary>
    public void Start(TTarget target, Action? completionHandler)
    {
        if (_values != null)
            Start(target, _values.values, completionHandler);
        else
            completionHandler?.Invoke();
    }

    public void Snap(TTarget target)
    {
        if (_values != null)
            Snap(target, _values.values);
    }

    public bool Read(SheetValue value, SheetScope scope) => scope.Read(value, out _values);

    public void Write(SheetWriter writer) => writer.AppendValue(_values, typeof(TweenValuesAsset<TValues>));

    public void Release() => Stop();
}
