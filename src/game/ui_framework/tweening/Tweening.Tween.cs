using System.Numerics;

namespace Game;

public sealed partial class Tweening
{
    /// <summary>Changes one value of a transform, or lets an action do what it likes.</summary>
    public sealed class Tween : ValueTween<Tween, Transform>
    {
        public TweenReference GetReference() => new(id, this);
    }

    /// <summary>Moves a body in the physics step, before triggers look where it is.</summary>
    public sealed class PhysicsTween : ValueTween<PhysicsTween, Body>
    {
        public PhysicsTweenReference GetReference() => new(id, this);
    }

    public abstract class ValueTween<TTween, TTarget> : TargetTween<TTween, TTarget> where TTween : ValueTween<TTween, TTarget> where TTarget : Component
    {
        private TweenType _tweenType;
        private bool _isRelativeTween;
        private Vector4 _target, _start, _difference;
        private Action<TTarget, float>? _customAction;

        internal TTween To(TweenType tweenType, TTarget target, float duration, Vector4 value, float delay, EaseFunction? easeFunction, bool isRelativeTween, bool ignoreTimescale)
        {
            (_tweenType, _target, _isRelativeTween) = (tweenType, value, isRelativeTween);
            return Begin(target, duration, delay, easeFunction, ignoreTimescale);
        }

        internal TTween From(TweenType tweenType, TTarget target, float duration, Vector4 value, float delay, EaseFunction? easeFunction, bool ignoreTimescale)
        {
            var present = tweenType.Get(target.transform);
            tweenType.Set(target.transform, value);
            return To(tweenType, target, duration, present, delay, easeFunction, isRelativeTween: false, ignoreTimescale);
        }

        internal TTween Call(Action<TTarget, float> action, TTarget target, float duration, float delay, EaseFunction? easeFunction, bool ignoreTimescale)
        {
            (_tweenType, _customAction) = (TweenType.Action, action);
            return Begin(target, duration, delay, easeFunction, ignoreTimescale);
        }

        private protected override void Prepare()
        {
            if (_tweenType == TweenType.Action) return;
            _start = _tweenType.Get(target.transform);
            _difference = _isRelativeTween ? _target : _target - _start;
            if (!_isRelativeTween && _tweenType is TweenType.Rotation or TweenType.LocalRotation) _difference = ShorterWay(_difference);
        }

        private protected override void Write(float share)
        {
            if (_tweenType == TweenType.Action) Events.Raise(_customAction, target, share);
            else _tweenType.Set(target.transform, _start + _difference * share);
        }

        private protected override void WriteStart()
        {
            if (_tweenType != TweenType.Action) _tweenType.Set(target.transform, _start);
        }

        private protected override void TurnBack() => _target = _isRelativeTween ? -_difference : _start;

        private protected override void Reset()
        {
            base.Reset();
            _customAction = null;
        }

        private static Vector4 ShorterWay(Vector4 angles) =>
            new(MathF.IEEERemainder(angles.X, 360), MathF.IEEERemainder(angles.Y, 360), MathF.IEEERemainder(angles.Z, 360), 0);
    }
}
