using Glidework;

namespace UIDesigner;

/// <summary>Animates one property of an element to the value that it has in some state.</summary>
public abstract class StateTween : Component
{
    [Authored]
    private string _referenceName = "";

    /// <summary>A label for whoever designs the screen.</summary>
    public string referenceName => _referenceName;

    /// <param name="callback">Called when the animation ends, but not when it is stopped.</param>
    public abstract void Tween(Action? callback);

    public abstract void Snap();
}

/// <summary>A state tween that shares its property with the others on the same object, through a T beside it.</summary>
public abstract class StateTween<T> : StateTween
    where T : StateTweenTypeReference
{
    private protected T? _tweenTypeReference;

    protected override void OnCreate() => _tweenTypeReference = GetComponent<T>();
}

/// <summary>A state tween of the component that its type reference names.</summary>
/// <typeparam name="T">The type reference of the property.</typeparam>
/// <typeparam name="TTween">The tween of the property, with values from an asset.</typeparam>
public abstract class StateTween<T, TTarget, TValues, TTween> : StateTween<T>
    where T : StateTweenTypeReference, ITweenTarget<TTarget>
    where TTarget : Component
    where TValues : struct, ITweenValues
    where TTween : SerializedComponentTween<TTarget, TValues>, new()
{
    [Authored]
    private TTween _tween = new();

    public override void Tween(Action? callback)
    {
        if (_tweenTypeReference == null)
            return;
        _tweenTypeReference.OnTweenStarted(_tween);
        _tween.Start(_tweenTypeReference.target, callback);
    }

    public override void Snap()
    {
        if (_tweenTypeReference == null)
            return;
        _tweenTypeReference.StopCurrentTween();
        _tween.Snap(_tweenTypeReference.target);
    }
}

/// <summary>A component's reference to a state tween. Without one it does nothing, and never calls back.</summary>
public sealed class StateTweenReference : IAuthoredValue
{
    [Authored]
    private StateTween? _value;

    public StateTween? value => _value;

    public void Tween(Action? callback)
    {
        if (_value != null)
            _value.Tween(callback);
    }

    public void Snap()
    {
        if (_value != null)
            _value.Snap();
    }

    public bool Read(SheetValue value, SheetScope scope) => scope.Read(value, out _value);

    public void Write(SheetWriter writer) => writer.AppendValue(_value, typeof(StateTween));
}
