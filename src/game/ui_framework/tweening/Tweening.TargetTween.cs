using UIDesigner;

namespace Game;

public sealed partial class Tweening
{
    /// <summary>A tween of a component of type TTarget. Its setters can be chained.</summary>
    public abstract class TargetTween<TTween, TTarget> : TweenBase
        where TTween : TargetTween<TTween, TTarget>
        where TTarget : Component
    {
        private protected TTarget target = null!;

        private Action? _onComplete;
        private Action<TTarget>? _onCompleteTarget;

        private protected override bool targetExists => target != null;

        public TTween SetCompletionHandler(Action? callback)
        {
            _onComplete = callback;
            return (TTween)this;
        }

        /// <summary>Called after the handler that takes no target.</summary>
        public TTween SetCompletionHandler(Action<TTarget>? callback)
        {
            _onCompleteTarget = callback;
            return (TTween)this;
        }

        /// <summary>Sets the number of loops after the first run; with 0 or less it loops until it is stopped.</summary>
        public TTween SetLoopType(LoopType loopType, int loops)
        {
            this.loopType = loopType;
            this.loops = loops;
            return (TTween)this;
        }

        /// <summary>The curve is evaluated at the eased progress.</summary>
        public TTween SetAnimationCurve(AnimationCurve? curve)
        {
            animationCurve = curve;
            return (TTween)this;
        }

        private protected TTween Begin(TTarget target, float duration, float delay, EaseFunction? easeFunction, bool ignoreTimescale)
        {
            this.target = target;
            Begin(duration, delay, easeFunction, ignoreTimescale);
            return (TTween)this;
        }

        private protected override void End(bool complete)
        {
            var ended = target;
            var onComplete = _onComplete;
            var onCompleteTarget = _onCompleteTarget;
            Reset();
            list.Remove(this);
            if (!complete || ended == null)
                return;
            Listeners.Notify(onComplete);
            if (ended != null)
                Events.Raise(onCompleteTarget, ended);
        }

        private protected virtual void Reset()
        {
            id = -1;
            target = null!;
            animationCurve = null;
            loopType = LoopType.None;
            _onComplete = null;
            _onCompleteTarget = null;
        }
    }
}
