/*
 * Animates one property of a target's transform, or passes the eased progress to an action; the
 * two concrete classes differ in their target type and in the kind of reference they give out. To,
 * From and Call fill the fields and then call Begin, which has Prepare work out start and
 * difference and adds the tween to its list. Each step ends in Write, and Reset clears the mode
 * when the tween goes back to the pool.
 */
using System.Numerics;

namespace Game;

public sealed partial class Tweening
{
    /// <summary>A tween that is updated each frame.</summary>
    public sealed class Tween : ValueTween<Tween, Transform>
    {
        public TweenReference GetReference() => new(id, this);
    }

    /// <summary>A tween that is updated in the physics step, before triggers are detected.</summary>
    public sealed class PhysicsTween : ValueTween<PhysicsTween, Body>
    {
        public PhysicsTweenReference GetReference() => new(id, this);
    }

    /// <summary>Tweens one property of a transform to a value, or calls an action with the eased progress.</summary>
    public abstract class ValueTween<TTween, TTarget> : TargetTween<TTween, TTarget>
        where TTween : ValueTween<TTween, TTarget>
        where TTarget : Component
    {
        /// <summary>
        /// Null means that the tween runs _customAction instead. Reset restores the null, so Call
        /// need not clear it.
        /// </summary>
        private TweenedProperty<Transform>? _property;
        private bool _isRelativeTween;
        /// <summary>
        /// The end value, or the offset to add if the tween is relative.
        /// </summary>
        private Vector4 _targetValue;
        private Vector4 _start;
        private Vector4 _difference;
        private Action<TTarget, float>? _customAction;

        internal TTween To(
            TweenedProperty<Transform> property,
            TTarget target,
            float duration,
            Vector4 value,
            float delay,
            EaseFunction? easeFunction,
            bool isRelativeTween,
            bool ignoreTimescale
        )
        {
            _property = property;
            _targetValue = value;
            _isRelativeTween = isRelativeTween;
            return Begin(target, duration, delay, easeFunction, ignoreTimescale);
        }

        internal TTween From(
            TweenedProperty<Transform> property,
            TTarget target,
            float duration,
            Vector4 value,
            float delay,
            EaseFunction? easeFunction,
            bool isRelativeTween,
            bool ignoreTimescale
        )
        {
            // Read before the jump, as it becomes the end value. With x at 5 and a relative value
            // of 3, x jumps to 8 and the tween runs from 8 back to 5; present is absolute, hence
            // isRelativeTween: false.
            var present = property.get(target.transform);
            property.set(target.transform, isRelativeTween ? present + value : value);
            return To(property, target, duration, present, delay, easeFunction, isRelativeTween: false, ignoreTimescale);
        }

        internal TTween Call(
            Action<TTarget, float> action,
            TTarget target,
            float duration,
            float delay,
            EaseFunction? easeFunction,
            bool ignoreTimescale
        )
        {
            _customAction = action;
            return Begin(target, duration, delay, easeFunction, ignoreTimescale);
        }

        private protected override void Prepare()
        {
            if (_property is null)
                return;
            _start = _property.get(target.transform);
            // With a start of 2 and a value of 5, the difference is 5 for a relative tween and 3
            // otherwise.
            _difference = _isRelativeTween ? _targetValue : _targetValue - _start;
            // Relative turns keep their full size, so an offset of 720 degrees makes two turns.
            if (!_isRelativeTween && _property.isRotation)
                _difference = ShorterWay(_difference);
        }

        private protected override void Write(float share)
        {
            if (_property is null)
                Events.Raise(_customAction, target, share);
            else
                _property.set(target.transform, _start + _difference * share);
        }

        private protected override void WriteStart() => _property?.set(target.transform, _start);

        /// <summary>
        /// Sets up the way back for the Prepare that follows: a relative tween by 5 gets the offset
        /// -5, an absolute one heads for its old start.
        /// </summary>
        private protected override void TurnBack() => _targetValue = _isRelativeTween ? -_difference : _start;

        private protected override void Reset()
        {
            base.Reset();
            _property = null;
            _customAction = null;
        }

        /// <summary>
        /// IEEERemainder gives the equivalent angle between -180 and 180: a difference of -340
        /// becomes 20, and 270 becomes -90.
        /// </summary>
        private static Vector4 ShorterWay(Vector4 angles) =>
            new(MathF.IEEERemainder(angles.X, 360), MathF.IEEERemainder(angles.Y, 360), MathF.IEEERemainder(angles.Z, 360), 0);
    }
}
